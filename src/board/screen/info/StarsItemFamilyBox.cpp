/*
 * Fills and opens the window about an item: its family chain, a description, and either what it
 * produces or a prompt on what to do with it. Show fills all parts first and measures last,
 * because FitHeight depends on which texts and grids are visible. The production lists are built
 * from the item and its next tier, and both draw their pictures from one pool.
 */
#include "board/screen/info/StarsItemFamilyBox.h"

#include <algorithm>

#include "board/screen/info/FamilyChainLayout.h"
#include "core/GameRegister.h"
#include "core/LocalizedText.h"
#include "core/pools/ObjectPool.h"
#include "data/resources/BoosterItemResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "engine/content/ComponentType.h"
#include "engine/record/Enum.h"
#include "engine/ui/LayoutController.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "ui/helpers/UiUtils.h"
#include "ui/widgets/RewardListBuilder.h"

namespace hearth {

HEARTHFOLD_COMPONENT(StarsItemFamilyBox);

namespace {

constexpr float GreatestHeight = 1256;  // of the window

// What an item is good for that gives nothing by itself.
std::string PromptFor(const ItemResource& item) {
    // A booster names its text by its type, as in "Booster" + type + "Info", and fills in its
    // effect. Other items are asked to be merged unless they are the top tier, which gets an empty
    // prompt.
    if (const auto* const booster = dynamic_cast<const BoosterItemResource*>(&item))
        return LocalizedText::Localize(Format("Booster{0}Info", EnumName(booster->type)), std::to_string(item.effect));
    const bool hasNext = GameRegister::Get<ResourceManager>().GetItemAbove(item, 1) != nullptr;
    return hasNext ? LocalizedText::Localize("FamilyBoxMergePrompt") : "";
}

}  // namespace

void StarsItemFamilyBox::Show(const Shared<const ItemResource>& item) {
    // Without an item, or in the middle of an animation, the window stays as it is.
    if (!item || IsAnimating()) return;
    Object().SetActive(true);
    familyTitle->SetText(LocalizedText::Localize("itemfamily." + item->family + ".name"));
    itemsChain->Layout(*item);
    description->SetText(LocalizedText::Localize(item->descriptionKey));
    description->Object().SetActive(!item->Is<BoosterItemResource>());  // those explain themselves below
    FillProduction(*item);
    FitHeight();
    Open();
}

void StarsItemFamilyBox::FillProduction(const ItemResource& item) {
    const bool isGenerator = item.IsGenerator() && !item.Is<CurrencyItemResource>();
    // Generators have their production shown, so they get no prompt, and an empty prompt hides its
    // line.
    const std::string prompt = isGenerator ? "" : PromptFor(item);
    itemsChainPromptTitle->SetText(prompt);
    itemsChainPromptTitle->Object().SetActive(!prompt.empty());
    productionTitle->SetText(
        LocalizedText::Localize(item.Is<RewardItemResource>() ? "FamilyBoxCanProduction" : "FamilyBoxProduction"));
    const std::vector<int> ids = RewardListBuilder::GetProducedItemIds(item);
    const auto& next = GameRegister::Get<ResourceManager>().GetItemAbove(item, 1);
    // Ends up with only what the next tier adds: if this one gives 1 and 2 and the next 1, 2 and
    // 3, then 3 is left. With no next tier the list starts as a copy of ids, so the erasing below
    // empties it.
    std::vector<int> nextIds = ids.empty() || !next ? ids : RewardListBuilder::GetProducedItemIds(*next);
    std::erase_if(nextIds, [&](int id) { return std::ranges::find(ids, id) != ids.end(); });
    // Once for both grids, before either is filled; doing it between them would take back the
    // pictures of the first.
    cellPool->ReturnAll();
    ShowItems(*productionGrid, ids);
    ShowItems(*productionNextLevelGrid, nextIds);
}

void StarsItemFamilyBox::ShowItems(SceneObject& grid, const std::vector<int>& ids) {
    grid.Parent()->SetActive(!ids.empty());
    for (const int id : ids)
        cellPool->Get<Image>(true, &grid).SetSprite(GameRegister::Get<ResourceManager>().GetItem(id)->IconSprite());
}

void StarsItemFamilyBox::FitHeight() {
    const RectTransform& content = *scrollRect->Content();
    RebuildLayout(content.Object());
    // The part of the window around the scrolled area. If the window is 900 high and the viewport
    // 600, the frame is 300: content of 800 gives a height of 1100, while content of 1000 would
    // need 1300 and is held at 1256 and scrolls.
    const float frame = popupTransform_->Height() - scrollRect->Viewport().Height();
    const bool isLong = content.Height() + frame > GreatestHeight;
    UiUtils::SetHeight(popupTransform_, isLong ? GreatestHeight : content.Height() + frame);
    scrollRect->SetMovement(isLong ? ScrollMovement::Elastic : ScrollMovement::Clamped);
    // Back to the top, since the window may have been scrolled for an earlier item.
    scrollRect->SetVerticalPlace(1);
    fadeAtEnd->SetActive(isLong);
}

}  // namespace hearth
