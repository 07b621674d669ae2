/*
 * Builds a stage for layouts whose things stand in a world. IsOfWorld recognises them by their
 * components. ShowInWorld adds a camera and, where the layout has no IsoWorld, one with a lawn;
 * then it measures the layout and zooms the camera to it.
 */
#include "app/WorldStage.h"

#include <algorithm>
#include <optional>

#include "engine/content/Instantiate.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Image.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"
#include "engine/world/Tiles.h"
#include "engine/world/WorldCamera.h"

namespace hearth {

namespace {

constexpr Color Lawn{0.66f, 0.81f, 0.49f};
constexpr float LargerThanAnyRoom = 4000;

// The smallest box that holds both: one from (0, 0) to (2, 2) and one from (5, 1) to (6, 4) give
// (0, 0) with the size 6 x 4.
Box Around(const Box& a, const Box& b) {
    const Vector2 min{std::min(a.min.x, b.min.x), std::min(a.min.y, b.min.y)};
    return {min, Vector2{std::max(a.Max().x, b.Max().x), std::max(a.Max().y, b.Max().y)} - min};
}

// With what is still to come: a quest may only add things. But not what darkens the whole world for a scene.
Box BoundsOf(const SceneObject& shown) {
    std::optional<Box> all;
    for (const Ref<Graphic>& graphic : shown.GetAllBelow<Graphic>(true)) {
        // Each graphic has bounds in its own space, which must be moved into the world before they
        // can be joined.
        const Box box = graphic->Bounds().Moved(graphic->GetTransform().WorldMatrix());
        if (std::max(box.size.x, box.size.y) > LargerThanAnyRoom) continue;
        all = all ? Around(*all, box) : box;
    }
    return all.value_or(Box{});
}

}  // namespace

bool IsOfWorld(const SceneObject& layout) {
    return layout.GetBelow<IsoObject>(true) || layout.GetBelow<Tiles>(true) || layout.GetBelow<IsoWorld>(true);
}

SceneObject& ShowInWorld(const SceneObject& layout) {
    // A layout with its own camera is shown as it is, without stage or zoom.
    if (layout.GetBelow<WorldCamera>(true)) return Instantiate(layout);
    SceneObject& stage = Scene::Get().Make("Stage");
    WorldCamera& camera = stage.Add<WorldCamera>();
    SceneObject* ground = &stage;
    if (!layout.GetBelow<IsoWorld>(true)) {
        ground = &Scene::Get().Make("World", &stage);
        ground->Add<IsoWorld>();
        SceneObject& lawn = Scene::Get().MakeRect("Lawn", ground);
        lawn.Rect().SetSizeDelta({20000, 20000});
        lawn.Add<Image>().SetColor(Lawn);
    }
    SceneObject& shown = Instantiate(layout, ground);
    shown.SetActive(true);
    // Measured on the instantiated layout alone. The lawn is its neighbour, not below it, and so
    // doesn't count.
    const Box bounds = BoundsOf(shown);
    const Vector2 screen = Screen::Get().Size();
    camera.SetBounds(bounds);
    // The width is turned into the height it needs on this screen, and the larger need wins. On
    // 1080 x 1920 a room 900 wide and 800 high needs 900 * 1920 / 1080 = 1600, which gives a zoom
    // of 880.
    camera.ZoomTo(0.55f * std::max(bounds.size.y, bounds.size.x * screen.y / screen.x), 0);
    return stage;
}

}  // namespace hearth
