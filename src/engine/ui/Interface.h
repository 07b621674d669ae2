#pragma once

#include <span>
#include <vector>

#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Drawn.h"
#include "engine/ui/Layout.h"

namespace hearth {

class Canvas;
class CanvasGroup;
class Graphic;

// Everything on the active canvases, as one flat list in the order of drawing. It is put together anew when the tree
// has changed; where things stand is worked out whenever it is drawn or asked for.
class Interface {
public:
    Interface();
    static Interface& Get();

    // The topmost graphic that takes the pointer at this pixel of the logical screen; none when the world is seen
    // there.
    Ref<Graphic> GraphicAt(Vector2 place);
    void Draw(Painter& painter);

private:
    friend class Canvas;

    static constexpr std::size_t None = static_cast<std::size_t>(-1);

    // An object below a canvas, with what its components do to it and those below it.
    struct Node {
        const Transform* transform;
        std::size_t parent;  // None: the world
        std::size_t end;     // the first after all those below it
        std::size_t firstPart;
        std::size_t sheet;
        const CanvasGroup* group;
        bool isMask;

        Transform::Placement placed;
        Box visible;  // what the masks above leave of the screen
        float alpha;
        bool takesPointer;
    };
    struct Part {
        Drawn* drawn;
        Graphic* graphic;
    };
    // A canvas that is drawn apart from the one around it.
    struct Sheet {
        int order;
        std::size_t first;
        float scale;
    };

    void Refresh();
    void Add(SceneObject& object, std::size_t parent, std::size_t sheet, bool isShown, SceneObject* outermostGroup);
    void UpdateLayout();
    void Place();
    void Draw(Painter& painter, const Sheet& sheet);
    std::span<const Part> PartsOf(std::size_t node) const;
    // Something that the scene's version does not tell has changed the lists.
    void Forget() { version_ = 0; }

    std::vector<Ref<Canvas>> canvases_;
    unsigned version_ = 0;  // of the scene, when the lists were made
    std::vector<Node> nodes_;
    std::vector<Part> parts_;
    std::vector<Sheet> sheets_;
    std::vector<std::size_t> sheetOrder_;  // the lowest first
    std::vector<std::size_t> clipEnds_;    // where the masks end that are in force while drawing
    std::vector<Layout::Entry> layout_;    // also of what is not shown
};

}  // namespace hearth
