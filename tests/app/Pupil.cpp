/*
 * Plays a tutorial the way its pointing finger shows it, on a running WholeGame. FollowFinger
 * makes one move: it clicks on through speech, or watches the finger until it vanishes and then
 * drags or taps, or, with no finger in sight, hands over to DoWhatWasLearnt. Its waiting goes
 * through Watch, which also records the stages as they come up.
 */
#include "Pupil.h"

#include <algorithm>

#include "board/screen/tasks/TaskCell.h"
#include "board/screen/tasks/TasksPanel.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Button.h"
#include "engine/ui/Input.h"
#include "story/dialog/screen/DialogBox.h"
#include "story/tutorial/screen/view/TutorialFinger.h"
#include "story/tutorial/screen/view/TutorialView.h"
#include "ui/hud/Hud.h"
#include "ui/hud/HudVisibility.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/widgets/InvertMask.h"

namespace hearth {

Pupil::Pupil(WholeGame& game) : game_(game), lessons_(*Windows::Find<Tutorial>()), view_(*lessons_.tutorialView) {}

void Pupil::Watch(double seconds) {
    for (; seconds > 0; seconds -= WholeGame::Step) {
        game_.Run(WholeGame::Step);
        const TutorialStage* const stage = lessons_.CurrentStage();
        // A stage stays current for many steps, so it is added only when it differs from the last
        // one recorded.
        if (stage && (learnt_.empty() || learnt_.back() != stage->id)) learnt_.push_back(stage->id);
    }
}

void Pupil::FollowFinger() {
    const auto place = [&] { return view_.finger->GetTransform().Position().Flat(); };
    const auto isShown = [&] { return view_.finger->IsActiveAndEnabled() && view_.finger->image->Alpha() > 0.5f; };
    if (const auto speech = Windows::Find<DialogBox>(); Windows::IsOpen(speech)) {
        speech->OnNextClick();
        return Watch(1);
    }
    // From the beginning: it repeats itself.
    while (isShown()) Watch(WholeGame::Step);
    Watch(0.2);
    if (!isShown()) return DoWhatWasLearnt();
    const Vector2 from = place();
    Vector2 to = from;
    // Ends with the last place at which the finger was still visible, which is where a drag has to
    // finish.
    for (; isShown(); Watch(WholeGame::Step)) to = place();
    if (LooksAt) LooksAt(learnt_.back());
    game_.TakePicture(Format("{0}-{1}", Screen::Get().Size().y, learnt_.back()));
    (to - from).Length() > 50 ? game_.Drag(from, to) : game_.Tap(WhatIsLitAt(from * 2 - to));
    Watch(1);
}

// The finger, which draws back after each tap, may stand beside what it points at.
Vector2 Pupil::WhatIsLitAt(Vector2 place) const {
    // Both sides of the hole must be at least 24 long, or std::clamp gets a lower bound above its
    // upper one.
    constexpr float Inside = 12;  // pixels
    const Box hole = HudVisibility::GetWorldRect(*view_.invertMask->transparentPart);
    return {std::clamp(place.x, hole.min.x + Inside, hole.Max().x - Inside),
            std::clamp(place.y, hole.min.y + Inside, hole.Max().y - Inside)};
}

void Pupil::DoWhatWasLearnt() {
    if (lessons_.CurrentStage() || lessons_.IsTasksChanged()) return;
    if (const auto window = Windows::Find<Component>("StarInfo"); Windows::IsOpen(window))
        return game_.Tap(*window->Object().Find("Panel/Close"));
    if (ScreenStateQuery().IsHomeFree()) {
        game_.Tap(*Hud::Get().mergeMenuButton);
        return Watch(1);
    }
    // Neither home nor the main board is free, so something lies over them or another board is
    // open.
    if (!ScreenStateQuery().IsBoardFree(BoardScope::Main)) return Input::Get().PressKey(Key::Back);
    for (const Ref<TaskCell>& card : MergeMenu::Get().TasksPanel->taskCells)
        if (card->CanComplete()) return game_.Tap(*card->completeBtn);
}

}  // namespace hearth
