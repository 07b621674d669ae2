/*
 * Shows presents in pooled cells, pops them in one by one and closes on a tap. Show merges equal
 * awards, makes their cells at scale 0 and starts PopCellsIn, which offers the tap if the options
 * allow it. Hide either closes at once or lets the currencies fly first and closes a second later.
 * Which currencies fly is noted in Show, from the awards as they came in.
 */
#include "events/screen/presents/RewardingPopup.h"

#include <algorithm>

#include "core/LocalizedText.h"
#include "core/Wait.h"
#include "core/pools/ObjectPool.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/CommonRewardCell.h"
#include "ui/widgets/RewardLayoutCalculator.h"
#include "ui/widgets/RewardPresentation.h"

namespace hearth {

HEARTHFOLD_COMPONENT(RewardingPopup);

namespace {

constexpr int SeenAtOnce = 9;

}  // namespace

void RewardingPopup::Show(const std::vector<GenericAwardStructure>& awards, Options options) {
    options_ = std::move(options);
    const auto has = [&](AssetKind kind) {
        return std::ranges::find(awards, kind, &GenericAwardStructure::assetKind) != awards.end();
    };
    hasStars_ = has(AssetKind::STARS);
    hasCredits_ = has(AssetKind::CREDITS);
    hasEnergy_ = has(AssetKind::ENERGY);
    FillCells(RewardPresentation::MergeSameRewards(awards));
    topBarPlace->SetActive(options_.showTweenBeforeClosePopup);
    // Handlers of an earlier show go first, so that a tap can't close the window while cells still
    // appear.
    closeCollider->Clicked.Clear();
    closeText->GetTransform().SetLocalScale(0);
    // An open window is filled again in place, without a second opening.
    if (IsActiveAndEnabled())
        PopCellsIn();
    else
        Open({this, &RewardingPopup::PopCellsIn});
    scrollRect->SetVerticalPlace(1);
}

void RewardingPopup::ReturnCells() {
    cellsPool->ReturnAll();
    rewardCells_.clear();
}

void RewardingPopup::FillCells(const std::vector<GenericAwardStructure>& awards) {
    RewardLayoutCalculator calculator;
    // The calculator decides when cells are dropped and made; each new cell reports its height
    // back to it.
    calculator.LayoutRewards(
        awards, *viewport, [this] { ReturnCells(); },
        [&](const GenericAwardStructure& award) {
            auto& cell = cellsPool->Get<CommonRewardCell>(true, &cellsContainer->Object());
            cell.Init(award);
            cell.GetTransform().SetLocalScale(0);
            rewardCells_.push_back(&cell);
            calculator.CellHeight = cell.Rect().Height();
        });
}

// Those that are out of sight are scrolled to, row by row.
void RewardingPopup::PopCellsIn() {
    const int count = static_cast<int>(rewardCells_.size());
    const double seconds = count <= SeenAtOnce ? 0.5 : 0.3;
    // With 27 cells the step is 1 / (3 - 1) = 0.5, so the view goes from 1 to 0.5 after the ninth
    // and to 0 after the eighteenth. The lower bound of 1 prevents a division by zero for 9 to 17
    // cells.
    const float step = 1 / std::max(1.0f, static_cast<float>(count / SeenAtOnce - 1));
    float place = 1;
    Sequence cells(*this);
    for (int i = 0; i < count; ++i) {
        cells.Append(
            ScaleTo(rewardCells_[static_cast<std::size_t>(i)]->GetTransform(), 1, seconds).With(EaseKind::OutBounce));
        if ((i + 1) % SeenAtOnce != 0 || count == SeenAtOnce) continue;
        place = std::max(place - step, 0.0f);
        cells.Append(ScrollYTo(*scrollRect, place, 0.3));
    }
    std::move(cells).Start();
    if (options_.enableCloseCollider) AwaitTap("TapToCollectReward", seconds, {this, &RewardingPopup::Hide});
}

void RewardingPopup::AwaitTap(const char* words, double seconds, Action onTap) {
    closeText->SetText(LocalizedText::Localize(words));
    closeText->GetTransform().SetLocalScale(0);
    closeCollider->Clicked.Clear();
    // The tap is taken only once the words have grown to full size.
    ScaleTo(closeText->GetTransform(), 1, seconds)
        .With(EaseKind::OutBounce)
        .OnComplete({this, [this, onTap] { closeCollider->Clicked.Add(onTap); }})
        .Start();
}

// As a tap: nothing until it may be closed.
void RewardingPopup::OnBack() {
    closeCollider->Clicked.Raise();
}

void RewardingPopup::Hide() {
    // The exchange stands last, so the flag is set only when the window can really close; CloseNow
    // clears it. Until then further calls are ignored, also during the second of waiting below.
    if (IsAnimating() || !IsActiveAndEnabled() || std::exchange(isHiding_, true)) return;
    if (!options_.showTweenBeforeClosePopup) return CloseNow(options_.showTweensOnClosePopup ? Flights() : nullptr);
    LeaveCells();
    Flights().CallIfAlive();
    Wait::ForSeconds(1, {this, [this] { CloseNow(nullptr); }});
}

Action RewardingPopup::Flights() const {
    return TopMenu::Get().GetTweensFromCenter(hasCredits_, hasStars_, hasEnergy_);
}

void RewardingPopup::CloseNow(Action onHidden) {
    Close(std::move(onHidden));
    OnClosing();
    // Taken out of the options before it is called, so that it runs once for each Show.
    std::exchange(options_.closeCallBack, nullptr).CallIfAlive();
    isHiding_ = false;
}

}  // namespace hearth
