/*
 * Lays out the visible presents of a marathon on a fixed set of panels and keeps them in step with
 * the profile. OnBuilt has to record the positions from the scene before Init or Advance can use
 * them. When a panel reports that its present was taken, Advance slides the others one place
 * forward and reuses the freed panel for a step that has newly come into view. OnFrame compares
 * the front panel with the profile, and rebuilds or ends the row when they disagree. As panels
 * wander between places, their order comes from the step numbers, not from their index.
 */
#include "events/screen/marathon/GiftMarathonStepsContent.h"

#include <algorithm>
#include <span>

#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "core/GameRegister.h"
#include "core/Wait.h"
#include "data/model/PlayerProfile.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/Term.h"
#include "engine/ui/Text.h"
#include "events/rules/GiftMarathonService.h"
#include "events/screen/marathon/GiftMarathonPopup.h"
#include "events/screen/marathon/GiftMarathonStepPanel.h"
#include "ui/popups/Windows.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GiftMarathonStepsContent);

namespace {

// What was paid for but came late has a window of its own: then there is nothing more to celebrate.
void End(GiftMarathonPopup& popup, const MarathonStepStructure& last) {
    const auto isShownElsewhere = [] { return Windows::IsOpen<PurchaseRewardsPopup>(); };
    if (!isShownElsewhere()) return popup.ShowCompleteMarathon(last);
    // OnFrame returns early while the screener is up, so this wait isn't begun anew with each
    // frame.
    popup.ToggleScreener(true);
    Wait::While(isShownElsewhere, {&popup, [&popup] { popup.Hide(); }});
}

}  // namespace

void GiftMarathonStepsContent::OnBuilt() {
    // The index into homes_ is that of the panel at the start. Advance moves panels to other
    // places later, so Init needs these to put them back.
    for (const Ref<GiftMarathonStepPanel>& panel : stepPanels) homes_.push_back(panel->GetTransform().LocalPosition());
    rowHome_ = row->AnchoredPosition();
}

void GiftMarathonStepsContent::Init(const GiftMarathonStructure& marathon, bool isThreeStepLayout) {
    const std::vector<MarathonStepStructure>& steps = marathon.visibleSteps;
    const std::string id = std::to_string(marathon.id);
    title->SetTerm("Marathon" + id);
    picture->SetSprite(Sprites::Get().Find("marathon_" + id));
    // An Advance that was cut short may have left tweens on the row, the panels and the path. Each
    // is stopped before its value is set, or it would go on overwriting that value.
    Tweens::Get().Stop(*row);
    row->SetAnchoredPosition(MiddleFor(steps.size()));
    for (std::size_t i = 0; i < stepPanels.size(); ++i) {
        GiftMarathonStepPanel& panel = *stepPanels[i];
        Tweens::Get().Stop(panel.GetTransform());
        panel.GetTransform().SetLocalPosition(homes_[i]);
        // PopIn grows the active ones from nothing to full size.
        panel.GetTransform().SetLocalScale(0);
        panel.Object().SetActive(i < steps.size());
        Tweens::Get().Stop(places[i]->GetTransform());
        places[i]->GetTransform().SetLocalScale(i < steps.size() ? 1 : 0);
        if (i < steps.size()) panel.Init(steps[i], i == 0, {this, &GiftMarathonStepsContent::OnStepDone});
    }
    for (std::size_t i = 0; i < path.size(); ++i) {
        Tweens::Get().Stop(path[i]->GetTransform());
        // Piece i joins panel i to panel i + 1, so three steps need pieces 0 and 1. Adding on the
        // left keeps the unsigned size from wrapping when there are no steps.
        path[i]->GetTransform().SetLocalScale(i + 1 < steps.size() ? 1 : 0);
    }
    PopIn(isThreeStepLayout);
}

// Where the row stands with so many presents.
Vector2 GiftMarathonStepsContent::MiddleFor(std::size_t steps) const {
    // The centre of the box around the first `count` homes. The count is raised to at least 1,
    // since the minmax of an empty range is undefined.
    const auto middleOf = [this](std::size_t count) {
        const auto used = std::span(homes_).first(std::clamp<std::size_t>(count, 1, homes_.size()));
        const auto [left, right] = std::ranges::minmax(used, {}, &Vector3::x);
        const auto [low, high] = std::ranges::minmax(used, {}, &Vector3::y);
        return Vector2(left.x + right.x, low.y + high.y) * 0.5f;
    };
    // The row moves by the difference between the two centres. With homes at x 0, 100 and 200 the
    // full row has its centre at 100 and two steps have it at 50, so the row goes 50 to the right.
    return rowHome_ + middleOf(homes_.size()) - middleOf(steps);
}

void GiftMarathonStepsContent::PopIn(bool isThreeStepLayout) {
    std::vector<Ref<GiftMarathonStepPanel>> order = stepPanels;
    if (!isThreeStepLayout) std::ranges::reverse(order);
    double delay = 0;
    for (const Ref<GiftMarathonStepPanel>& panel : order) {
        if (!panel->Object().IsSelfActive()) continue;
        ScaleTo(panel->GetTransform(), 1, 0.2).Wait(delay).Start();
        // Inactive panels are skipped without adding to the delay. Three panels start at 0, 0.1
        // and 0.2 seconds; six start from the last one, 0.05 apart.
        delay += isThreeStepLayout ? 0.1 : 0.05;
    }
}

void GiftMarathonStepsContent::OnStepDone() {
    // The screener goes down only when Advance has ended. While it is up OnFrame stays idle and
    // can't rebuild the row with panels halfway between two places.
    if (IsActiveAndEnabled())
        StartRoutine(Advance(), {this, [] { Windows::Find<GiftMarathonPopup>()->ToggleScreener(false); }});
}

std::vector<Ref<GiftMarathonStepPanel>> GiftMarathonStepsContent::PanelsInOrder() const {
    std::vector<Ref<GiftMarathonStepPanel>> panels = stepPanels;
    std::erase_if(panels, [](const auto& panel) { return !panel->Object().IsSelfActive(); });
    // After the first of steps 1, 2, 3 was taken, its panel may show step 4. The panels then hold
    // 4, 2, 3 by index, and sorting gives 2, 3, 4.
    std::ranges::sort(panels, {}, [](const auto& panel) { return panel->StepIx(); });
    return panels;
}

// When an answer was lost, the profile alone tells that the present was given.
void GiftMarathonStepsContent::OnFrame() {
    const Shared<GiftMarathonStructure>& marathon = GameRegister::Get<PlayerProfile>().giftMarathon;
    GiftMarathonPopup& popup = *Windows::Find<GiftMarathonPopup>();
    if (!marathon || popup.screener->IsActive() || popup.IsAnimating()) return;
    const std::vector<Ref<GiftMarathonStepPanel>> panels = PanelsInOrder();
    if (panels.empty()) return popup.Hide();  // the rest was taken elsewhere
    const MarathonStepStructure& shown = panels.front()->Present();
    if (marathon->visibleSteps.empty()) return End(popup, shown);
    // Comparing the first step is enough, because the presents behind it are locked and so are
    // taken in order.
    if (marathon->visibleSteps.front().step == shown.step) return;
    Pointers::Get().ForgiveHaste(Object());
    Init(*marathon, !GameRegister::Get<GiftMarathonService>().HasSixSteps());
}

Routine GiftMarathonStepsContent::Advance() {
    const std::vector<Ref<GiftMarathonStepPanel>> panels = PanelsInOrder();
    // Read before the moves begin, as the panel at the back is about to leave this place for the
    // one before it.
    const Vector3 last = panels.back()->GetTransform().LocalPosition();
    // Goes from the back to the front, so each target is read before the panel standing there is
    // sent on. The front panel has no place to go to and shrinks instead.
    for (std::size_t i = panels.size(); --i > 0;)
        LocalMoveTo(panels[i]->GetTransform(), panels[i - 1]->GetTransform().LocalPosition(), 0.5).Start();
    GiftMarathonStepPanel& taken = *panels.front();
    ScaleTo(taken.GetTransform(), 0, 0.5).Start();

    // A copy, because `next` points into it across the wait below, and the profile may be replaced
    // in the meantime.
    const std::vector<MarathonStepStructure> steps = GameRegister::Get<PlayerProfile>().giftMarathon->visibleSteps;
    ShortenPath(steps.size());
    AnchoredMoveTo(*row, MiddleFor(steps.size()), 0.5).Start();
    for (std::size_t i = steps.size(); i < places.size(); ++i) ScaleTo(places[i]->GetTransform(), 0, 0.5).Start();
    // The taken panel still holds its old step here, so that one doesn't count as new either.
    const auto isNew = [&](const MarathonStepStructure& step) {
        return std::ranges::none_of(panels, [&](const auto& panel) { return panel->StepIx() == step.step; });
    };
    const auto next = std::ranges::find_if(steps, isNew);
    // As long as the shrinking takes: the freed panel must be out of sight before it gets another
    // present and jumps to the last place.
    co_await Seconds(0.5);

    if (next != steps.end()) {
        // It starts unlocked only when it is the sole present left. Otherwise the panel that was
        // second is now first, and is unlocked below.
        taken.Init(*next, steps.size() == 1, {this, &GiftMarathonStepsContent::OnStepDone});
        taken.GetTransform().SetLocalPosition(last);
        ScaleTo(taken.GetTransform(), 1, 0.3).Start();
    } else {
        taken.Object().SetActive(false);
    }
    if (panels.size() > 1) panels[1]->Unlock();
    co_await Seconds(0.2);
}

// Its last piece leads nowhere when there are fewer presents than places.
void GiftMarathonStepsContent::ShortenPath(std::size_t steps) {
    // With two presents piece 0 is still needed and piece 1 folds up. The check for zero keeps the
    // index from wrapping.
    if (steps > 0 && steps <= path.size()) ScaleTo(path[steps - 1]->GetTransform(), {0, 1, 0}, 0.5).Start();
}

}  // namespace hearth
