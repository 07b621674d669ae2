#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "ui/widgets/IRequirementListItem.h"

namespace hearth {

class Animator;
struct BuffResource;
class Image;
class SceneObject;
struct QuestResource;
class Text;

// One thing that a quest or the next level needs, or gives. All parts but the picture may be left out.
class QuestRequirementListItem : public Component, public IRequirementListItem {
    BOOST_DESCRIBE_CLASS(QuestRequirementListItem, (Component),
                         (image, back, web, progressObject, countText, doneObject, itemName, infoLabel, generator,
                          animator, HandleFamilyClick),
                         (), ())

public:
    Ref<Image> image, back;
    Ref<Image> web;                   // over a thing that can't be had yet, and over all that is counted
    Ref<SceneObject> progressObject;  // the count, with what is around it
    Ref<Text> countText, itemName;
    Ref<SceneObject> doneObject;  // there is enough
    Ref<SceneObject> infoLabel;   // a tap tells more
    Ref<SceneObject> generator;   // it is one
    Ref<Animator> animator;

    const Shared<const ItemResource>& GetItemResource() const override { return item_; }
    AssetKind GetAssetKind() const override { return kind_; }
    GenericAwardStructure Award() const override;

    void SetRewardItem(const QuestAward& award, int count, bool shaded, bool showGenerator) override;
    void SetRewardItem(const Shared<const ItemResource>& item, int count, bool shaded, bool showGenerator) override;
    void SetRequiredItem(const Shared<const ItemResource>& item, int have, int need, bool showName) override;
    void SetRequiredStars(int need);
    void HandleFamilyClick() override;

    void AnimateBounce();
    // After its picture has flown away.
    void PutBack();

private:
    void ShowCount(int count);

    Shared<const ItemResource> item_;
    Shared<const BuffResource> buff_;  // a help for a while, in place of a thing
    AssetKind kind_{};
    int count_ = 0;
};

// Fill the rows of a container with what a quest needs and gives. Rows without a use are hidden.
namespace QuestRows {
void SetRequired(const QuestResource& quest, SceneObject& container);
void SetRewards(const QuestResource& quest, SceneObject& container, bool shaded);
}  // namespace QuestRows

}  // namespace hearth
