/*
 * Chooses a place for the cloud, waits for the delay, then shows the cloud or glides it there and
 * writes the stage's words. Begin works out the place at once and passes it to Show when the wait
 * is over. Waits and glides can outlast the command's turn, so each carries the number of the turn
 * it began in and does nothing once turn_ has moved on. Finish moves it on too, and decides
 * whether the cloud stays.
 */
#include "story/tutorial/screen/commands/HelpBoxCommand.h"

#include <algorithm>
#include <cmath>

#include "core/GameRegister.h"
#include "core/Wait.h"
#include "engine/scene/TransformTweens.h"
#include "story/tutorial/screen/view/TutorialHelpBox.h"
#include "story/tutorial/screen/view/TutorialView.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/HudVisibility.h"

namespace hearth {

namespace {

constexpr float HandRoom = 130;  // canvas units below what the finger points at
constexpr float Gap = 30;        // above it

float HeightAt(const RectTransform& rect, float level) {
    const Box box = HudVisibility::GetWorldRect(rect);
    return box.min.y + box.size.y * level;
}

}  // namespace

// Where the anchor says, below the targets, or above them: the first of these that covers the least of them.
Vector3 HelpBoxCommand::GetPlace() const {
    const RectTransform& box = Owner.tutorialView->helpBox->Rect();
    const float unit = GameRegister::Get<AppMenu>().GetCanvasScaleFactor(), hand = HandRoom * unit;
    const Vector2 half = HudVisibility::GetWorldRect(box).size * 0.5f;
    // Moves the box by the distance between the two lines: with the box at 100, its line at 80 and
    // the anchor's line at 300, the result is 320.
    const float wanted = box.Position().y + HeightAt(*settings_.anchor, settings_.alignment.anchorLevel) -
                         HeightAt(box, settings_.alignment.boxLevel);
    std::vector<Box> targets = hole_().boxes;
    float above = -INFINITY, below = INFINITY;
    for (Box& target : targets) {
        // Grows the target downwards only, so its upper edge stays and the hand below it counts as
        // part of what must not be covered.
        target.min.y -= hand, target.size.y += hand;
        above = std::max(above, target.Max().y + Gap * unit + half.y), below = std::min(below, target.min.y - half.y);
    }

    const auto placeAt = [&](float height) {
        return UiUtils::ClampToScreen(box, {box.Position().x, height, box.Position().z}, unit);
    };
    // Measured at the clamped place, because a height beyond the screen's edge would seem free and
    // then be pushed back over a target. Rounding down lets an overlap of less than one unit of
    // area count as none.
    const auto covered = [&](float height) {
        float area = 0;
        for (const Box& target : targets) {
            const Vector2 shared = target.Shared({placeAt(height).Flat() - half, half * 2}).size;
            area += shared.x * shared.y;
        }
        return std::floor(area);
    };
    // Of equal areas min takes the first, so the order in the list is the order of preference.
    return placeAt(targets.empty() ? wanted : std::ranges::min({wanted, below, above}, {}, covered));
}

void HelpBoxCommand::Begin() {
    TutorialHelpBox& box = *Owner.tutorialView->helpBox;
    Tweens::Get().Stop(box.GetTransform());
    box.HideText();
    // If Begin makes the turn 1 and Finish makes it 2 before the delay is over, the waiting call
    // still holds 1 and is dropped.
    const auto show = [this, place = GetPlace(), turn = ++turn_] {
        if (turn == turn_) Show(place);
    };
    Wait::ForSeconds(settings_.delay, {&Owner, show});
}

void HelpBoxCommand::Show(Vector3 place) {
    const int stageId = Owner.CurrentStage()->id;
    TutorialHelpBox& box = *Owner.tutorialView->helpBox;
    if (!box.Object().IsActive()) {
        box.GetTransform().SetPosition(place);
        box.Object().SetActive(true);
        box.ShowText(stageId, 0.1);
    } else if (std::abs(place.y - box.GetTransform().Position().y) < 0.001f) {
        // Already at its height, so the words can change without a glide.
        box.ShowText(stageId, 0.3);
    } else {
        const auto arrive = [=, this, &box, turn = turn_] {
            if (turn == turn_) box.ShowText(stageId, 0.1);
        };
        MoveYTo(box.GetTransform(), place.y, 0.5).Wait(0.2).OnComplete({&box, arrive}).Start();
    }
}

void HelpBoxCommand::Finish(bool force) {
    // Raised even when the cloud stays, or a pending wait or glide would still write the old
    // stage's words.
    ++turn_;
    if (force || !isKept_ || !isOnScreen_()) Owner.tutorialView->helpBox->Object().SetActive(false);
}

}  // namespace hearth
