#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/world/IsoObject.h"
#include "location/things/SkeletalAnimationController.h"
#include "quests/scene/QuestChanges.h"

namespace hearth {

// A thing of the home that a quest takes away or brings. It may be a single one or an object that holds several. It
// knows how it was built: however a change of it ends, it looks like that when it is seen the next time.
class ChangingThing {
public:
    explicit ChangingThing(SceneObject& object);

    const Ref<SceneObject>& Object() const { return object_; }

    // Coming, it is switched on. Having gone, it is still there and can't be seen, until Show(false).
    void Animate(QuestObjectAnimation animation, bool shows, float seconds, Vector3 centre);
    // Above all that isn't lifted as high, and back to where it was.
    void Lift(int order);
    void LowerAgain() { Lift(orderBefore_); }
    // At once. What is there looks as if it had just come by that animation.
    void Show(bool isShown, QuestObjectAnimation cameBy = QuestObjectAnimation::None);

private:
    // Each stands for itself in the world and so grows from its own place.
    struct Part {
        Ref<Transform> transform;
        Ref<IsoObject> iso;  // none for what lies on the ground
        Vector3 scale;
    };

    void Fade(bool shows, float seconds);
    void Scale(bool shows, float seconds);
    void Bounce(Vector3 centre);
    void Play(SkeletalAnimation animation);
    void Shade(bool isOn);
    void Rest(QuestObjectAnimation cameBy);
    void RestoreLook();

    Ref<SceneObject> object_;
    std::vector<Part> parts_;
    float alpha_ = 1;
    int orderBefore_ = 0;
    bool isGoing_ = false;
};

}  // namespace hearth
