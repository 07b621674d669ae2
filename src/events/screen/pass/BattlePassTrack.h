#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "events/rules/BattlePass.h"

namespace hearth {

class BattlePassChest;
class BattlePassItem;
class ScrollView;

// The levels of a pass as a list that scrolls, with the chest at its end. The last child of the list stands at its top,
// so that each row lies above those below it, and the line can move down over them.
class BattlePassTrack : public Component {
    BOOST_DESCRIBE_CLASS(BattlePassTrack, (Component), (scrollRect, battlePassItemPrefab, chestPrefab, scrollOffset),
                         (), ())

public:
    Ref<ScrollView> scrollRect;
    Ref<SceneObject> battlePassItemPrefab;
    Ref<SceneObject> chestPrefab;  // none in a list without a chest
    float scrollOffset = 180;      // from the upper edge to the middle of the row that is looked at

    // As the board is now, or as the player saw it before these levels were gained. Without a board it is empty.
    void Build(const Shared<GameBoardParams>& board, const BattlePass::LevelUp& levelUp,
               Callback<void(BattlePassItem&, bool)> onCollect, Action onChest);
    void Refresh(const GameBoardParams& board);
    // The covers of the new levels slide away, one after the other; the line and the list follow. Takes `seconds`.
    Routine Unlock(BattlePass::LevelUp levelUp, double seconds, double scrollSeconds);

    // The pass was bought: its locks spring open, and what was reached can be taken.
    Routine OpenPaidSide(int reachedLevel);

    void ScrollToLevel(int level, double seconds, Action onDone = nullptr);
    // To the first level with something to be taken. The list stays where it is when there is nothing. `onDone` is
    // called when it has come to rest.
    void ScrollToAvailableReward(const GameBoardParams& board, Action onDone = nullptr);
    void SetScrolling(bool isOn);

    const std::vector<Ref<BattlePassItem>>& Items() const { return items_; }
    Ref<BattlePassChest> Chest() const { return chest_; }

private:
    SceneObject& Content() const;
    float PlaceOf(const Component& row) const;
    void ScrollTo(float place, double seconds, Action onDone = nullptr);
    void RefreshChest(const GameBoardParams& board);
    void MoveLockLine(const BattlePass::LevelUp& levelUp, double seconds);

    std::vector<Ref<BattlePassItem>> items_;  // level 1 first
    Ref<BattlePassChest> chest_;
    Ref<RectTransform> movingLine_;
};

}  // namespace hearth
