/*
 * Moves the view through the one CameraFocus, either once to the middle of a group or after a
 * single character until the tracker stops it. The move to a group is skipped, wait and all, when
 * there is no quest or no middle to be found.
 */
#include "story/screenplay/acts/ScreenplayCamera.h"

#include "core/GameRegister.h"
#include "engine/world/WorldCamera.h"
#include "location/scene/SceneObjectsContainer.h"
#include "story/screenplay/IScreenplayContext.h"
#include "ui/helpers/CameraFocus.h"

namespace hearth {

namespace {

constexpr double MoveSeconds = 0.5;

Routine Follow(Ref<CharacterBehaviour> character) {
    CameraFocus& camera = GameRegister::Get<CameraFocus>();
    co_await EndOfFrame();
    if (camera.FocusOn(character->Object())) co_await Seconds(MoveSeconds);
    // After the first move the view is set anew each frame, until the character is gone.
    while (character) {
        camera.FocusOn(character->GetTransform().Position(), 0);
        co_await NextFrame();
    }
}

}  // namespace

Routine FocusBetween(IScreenplayContext& context, std::vector<CharacterId> characters, bool useSpawn, float above) {
    if (!context.Quest() || !context.QuestObjects()) co_return;
    const auto middle = context.SceneObjects()->GetCharactersAveragePoint(context.Quest()->id, characters, useSpawn);
    if (!middle) co_return;
    const float halfHeight = context.SceneObjects()->SceneCamera()->HalfHeight();
    // Aiming lower makes the people appear higher: with above at 0.27 and a half height of 5, the
    // view goes 1.35 below their middle.
    const Vector2 view = context.IsoWorld()->ToScene(*middle) - Vector2{0, above * halfHeight};
    if (GameRegister::Get<CameraFocus>().FocusOn(view)) co_await Seconds(MoveSeconds);
}

void ScreenplayCameraTracker::Track(CharacterBehaviour& character) {
    follow_.Stop();
    follow_ = character.StartRoutine(Follow(&character));
}

}  // namespace hearth
