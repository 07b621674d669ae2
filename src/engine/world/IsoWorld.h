#pragma once

#include <vector>

#include "engine/base/Vector.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/DrawnTree.h"
#include "engine/world/Box3.h"
#include "engine/world/IsoSorter.h"

namespace hearth {

class IsoBox;
class IsoObject;
class WorldCamera;

// A world that is seen from above at a slant. What stands in it has a place in three directions: x runs up to the
// right, y up to the left, z up. One unit is a cell in which a person stands; whoever has the greater x + y is farther
// away. A place is drawn at a point of the scene, the flat plane in which the objects below have their transforms.
//
// What is no IsoObject, nor below one, is ground and drawn first, in the order of the tree. On it stand the IsoObjects,
// from back to front. Whoever came, went or moved finds its turn by itself. The camera is the WorldCamera above.
class IsoWorld final : public Component {
    BOOST_DESCRIBE_CLASS(IsoWorld, (Component), (), (), ())

public:
    // How far one unit of each direction leads in the scene.
    static constexpr Vector2 AlongX{28, 14}, AlongY{-28, 14}, AlongZ{0, 35};

    // The three are exact inverses of each other: a point of the scene shows one place of each height.
    Vector2 ToScene(Vector3 place) const;
    Vector3 ToPlace(Vector2 scene, float height) const;
    // What a pixel of the screen shows at this height.
    Vector3 PlaceAt(Vector2 pixel, float height) const;

    static constexpr int TapLayers = ~(1 << 2);  // layer 2 is for what taps go through
    static constexpr std::size_t MostHits = 16;
    // The boxes that are seen under a pixel, the nearest first. `layers` has a bit for each layer that counts.
    std::vector<Ref<IsoBox>> HitsAt(Vector2 pixel, int layers = TapLayers) const;

    // The pictures of a thing in it and of all below that, as fine as the nearest view needs them: for
    // Sprites::Prepare. `isHiddenToo` counts what is switched off, because it is about to be seen.
    std::vector<SpriteWish> PicturesOf(const SceneObject& thing, bool isHiddenToo) const;

    // None where a world is shown as it lies, one unit of the scene for each pixel.
    Ref<WorldCamera> Camera() const;
    // The upright rectangle of the scene in which a box is seen.
    Box OutlineOf(const Box3& box) const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Turn {
        IsoObject* object = nullptr;
        std::size_t sheet = 0;
        Box3 box;
        int order = 0;
    };

    void Draw(Painter& painter);
    void Refresh();
    void GiveTurn(IsoObject& object, std::size_t sheet);

    unsigned version_ = 0;  // of the scene, when the lists were made
    DrawnTree tree_;
    IsoSorter sorter_;
    std::vector<Turn> turns_;  // by the sorter's numbers
};

}  // namespace hearth
