/*
 * Enlarges by the greater ratio, again at each resize: 100 by 50 in a room of 300 by 300 becomes
 * 600 by 300.
 */
#include "engine/ui/Cover.h"

#include <algorithm>

#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

void Cover::OnFirstActive() {
    Fill();
    Screen::Get().Resized.Add(this, &Cover::Fill);
}

void Cover::Fill() {
    const Vector2 own = Rect().Size(), room = Object().Parent()->Rect().Size();
    Rect().SetSize(own * std::max(room.x / own.x, room.y / own.y));
}

}  // namespace hearth
