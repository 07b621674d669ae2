/*
 * Shows the hand once the home has been free, with no tutorial stage current, for more than two
 * seconds at level 1 or below.
 */
#include "story/tutorial/screen/BoardCall.h"

#include "core/GameRegister.h"
#include "data/model/PlayerProfile.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "story/tutorial/screen/Tutorial.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BoardCall);

void BoardCall::OnFrame() {
    constexpr double Patience = 2;
    // A single frame in which it isn't wanted sets the count back to 0, so the wait must be
    // unbroken.
    wantedFor_ = IsWanted() ? wantedFor_ + Clock::Get().Step() : 0;
    hand->SetActive(wantedFor_ > Patience);
}

bool BoardCall::IsWanted() {
    if (GameRegister::Get<PlayerProfile>().Level() > 1 || !ScreenStateQuery().IsHomeFree()) return false;
    const auto lessons = Windows::Find<Tutorial>();
    return !lessons || !lessons->CurrentStage();  // which has a hand of its own
}

}  // namespace hearth
