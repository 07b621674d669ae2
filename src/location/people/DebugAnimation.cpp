/*
 * Repeats one named reaction: OnStart turns off the character's own tree, OnFrame begins the
 * reaction again whenever the controller is idle, and PlayNext changes the shared name and resets
 * the controller so that the next one can begin.
 */
#include "location/people/DebugAnimation.h"

#include <algorithm>

#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "location/people/CharacterBehaviour.h"

namespace hearth {

HEARTHFOLD_COMPONENT(DebugAnimation);

void DebugAnimation::OnStart() {
    Object().Get<CharacterBehaviour>()->turnOnBehaviorTree = false;
}

const std::string& DebugAnimation::PlayNext() {
    const Ref<CharacterAnimationController> controller = Object().Get<CharacterAnimationController>();
    const std::vector<CharacterAnimation>& all = controller->AllAnimations();
    if (all.empty()) return play_;
    const auto played = std::ranges::find(all, play_, &CharacterAnimation::animationName);
    // After the last one, or when the name is empty or unknown, it begins again with the first.
    play_ = (played == all.end() || played + 1 == all.end() ? all.front() : *(played + 1)).animationName;
    controller->SetReaction(0, 0, true);
    controller->ResetItems();
    controller->ResetOnBase();
    return play_;
}

void DebugAnimation::OnFrame() {
    if (play_.empty()) return;
    const Ref<CharacterAnimationController> controller = Object().Get<CharacterAnimationController>();
    if (controller->GetState() != 0 || controller->IsWaitSetupSettings()) return;
    controller->SetReaction(play_, Object().Get<AbstractNavigation>()->CurrentSpeedValue(), true);
    const bool isKnown = controller->GetState() != 0 || controller->IsWaitSetupSettings();
    // A reaction that leaves the controller idle is given up, or it would be tried again every
    // frame.
    if (!isKnown) play_.clear();
}

}  // namespace hearth
