/*
 * Fills the album's page with a row of group tabs and, below it, the families of the selected
 * group. Each time the page is enabled it builds the tabs, then shows the model's start group; a
 * tap on a tab leads to Show as well. Show takes new panels from the pool, scrolls to the first
 * one with an award and fades the content in. Changed awards only refresh the tabs and panels that
 * are there, and OnFrame makes the panels bounce at intervals.
 */
#include "events/screen/collections/FamilyCollectionArea.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "core/collections/CollectionUtils.h"
#include "core/pools/ObjectPool.h"
#include "engine/base/Clock.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/ScrollView.h"
#include "events/rules/FamilyCollectionService.h"
#include "events/screen/collections/FamilyCellsPanel.h"
#include "events/screen/collections/FamilyTab.h"

namespace hearth {

HEARTHFOLD_COMPONENT(FamilyCollectionArea);

namespace {

constexpr double BounceInterval = 3;
constexpr float RoomAbove = 40;  // of what is scrolled to

const FamilyCollectionsModel& Model() {
    return GameRegister::Get<FamilyCollectionService>().Model();
}

}  // namespace

void FamilyCollectionArea::OnFirstActive() {
    GameRegister::Get<FamilyCollectionService>().AwardsChanged.Add(this, &FamilyCollectionArea::OnAwardsChanged);
}

void FamilyCollectionArea::OnEnabled() {
    // The tabs come first because Show marks the selected one among them.
    BuildTabs();
    Show(Model().GetStartGroupId());
}

void FamilyCollectionArea::OnAwardsChanged() {
    // A hidden page can skip the change, since OnEnabled builds everything from the model again.
    if (!IsActiveAndEnabled()) return;
    UpdateTabs();
    for (const Ref<FamilyCellsPanel>& panel : panels_) panel->Update();
}

void FamilyCollectionArea::BuildTabs() {
    std::vector<int> groups = Model().GetGroupIds();
    std::ranges::sort(groups);
    const std::vector<int> open = Model().GetUnlockedGroupIds();
    tabPool->ReturnAll();
    groupTabs_.clear();
    for (const int group : groups) {
        const bool isOpen = std::ranges::find(open, group) != open.end();
        // The number of tabs made so far picks the sprite, and locked tabs count too. With 4
        // sprites the sixth tab has index 5 and gets sprite 5 % 4 = 1. The list must not be empty
        // once a group is open.
        const Ref<Sprite>& sprite = isOpen ? sprites.at(groupTabs_.size() % sprites.size()) : lockSprite;
        groupTabs_.push_back(&tabPool->Get<FamilyTab>(true, tabs.Get()));
        groupTabs_.back()->Init(group, sprite, isOpen, {this, &FamilyCollectionArea::Show});
    }
}

void FamilyCollectionArea::UpdateTabs() {
    for (const Ref<FamilyTab>& tab : groupTabs_) tab->Update(shownGroup_);
}

void FamilyCollectionArea::Show(int group) {
    shownGroup_ = group;
    UpdateTabs();
    auto families = Model().GetGroupFamilies(group);
    CollectionUtils::sort(families, {}, [](const auto& family) { return family->sort; });
    // The group still holds the tooltips of the panels that now go back to the pool; each Build
    // adds its own again.
    tooltips_.Clear();
    poolCollection->ReturnAll();
    panels_.clear();
    for (const auto& family : families) {
        panels_.push_back(
            &poolCollection->Get<FamilyCellsPanel>(true, &familyCollectionScrollRect->Content()->Object()));
        panels_.back()->Build(family, tooltips_);
    }
    ScrollToAward();
    // A quick change of tabs can come during the last fade, which would otherwise go on beside the
    // new one.
    Tweens::Get().Stop(*contentCanvasGroup);
    contentCanvasGroup->SetAlpha(0);
    FadeTo(*contentCanvasGroup, 1, 0.2).Start();
}

void FamilyCollectionArea::ScrollToAward() {
    const RectTransform& content = *familyCollectionScrollRect->Content();
    // The new panels have no final places or heights until the layout has run, and both are read
    // below.
    RebuildLayout(content.Object());
    float above = 0;
    if (const auto panel = std::ranges::find_if(panels_, [](const auto& p) { return p->CanGetAnyAward(); });
        panel != panels_.end()) {
        const RectTransform& rect = (*panel)->Rect();
        above = -rect.LocalPosition().y - rect.Height() * rect.Pivot().y - RoomAbove;
    }
    const float hidden = content.Height() - familyCollectionScrollRect->Viewport().Height();
    familyCollectionScrollRect->StopMoving();
    // The place is 1 at the top and 0 at the bottom. With 600 hidden and 360 above, it is 1 - 360
    // / 600 = 0.4. Without an award nothing is above, which gives 1, as does content that fits
    // into the viewport.
    familyCollectionScrollRect->SetVerticalPlace(hidden > 0 ? std::clamp(1 - above / hidden, 0.0f, 1.0f) : 1);
}

// What waits to be taken is shaken now and then.
void FamilyCollectionArea::OnFrame() {
    untilBounce_ -= Clock::Get().Step();
    if (untilBounce_ > 0) return;
    // The wait starts at 0, so the first frame bounces at once. Setting it anew instead of adding
    // to it drops what a long frame overshot, so bounces never pile up.
    untilBounce_ = BounceInterval;
    for (const Ref<FamilyCellsPanel>& panel : panels_) panel->AnimateReward();
}

}  // namespace hearth
