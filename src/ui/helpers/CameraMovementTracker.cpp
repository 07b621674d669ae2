#include "ui/helpers/CameraMovementTracker.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Input.h"
#include "ui/hub/ScreenStateQuery.h"

namespace hearth {

HEARTHFOLD_COMPONENT(CameraMovementTracker);

void CameraMovementTracker::OnFrame() {
    const Input& input = Input::Get();
    if (input.WasPointerReleased() || !ScreenStateQuery().IsHomeFree())
        IsDragging = false;
    else if (input.WasPointerPressed())
        IsDragging = true;
}

}  // namespace hearth
