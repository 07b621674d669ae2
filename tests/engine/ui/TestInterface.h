#pragma once

#include <ostream>

#include "engine/draw/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

inline void PrintTo(Vector2 v, std::ostream* out) {
    *out << v.x << "," << v.y;
}

// A canvas on a logical screen of the given size, things to put on it, and a finger.
struct TestInterface : TestEngine {
    explicit TestInterface(Vector2 screen = {1080, 1920}) {
        Screen::Get().SetSize(screen);
        canvas = &Scene::Get().MakeRect("canvas");
        canvas->Add<Canvas>();
    }

    // A plain rectangle that takes the pointer; its middle is so far from its parent's.
    SceneObject& Box(std::string name, SceneObject& parent, Vector2 at, Vector2 size) {
        SceneObject& object = Scene::Get().MakeRect(std::move(name), &parent);
        object.Rect().SetSizeDelta(size);
        object.Rect().SetAnchoredPosition(at);
        object.Add<Image>();
        return object;
    }

    // Pixels; each takes a frame.
    void Press(Vector2 place, int finger = 0) { Input::Get().PressPointer(finger, place), engine.RunFrame(0.02); }
    void Move(Vector2 place, int finger = 0) { Input::Get().MovePointer(finger, place), engine.RunFrame(0.02); }
    void Release(Vector2 place, int finger = 0) { Input::Get().ReleasePointer(finger, place), engine.RunFrame(0.02); }
    void Tap(Vector2 place) { Press(place), Release(place); }

    SceneObject* canvas;
};

}  // namespace hearth
