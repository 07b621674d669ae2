#pragma once

#include "engine/record/Record.h"
#include "engine/record/Shared.h"
#include "engine/scene/Component.h"
#include "protocol/record/AwardRecords.h"

namespace hearth {

class FamilyChainLayout;
class FamilyReward;
class RectTransform;
class Text;
class TooltipGroup;
struct FamilyCollectionEntry;

// A family in the album: what of it was discovered, and the chest for all of it.
class FamilyCellsPanel : public Component {
    BOOST_DESCRIBE_CLASS(FamilyCellsPanel, (Component),
                         (title, progressBar, progressBarTmp, maxWidth, familyReward, itemsChain, Click), (), ())

public:
    Ref<Text> title;
    Ref<RectTransform> progressBar;
    Ref<Text> progressBarTmp;
    float maxWidth = 632;  // of the bar
    Ref<FamilyReward> familyReward;
    Ref<FamilyChainLayout> itemsChain;

    void Build(const Shared<const FamilyCollectionEntry>& family, TooltipGroup& tooltips);
    // Something was discovered or taken.
    void Update();
    bool CanGetAnyAward() const;
    // On the chest: takes it, or tells what is in it.
    void Click();
    void AnimateReward();

private:
    void ShowProgress();
    void SetBusy(bool isBusy);

    Shared<const FamilyCollectionEntry> family_;
    bool isBusy_ = false;  // the chest is being taken
};

}  // namespace hearth
