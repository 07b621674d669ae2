#pragma once

#include <span>
#include <vector>

#include "engine/record/FunctionRef.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Drawn.h"

namespace hearth {

class CanvasGroup;
class Component;
class Graphic;

// What is seen of a tree of objects, as one flat list in the order of drawing: the interface has one, and so has a
// world. Its owner puts it together anew when the scene has changed; where things stand is worked out whenever it is
// drawn or asked for.
class DrawnTree {
public:
    // What holds for an object and all below it.
    struct Branch {
        std::size_t sheet = 0;  // those of one sheet are drawn together, apart from what is around them
        bool isShown = true;
    };
    // Looks at each component but the graphics. Answers whether it was one of the owner's own kinds; these may lead the
    // branch to a sheet of its own or hide it.
    using Reader = FunctionRef<bool(Component& component, Branch& branch)>;

    void Clear();
    void Add(SceneObject& root, Reader read);
    // While an object is being read: it and those below it become the next sheet.
    std::size_t BeginSheet();

    // Whether a sheet holds nothing that can be seen.
    bool IsEmpty(std::size_t sheet) const;

    // `toPixels` leads from the scene to the logical screen.
    void Place(const Matrix& toPixels = {});
    // What a sheet looks like at rest: pixels for one of its units, and how fine its pictures are then.
    struct Scale {
        float pixels = 1, fineness = 1;
    };
    void Draw(Painter& painter, std::size_t sheet, Scale scale);
    // The topmost graphic of a sheet that takes the pointer at this pixel.
    Ref<Graphic> GraphicAt(Vector2 pixel, std::size_t sheet) const;

private:
    static constexpr std::size_t None = static_cast<std::size_t>(-1);

    // An object, with what its components do to it and those below it.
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
        Color tint;
        bool takesPointer;
    };
    struct Part {
        Drawn* drawn;
        Graphic* graphic;
    };

    void Add(SceneObject& object, std::size_t parent, Branch branch, Reader read);
    std::span<const Part> PartsOf(std::size_t node) const;

    std::vector<Node> nodes_;
    std::vector<Part> parts_;
    std::vector<std::size_t> sheets_;    // where each begins
    std::vector<std::size_t> clipEnds_;  // where the masks end that are in force while drawing
    Matrix toPixels_;
};

}  // namespace hearth
