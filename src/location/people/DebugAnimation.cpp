#include "location/people/DebugAnimation.h"

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DebugAnimation);

void DebugAnimation::OnFrame() {
    const Ref<CharacterAnimationController> controller = Object().Get<CharacterAnimationController>();
    if (controller->GetState() == 0 && !controller->IsWaitSetupSettings()) controller->SetReaction(play_, 0, true);
}

}  // namespace hearth
