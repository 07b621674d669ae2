#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"
#include "events/rules/EventTrack.h"
#include "events/screen/pass/IBattlePassLockable.h"

namespace hearth {

class Animator;
class BattlePassSide;
class Image;
class Text;

// A level of a pass: its number, and to both sides what it gives.
class BattlePassItem : public Component, public IBattlePassLockable {
    BOOST_DESCRIBE_CLASS(BattlePassItem, (Component),
                         (levelText, free, paid, lockAnimator, lockLine, lockBackground, lockBadge, content), (), ())

public:
    Ref<Text> levelText;
    Ref<BattlePassSide> free, paid;
    Ref<Animator> lockAnimator;         // over the paid side while there is no pass
    Ref<RectTransform> lockLine;        // above the first level that isn't reached
    Ref<RectTransform> lockBackground;  // covers the row until it is
    Ref<Image> lockBadge;               // lies under the number until then
    Ref<SceneObject> content;           // all of it

    // With whether the paid award is meant.
    void Init(const EventTrack::Level& level, Callback<void(BattlePassItem&, bool)> onCollect);
    // `shownLevel` is the last that counts as reached.
    void Refresh(const GameBoardParams& board, int shownLevel);

    int Level() const { return level_; }
    bool IsLock() const { return isLocked_; }
    const Ref<BattlePassSide>& Side(bool isPaid) const { return isPaid ? paid : free; }

    Ref<RectTransform> LockLine() const override { return lockLine; }
    Ref<RectTransform> LockBg() const override { return lockBackground; }
    void AnimateBackgroundDownEffect(double seconds) override;

private:
    int level_ = 0;
    bool isLocked_ = false;
};

}  // namespace hearth
