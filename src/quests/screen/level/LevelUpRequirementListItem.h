/*
 * Declares a row that implements IRequirementListItem with a picture alone, and keeps the item and
 * kind last set for those who ask.
 */
#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "quests/screen/IRequirementListItem.h"

namespace hearth {

class Image;
class Text;

// One of the things that the next level brings.
class LevelUpRequirementListItem : public Component, public IRequirementListItem {
    BOOST_DESCRIBE_CLASS(LevelUpRequirementListItem, (Component), (image, back, HandleFamilyClick), (), ())

public:
    Ref<Image> image, back;

    // Refers to the member itself, so it changes with the next Set call and mustn't outlive the
    // row.
    const Shared<const ItemResource>& GetItemResource() const override { return item_; }
    AssetKind GetAssetKind() const override { return kind_; }

    void SetRewardItem(const QuestAward& award, int count, bool shaded, bool showGenerator) override;
    void SetRewardItem(const Shared<const ItemResource>& item, int count, bool shaded, bool showGenerator) override;
    void SetRequiredItem(const Shared<const ItemResource>& item, int have, int need, bool showName) override;
    void HandleFamilyClick() override;

private:
    // Null while a currency is shown; HandleFamilyClick then does nothing.
    Shared<const ItemResource> item_;
    AssetKind kind_{};
};

}  // namespace hearth
