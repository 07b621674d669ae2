/*
 * Shows queued requests one at a time in a single reused box. The front of the queue is the
 * request on the screen, or the next one to be shown while the box is hidden. Enqueue shows a
 * request at once if it is alone; otherwise CheckQueue finds it after the box has gone. OnDisabled
 * removes the front, so each way of closing only has to get the object switched off.
 */
#include "ui/popups/MessageBoxBehaviour.h"

#include <algorithm>

#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "ui/popups/GuiCloseByClickingOutside.h"

namespace hearth {

HEARTHFOLD_COMPONENT(MessageBoxBehaviour);

namespace {

std::string TextOr(const std::string& text, std::string_view term) {
    return text.empty() ? LocalizedText::Localize(term) : text;
}

}  // namespace

void MessageBoxBehaviour::Enqueue(MessageBoxRequest request) {
    queue_.push_back(std::move(request));
    // A box that was switched off in the middle of its closing still moves: that movement would take the new one away.
    if (queue_.size() == 1 && !IsAnimating()) DisplayRequest();
}

void MessageBoxBehaviour::OnFirstActive() {
    // It has to look while the box is hidden.
    Routines::Get().Start(*this, CheckQueueEverySecond(), {.outlivesSwitchOff = true});
}

Routine MessageBoxBehaviour::CheckQueueEverySecond() {
    while (true) {
        co_await Seconds(1);
        CheckQueue();
    }
}

void MessageBoxBehaviour::CheckQueue() {
    // The finished request is already popped when the box is inactive, so the front is one that
    // still waits.
    if (!Object().IsActive() && !queue_.empty() && !IsAnimating()) DisplayRequest();
}

void MessageBoxBehaviour::DisplayRequest() {
    const MessageBoxRequest& request = queue_.front();
    // A request with onResult is a question with two buttons; without it there is just OK, or no
    // button at all if closeOnAnyTap is set.
    const bool isChoice = static_cast<bool>(request.onResult);
    const bool hasButtons = isChoice || !request.closeOnAnyTap;

    title_->SetText(request.title);
    body_->SetText(request.text);
    okBtnText_->SetText(TextOr(request.okText, "ok"));
    cancelBtnText_->SetText(TextOr(request.cancelText, "cancel"));
    buttonsContainer_->SetActive(hasButtons);
    closeCollider_->SetActive(!hasButtons);
    if (exitButton_) exitButton_->SetActive(isChoice && !request.mustBeAnswered);
    cancel_->Object().SetActive(isChoice);
    okBtn_->SetInteractable(true);
    okBtn_->Object().Get<Image>()->SetSprite(request.takesAway ? "button_red" : "button_green");
    okBtnText_->SetStyle(request.takesAway ? "OnRed" : "OnGreen");
    // A tap on the background may close only a question that neither forbids it nor must be
    // answered. It switches the box off directly, so onResult isn't called.
    background_->donNotClose = !isChoice || request.doNotCloseByBackground || request.mustBeAnswered;
    Open();
}

void MessageBoxBehaviour::HandleOkClick() {
    if (IsAnimating() || queue_.empty()) return;
    okBtn_->SetInteractable(false);
    // A copy is needed: without a panel Close ends at once, and OnDisabled pops the front before
    // the callback is used.
    const MessageBoxRequest answered = queue_.front();
    Close();
    // This runs while the box may still be closing. A message enqueued from here stands second in
    // the queue and is shown by a later CheckQueue.
    if (answered.onResult)
        answered.onResult.CallIfAlive(true);
    else
        answered.onOk.CallIfAlive();
}

void MessageBoxBehaviour::HandleCancelClick() {
    if (IsAnimating() || queue_.empty()) return;
    // Copied for the same reason as in HandleOkClick. It is empty for a plain message, and then
    // nobody is called; onOk isn't either.
    const Callback<void(bool)> onResult = queue_.front().onResult;
    Close();
    onResult.CallIfAlive(false);
}

void MessageBoxBehaviour::OnBack() {
    if (!queue_.empty() && queue_.front().mustBeAnswered) return;
    HandleCancelClick();
}

void MessageBoxBehaviour::OnDisabled() {
    // The base class takes the box off the back key's list, so this call has to stay.
    PopupWindow::OnDisabled();
    if (!queue_.empty()) queue_.pop_front();
}

void MessageBoxBehaviour::DisableCloseByBackground() {
    background_->donNotClose = true;
}

void MessageBoxBehaviour::Hide() {
    // Goes past PopupWindow::Close, so no closing sound is played.
    PopupAnimations::Hide(*this, PopupAnimationKind::ScaleBounce);
}

void MessageBoxBehaviour::Withdraw(std::string_view topic) {
    if (queue_.empty()) return;
    const auto isAboutIt = [topic](const MessageBoxRequest& request) { return request.topic == topic; };
    // The front is spared because the box may be showing it. With topics x, y, x, withdrawing x
    // erases the third here, the code below deals with the first, and y stays.
    queue_.erase(std::remove_if(queue_.begin() + 1, queue_.end(), isAboutIt), queue_.end());
    if (!isAboutIt(queue_.front())) return;
    // No OnDisabled will come for a box that is already off, so the front has to be popped here;
    // the other two branches leave that to OnDisabled.
    if (!Object().IsActive())
        queue_.pop_front();
    else if (IsAnimating())
        Object().SetActive(false);  // it can't turn round half way
    else
        Hide();
}

void MessageBoxBehaviour::ReOpen() {
    PopupAnimations::Show(*this, PopupAnimationKind::ScaleBounce);
}

}  // namespace hearth
