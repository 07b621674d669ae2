#include "engine/ui/Interface.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <utility>

#include "engine/base/Guard.h"
#include "engine/draw/Screen.h"
#include "engine/frame/Engine.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Pointers.h"
#include "engine/ui/RectMask.h"

namespace hearth {

Interface::Interface() {
    Pointers::Get();
    Engine::Get().At(Phase::Layout, [this] { UpdateLayout(); });
    Screen::Get().PaintingInterface.Add([this](Painter& painter) { Draw(painter); });
}

Interface& Interface::Get() {
    return Engine::Part<Interface>();
}

void Interface::Refresh() {
    if (version_ == Scene::Get().Version()) return;
    version_ = Scene::Get().Version();
    nodes_.clear();
    parts_.clear();
    sheets_.clear();
    layout_.clear();
    std::erase_if(canvases_, [](const Ref<Canvas>& canvas) { return !canvas; });
    for (const Ref<Canvas>& canvas : canvases_)
        if (canvas->Object().IsActive() && canvas->IsRoot()) Add(canvas->Object(), None, None, true, nullptr);
    Layout::Gather(layout_);

    sheetOrder_.resize(sheets_.size());
    std::iota(sheetOrder_.begin(), sheetOrder_.end(), 0);
    std::sort(sheetOrder_.begin(), sheetOrder_.end(), [this](std::size_t a, std::size_t b) {
        return std::pair(sheets_[a].order, a) < std::pair(sheets_[b].order, b);
    });
}

void Interface::Add(SceneObject& object, std::size_t parent, std::size_t sheet, bool isShown,
                    SceneObject* outermostGroup) {
    if (!outermostGroup) outermostGroup = &object;
    const std::size_t index = nodes_.size();
    const std::size_t first = parts_.size();
    const CanvasGroup* group = nullptr;
    bool isMask = false, isGroup = false;
    for (const auto& component : object.Components()) {
        // Most are graphics, so these are looked for first.
        if (const auto graphic = dynamic_cast<Graphic*>(component.get())) {
            if (component->IsEnabled()) parts_.push_back({graphic, graphic});
        } else if (const auto canvas = dynamic_cast<const Canvas*>(component.get())) {
            isShown &= canvas->IsEnabled();
            if (!isShown || !canvas->HasOwnOrder()) continue;
            sheet = sheets_.size();
            sheets_.push_back({canvas->Order(), index, canvas->Scale()});
        } else if (!component->IsEnabled()) {
            continue;
        } else if (const auto controller = dynamic_cast<LayoutController*>(component.get())) {
            layout_.push_back({controller, outermostGroup});
            isGroup |= dynamic_cast<LayoutGroup*>(controller) != nullptr;
        } else if (const auto drawn = dynamic_cast<Drawn*>(component.get())) {
            parts_.push_back({drawn, nullptr});
        } else if (const auto aGroup = dynamic_cast<const CanvasGroup*>(component.get())) {
            group = aGroup;
        } else if (dynamic_cast<const RectMask*>(component.get())) {
            isMask = true;
        }
    }
    if (isShown)
        nodes_.push_back({&object.GetTransform(), parent, 0, first, sheet, group, isMask, {}, {}, 1, true});
    else
        parts_.resize(first);
    for (const auto& child : object.Children())
        if (child->IsActive()) Add(*child, index, sheet, isShown, isGroup ? outermostGroup : nullptr);
    if (isShown) nodes_[index].end = nodes_.size();
}

void Interface::UpdateLayout() {
    Refresh();
    Layout::Update(layout_);
}

void Interface::Place() {
    Refresh();
    const Box screen{{}, Screen::Get().Size()};
    for (Node& node : nodes_) {
        if (node.parent == None) {
            node.placed = node.transform->Placed();
            node.visible = screen;
            node.alpha = 1;
            node.takesPointer = true;
        } else {
            const Node& parent = nodes_[node.parent];
            node.placed = node.transform->PlacedBelow(parent.placed);
            node.visible = node.sheet == parent.sheet ? parent.visible : screen;
            node.alpha = parent.alpha;
            node.takesPointer = parent.takesPointer;
        }
        if (node.group) {
            node.alpha *= node.group->Alpha();
            node.takesPointer &= node.group->BlocksPointer();
        }
        if (node.isMask) node.visible = node.visible.Shared(node.placed.box.Moved(node.placed.world));
    }
}

std::span<const Interface::Part> Interface::PartsOf(std::size_t node) const {
    const std::size_t first = nodes_[node].firstPart;
    const std::size_t end = node + 1 < nodes_.size() ? nodes_[node + 1].firstPart : parts_.size();
    return std::span(parts_).subspan(first, end - first);
}

Ref<Graphic> Interface::GraphicAt(Vector2 place) {
    Place();
    for (auto order = sheetOrder_.rbegin(); order != sheetOrder_.rend(); ++order) {
        const std::size_t first = sheets_[*order].first;
        for (std::size_t i = nodes_[first].end; i-- > first;) {
            const Node& node = nodes_[i];
            if (node.sheet != nodes_[first].sheet || !node.takesPointer || node.placed.world.IsFlat() ||
                !node.visible.Contains(place))
                continue;
            const std::span<const Part> parts = PartsOf(i);
            for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
                if (!part->graphic || !part->graphic->IsPointerTarget()) continue;
                bool isHit = false;
                Guard([&] { isHit = part->graphic->IsHit(place); }, [&] { return part->graphic->Path(); });
                if (isHit) return part->graphic;
            }
        }
    }
    return nullptr;
}

void Interface::Draw(Painter& painter) {
    Place();
    for (const std::size_t index : sheetOrder_) Draw(painter, sheets_[index]);
}

void Interface::Draw(Painter& painter, const Sheet& sheet) {
    const std::size_t id = nodes_[sheet.first].sheet, end = nodes_[sheet.first].end;
    clipEnds_.clear();
    const auto endClips = [&](std::size_t at) {
        for (; !clipEnds_.empty() && clipEnds_.back() <= at; clipEnds_.pop_back()) painter.PopClip();
    };
    for (std::size_t i = sheet.first; i < end;) {
        const Node& node = nodes_[i];
        endClips(i);
        if (node.sheet != id || node.alpha <= 0 || node.placed.world.IsFlat() || node.visible.size.x <= 0 ||
            node.visible.size.y <= 0) {
            i = node.end;
            continue;
        }
        if (node.isMask) {
            painter.PushClip(node.visible);
            clipEnds_.push_back(node.end);
        }
        const std::span<const Part> parts = PartsOf(i);
        if (!parts.empty()) {
            // Pictures are made in the size in which they rest: a window that bounces in needs no others. Only what is
            // shown much larger gets finer ones.
            const Matrix& m = node.placed.world;
            const float enlarged = std::sqrt(std::abs(m.Determinant())) / sheet.scale;
            const float finer = enlarged <= 1.5f ? 1 : std::exp2(std::ceil(std::log2(enlarged / 1.5f)));
            const DrawPlace place{m, node.alpha, sheet.scale * painter.Fineness() * finer, node.visible};
            for (const Part& part : parts)
                Guard([&] { part.drawn->Draw(painter, place); },
                      [&] { return nodes_[i].transform->Object().Path() + " (drawing)"; });
        }
        ++i;
    }
    endClips(end);
}

}  // namespace hearth
