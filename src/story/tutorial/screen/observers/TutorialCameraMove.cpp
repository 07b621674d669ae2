/*
 * Compares the centre of the home camera's view with that of the previous tick and notes the time
 * when it shifted by more than 0.05 on either axis; the view counts as moving until half a second
 * after that.
 */
#include "story/tutorial/screen/observers/TutorialCameraMove.h"

#include <cmath>

#include "core/GameRegister.h"
#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/WorldCamera.h"
#include "ui/hud/AppMenu.h"

namespace hearth {

void TutorialCameraMove::Tick() {
    const Ref<SceneObject> home = GameRegister::Get<AppMenu>().Home;
    if (!home) return;
    constexpr float Still = 0.05f;
    const Vector2 seen = home->GetAbove<WorldCamera>()->View().Center();
    if (std::abs(seen.x - seen_.x) > Still || std::abs(seen.y - seen_.y) > Still) movedAt_ = Clock::Get().Time();
    seen_ = seen;
}

bool TutorialCameraMove::IsMoving() const {
    return movedAt_ >= 0 && Clock::Get().Time() - movedAt_ <= 0.5;
}

}  // namespace hearth
