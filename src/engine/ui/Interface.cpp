/*
 * Keeps lists of the sheets and layout controllers found under the active root canvases, and
 * rebuilds them only when the scene's version differs from the one they were made for. Layout,
 * drawing and pointer lookup each refresh first, so whichever comes first after a change pays for
 * the rebuild. Drawing walks the sheets from the lowest order up and the lookup walks them
 * backwards, so what is painted last is found first.
 */
#include "engine/ui/Interface.h"

#include <algorithm>
#include <numeric>
#include <utility>

#include "engine/draw/Screen.h"
#include "engine/frame/Engine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Pointers.h"

namespace hearth {

Interface::Interface() {
    Pointers::Get();
    Engine::Get().At(Phase::Layout, [this] { UpdateLayout(); });
    Screen::Get().PaintingInterface.Add([this](Painter& painter) { Draw(painter); });
    Screen::Get().Resized.Add([this] {
        for (const Ref<Canvas>& canvas : canvases_)
            if (canvas && canvas->IsRoot()) canvas->FitScreen();
    });
}

Interface& Interface::Get() {
    return Engine::Part<Interface>();
}

void Interface::Refresh() {
    if (version_ == Scene::Get().Version()) return;
    version_ = Scene::Get().Version();
    tree_.Clear();
    sheets_.clear();
    layout_.clear();
    // Has to come before the loop below, which uses each canvas without asking whether it still
    // exists.
    std::erase_if(canvases_, [](const Ref<Canvas>& canvas) { return !canvas; });
    for (const Ref<Canvas>& canvas : canvases_)
        if (canvas->Object().IsActive() && canvas->IsRoot())
            tree_.Add(canvas->Object(),
                      [this](Component& component, DrawnTree::Branch& branch) { return Read(component, branch); });
    Layout::Gather(layout_);

    sheetOrder_.resize(sheets_.size());
    std::iota(sheetOrder_.begin(), sheetOrder_.end(), 0);
    // The index breaks ties, so canvases of equal order keep the sequence in which they were read:
    // orders 5, 0, 5 give the sheets 1, 0, 2.
    std::sort(sheetOrder_.begin(), sheetOrder_.end(), [this](std::size_t a, std::size_t b) {
        return std::pair(sheets_[a].order, a) < std::pair(sheets_[b].order, b);
    });
}

bool Interface::Read(Component& component, DrawnTree::Branch& branch) {
    if (const auto canvas = dynamic_cast<const Canvas*>(&component)) {
        branch.isShown &= canvas->IsEnabled();
        if (!branch.isShown || !canvas->HasOwnOrder()) return true;
        branch.sheet = tree_.BeginSheet();
        // Goes together with BeginSheet above: Draw uses one number both for the tree's sheet and
        // for its entry here.
        sheets_.push_back({canvas->Order(), canvas->Scale()});
        return true;
    }
    const auto controller = dynamic_cast<LayoutController*>(&component);
    if (!controller) return false;
    if (component.IsEnabled()) layout_.push_back({controller, &Layout::OutermostOf(component.Object())});
    return true;
}

void Interface::UpdateLayout() {
    Refresh();
    Layout::Update(layout_);
}

Ref<Graphic> Interface::GraphicAt(Vector2 place) {
    Refresh();
    tree_.Place();
    for (auto sheet = sheetOrder_.rbegin(); sheet != sheetOrder_.rend(); ++sheet)
        if (const Ref<Graphic> graphic = tree_.GraphicAt(place, *sheet)) return graphic;
    return nullptr;
}

void Interface::Draw(Painter& painter) {
    Refresh();
    tree_.Place();
    for (const std::size_t sheet : sheetOrder_)
        tree_.Draw(painter, sheet, {sheets_[sheet].scale, sheets_[sheet].scale});
}

}  // namespace hearth
