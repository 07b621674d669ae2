/*
 * Plays the next animation of a layout's single character at each tap and writes the name that
 * PlayNext returns. LookAtPeople adds the DebugAnimation, a label on its own canvas and the
 * PeopleView, which finds camera and animation below the same object.
 */
#include "app/LookAtPeople.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "engine/world/WorldCamera.h"
#include "location/people/CharacterBehaviour.h"
#include "location/people/DebugAnimation.h"

namespace hearth {

namespace {

struct PeopleView final : Component {
    void OnFrame() override {
        // Dragging the camera ends with a release too, and that must not count as a tap.
        if (Input::Get().WasPointerReleased() && !Object().GetBelow<WorldCamera>()->WasDragged())
            name->SetText(Object().GetBelow<DebugAnimation>()->PlayNext());
    }
    Ref<Text> name;
};

}  // namespace

void LookAtPeople(SceneObject& shown) {
    const std::vector<Ref<CharacterBehaviour>> people = shown.GetAllBelow<CharacterBehaviour>(true);
    // A tap can't tell which of several people is meant, so only a single one is served.
    if (people.size() != 1) return;
    people.front()->Object().GetOrAdd<DebugAnimation>();
    SceneObject& canvas = Scene::Get().MakeRect("Canvas", &shown);
    canvas.Add<Canvas>();
    SceneObject& name = Scene::Get().MakeRect("Name", &canvas);
    name.Rect().SetAnchoredPosition({0, -880});
    name.Rect().SetSize({1000, 80});
    Text& text = name.Add<Text>();
    text.SetFontSize(64);
    shown.Add<PeopleView>().name = &text;
}

}  // namespace hearth
