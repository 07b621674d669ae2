#include "engine/ui/Cover.h"

#include <algorithm>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"

namespace hearth {

void Cover::OnFirstActive() {
    const Vector2 own = Rect().Size(), room = Object().Parent()->Rect().Size();
    Rect().SetSize(own * std::max(room.x / own.x, room.y / own.y));
}

}  // namespace hearth
