/*
 * Fills a letter from a login reward record and moves its presents in and out. Show sets the texts
 * and the sorted cells, then opens the window. Hide starts Leave, which lets the cells fly off,
 * and OnLeft then closes the window and passes on to the next popup. The screener also marks that
 * leaving has begun, so a second Hide does nothing.
 */
#include "events/screen/presents/CompensationPopup.h"

#include <algorithm>

#include "board/screen/rewards/FlyRewards.h"
#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Text.h"
#include "ui/widgets/RewardsPanel.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CompensationPopup);

namespace {

constexpr double BetweenCells = 0.15;

std::string MessageOf(const LoginRewardStructure& record) {
    // A localization key wins over the texts in the record; of those, English serves every
    // language but Russian.
    if (!record.messageLocKey.empty()) return LocalizedText::Localize(record.messageLocKey);
    return Localization::Get().Current() == "Russian" ? record.messageRu : record.messageEn;
}

}  // namespace

bool CompensationPopup::IsLetter(const LoginRewardStructure& record) {
    return !record.messageLocKey.empty() || !record.messageRu.empty() || !record.messageEn.empty();
}

void CompensationPopup::Show(const LoginRewardStructure& record) {
    if (IsAnimating()) return;
    title->SetText(LocalizedText::Localize(record.type == LoginRewardType::Compensation ? "CompensationPopupTitle"
                                                                                        : "GiftPopupTitle"));
    message->SetText(MessageOf(record));
    std::vector<GenericAwardStructure> awards;
    constexpr auto Kind = &GenericAwardStructure::assetKind;  // things first, then currencies
    // Equal kinds keep their order of arrival, and higher kinds go first: 1, 3, 1 becomes 3, 1, 1.
    for (const GenericAwardStructure& award : record.reward)
        awards.insert(std::ranges::upper_bound(awards, award.assetKind, std::ranges::greater(), Kind), award);
    rewardsPanel->Init(awards);
    screener->SetActive(false);
    Open();

    // The last one comes first.
    double delay = BetweenCells * static_cast<double>(awards.size());
    // Three cells wait 0.45, 0.3 and 0.15 seconds.
    for (const Ref<RewardCell>& cell : rewardsPanel->ShownCells()) {
        cell->GetTransform().SetLocalScale(0);
        ScaleTo(cell->GetTransform(), 1, 0.3).With(EaseKind::OutBounce).Wait(delay).Start();
        delay -= BetweenCells;
    }
}

void CompensationPopup::Hide() {
    if (!IsAnimating() && IsActiveAndEnabled() && !screener->IsActive())
        StartRoutine(Leave(), {this, &CompensationPopup::OnLeft});
}

Routine CompensationPopup::Leave() {
    screener->SetActive(true);
    rewardsPanel->EnableLayoutGroup(false);
    co_await FlyRewards(rewardsPanel->ShownCells());
}

void CompensationPopup::OnLeft() {
    Close({this, [this] { ShowNextPopup(); }});
}

}  // namespace hearth
