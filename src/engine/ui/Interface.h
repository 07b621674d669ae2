#pragma once

#include <vector>

#include "engine/scene/Scene.h"
#include "engine/ui/DrawnTree.h"
#include "engine/ui/Layout.h"

namespace hearth {

class Canvas;
class Graphic;

// Everything on the active canvases: laid out, drawn, and found by the pointer.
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

    // A canvas that is drawn apart from the one around it.
    struct Sheet {
        int order;
        float scale;
    };

    void Refresh();
    bool Read(Component& component, DrawnTree::Branch& branch);
    void UpdateLayout();
    // Something that the scene's version does not tell has changed the lists.
    void Forget() { version_ = 0; }

    std::vector<Ref<Canvas>> canvases_;
    unsigned version_ = 0;  // of the scene, when the lists were made
    DrawnTree tree_;
    std::vector<Sheet> sheets_;
    std::vector<std::size_t> sheetOrder_;  // the lowest first
    std::vector<Layout::Entry> layout_;    // also of what is not shown
};

}  // namespace hearth
