#include "ui/helpers/CameraMovementTracker.h"

#include <algorithm>

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "engine/ui/Input.h"
#include "engine/world/WorldCamera.h"
#include "ui/hud/AppMenu.h"
#include "ui/hud/Hud.h"
#include "ui/hud/ScreenStateQuery.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CameraMovementTracker);

void CameraMovementTracker::OnFrame() {
    const Input& input = Input::Get();
    // Looked at alone, without any interface, the home is free.
    const bool isFree = !GameRegister::Get<AppMenu>().Hud || ScreenStateQuery().IsHomeFree();
    if (const Ref<WorldCamera> camera = Object().GetAbove<WorldCamera>()) camera->FollowFingers(isFree);
    // Nobody hears where a finger is lifted that has been let go.
    const bool isLetGo =
        std::ranges::count(input.PointerEvents(), Input::PointerEvent::Kind::Cancel, &Input::PointerEvent::kind) > 0;
    if (input.WasPointerReleased() || isLetGo || !isFree)
        IsDragging = false;
    else if (input.WasPointerPressed())
        IsDragging = true;
}

}  // namespace hearth
