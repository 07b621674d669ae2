#pragma once

#include <vector>

#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "story/diary/screen/IDiaryTab.h"
#include "ui/widgets/TooltipGroup.h"

namespace hearth {

class CanvasGroup;
class FamilyCellsPanel;
class FamilyTab;
class ObjectPool;
class ScrollView;

// The album's page of families, one group of them at a time.
class FamilyCollectionArea : public Component, public IDiaryTab {
    BOOST_DESCRIBE_CLASS(FamilyCollectionArea, (Component),
                         (tabPool, tabs, sprites, lockSprite, familyCollectionScrollRect, poolCollection,
                          contentCanvasGroup),
                         (), ())

public:
    Ref<ObjectPool> tabPool;
    Ref<SceneObject> tabs;             // the row of groups
    std::vector<Ref<Sprite>> sprites;  // of the groups, in turn
    Ref<Sprite> lockSprite;
    Ref<ScrollView> familyCollectionScrollRect;
    Ref<ObjectPool> poolCollection;
    Ref<CanvasGroup> contentCanvasGroup;

    // From the first family with an award on.
    void Show(int group);

    bool ContentAnimating() const override { return false; }
    void Prepare() override {}  // it looks anew whenever it comes to the front
    bool IsValid() const override { return true; }

protected:
    void OnFirstActive() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void OnAwardsChanged();
    void BuildTabs();
    void UpdateTabs();
    void ScrollToAward();

    std::vector<Ref<FamilyTab>> groupTabs_;
    std::vector<Ref<FamilyCellsPanel>> panels_;
    TooltipGroup tooltips_;
    int shownGroup_ = -1;
    double untilBounce_ = 0;
};

}  // namespace hearth
