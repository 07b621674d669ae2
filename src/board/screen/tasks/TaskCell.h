#pragma once

#include <vector>

#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/PointerEvents.h"
#include "protocol/record/OrderRecords.h"

namespace hearth {

class Button;
class Image;
class TaskItemCell;
class Text;

// A card in the strip under the board: one order, with what it asks for and what it gives. When everything lies ready
// it turns green, and a tap hands it in.
class TaskCell : public Component, public IPointerClick {
    BOOST_DESCRIBE_CLASS(TaskCell, (Component),
                         (itemCells, body, taskIdDebug, completeBtn, rewardStars, rewardChest, moreRewards, backImage,
                          backDefaultSprite, backCompleteSprite, CompleteClick),
                         (), ())

public:
    std::vector<Ref<TaskItemCell>> itemCells;  // an order may ask for more than there are
    Ref<RectTransform> body;
    Ref<Text> taskIdDebug;
    Ref<Button> completeBtn;
    Ref<Text> rewardStars;                // its parent comes and goes with it
    Ref<Image> rewardChest;               // an item among the awards
    std::vector<Ref<Image>> moreRewards;  // the others
    Ref<Image> backImage;
    Ref<Sprite> backDefaultSprite, backCompleteSprite;

    void SetTask(const QuestTaskStructure& task);
    const QuestTaskStructure& Task() const { return task_; }
    // Looks again at what the player has. True when the order can be handed in from this moment on.
    bool UpdateTask();
    // Sales may have begun or ended.
    void Tick();

    bool CanComplete() const { return canComplete_; }
    bool IsOnSale() const;  // something that is missing

    void CompleteClick();
    void OnPointerClick(const PointerEvent& event) override;

private:
    void UpdateRequirements();
    void UpdateRewards();
    void ShowComplete(bool isComplete);
    std::vector<Ref<TaskItemCell>> ShownItems() const;

    QuestTaskStructure task_;
    bool canComplete_ = false;
};

}  // namespace hearth
