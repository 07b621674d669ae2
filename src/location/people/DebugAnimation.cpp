#include "location/people/DebugAnimation.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "location/people/CharacterBehaviour.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DebugAnimation);

void DebugAnimation::OnStart() {
    Object().Get<CharacterBehaviour>()->turnOnBehaviorTree = false;
}

void DebugAnimation::OnFrame() {
    const Ref<CharacterAnimationController> controller = Object().Get<CharacterAnimationController>();
    if (controller->GetState() != 0 || controller->IsWaitSetupSettings()) return;
    controller->SetReaction(play_, Object().Get<AbstractNavigation>()->CurrentSpeedValue(), true);
}

}  // namespace hearth
