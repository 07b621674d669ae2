/*
 * Counts who still needs the start curtain and hides it when the last hold is released. The
 * curtain has to be bound first; without one, calls meant for it do nothing.
 */
#include "ui/curtain/IntroScreenLock.h"

#include <utility>

#include "ui/curtain/IntroBehaviour.h"

namespace hearth {

void IntroScreenHold::Release() {
    lock_.Release(*this);
}

void IntroScreenLock::Bind(Ref<IntroBehaviour> intro) {
    intro_ = intro;
}

void IntroScreenLock::ShowIntro() {
    constexpr double LongestStart = 45;
    if (intro_) intro_->Show(LongestStart);
}

std::shared_ptr<IntroScreenHold> IntroScreenLock::Hold() {
    return *holds_.insert(std::make_shared<IntroScreenHold>(*this)).first;
}

void IntroScreenLock::Release(const IntroScreenHold& hold) {
    const auto held =
        std::erase_if(holds_, [&](const std::shared_ptr<IntroScreenHold>& other) { return other.get() == &hold; });
    // A hold released twice is no longer in the set and changes nothing. Of two holds, the first
    // release leaves one, and only the second goes on.
    if (held == 0 || !holds_.empty() || !intro_) return;
    // With `intro_` empty the curtain can't be hidden twice, while `rising_` lets IsSeen still see
    // it.
    rising_ = std::exchange(intro_, nullptr);
    rising_->Hide();
}

void IntroScreenLock::SetAwaitsPlayer(bool isAwaited) {
    if (intro_) intro_->SetAwaitsPlayer(isAwaited);
}

void IntroScreenLock::SetProfileId(const std::string& id) {
    if (intro_) intro_->InitId(id);
}

}  // namespace hearth
