/*
 * Flattens a tree of objects into one list in drawing order, so that drawing walks it forwards and
 * the search under the pointer backwards. Clear and Add build the nodes and their parts; Place
 * then works out matrices, tints and visible boxes, which Draw and GraphicAt read, so it has to
 * run before them. All sheets share the list, and each walk picks out the nodes of its own.
 */
#include "engine/ui/DrawnTree.h"

#include <cmath>

#include "engine/base/Guard.h"
#include "engine/draw/Screen.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/RectMask.h"

namespace hearth {

void DrawnTree::Clear() {
    nodes_.clear();
    parts_.clear();
    sheets_.clear();
}

// An object's node is added only after its components were read, so the current size is the index
// that the object being read will get.
std::size_t DrawnTree::BeginSheet() {
    sheets_.push_back(nodes_.size());
    return sheets_.size() - 1;
}

void DrawnTree::Add(SceneObject& root, Reader read) {
    Add(root, None, {}, read);
}

// The branch comes by value: what the reader changes reaches the children, but not the siblings.
void DrawnTree::Add(SceneObject& object, std::size_t parent, Branch branch, Reader read) {
    const std::size_t index = nodes_.size();
    const std::size_t first = parts_.size();
    const CanvasGroup* group = nullptr;
    bool isMask = false;
    // The reader is asked before the enabled check, so it sees disabled components too; disabled
    // graphics are dropped without asking it.
    for (const auto& component : object.Components()) {
        // Most are graphics, so these are looked for first.
        if (const auto graphic = dynamic_cast<Graphic*>(component.get())) {
            if (component->IsEnabled()) parts_.push_back({graphic, graphic});
        } else if (read(*component, branch) || !component->IsEnabled()) {
            continue;
        } else if (const auto drawn = dynamic_cast<Drawn*>(component.get())) {
            parts_.push_back({drawn, nullptr});
        } else if (const auto aGroup = dynamic_cast<const CanvasGroup*>(component.get())) {
            group = aGroup;
        } else if (dynamic_cast<const RectMask*>(component.get())) {
            isMask = true;
        }
    }
    // A hidden object leaves no node, and its parts go again, or they would count as those of the
    // node before it. Its children are still read.
    if (branch.isShown)
        nodes_.push_back({&object.GetTransform(), parent, 0, first, branch.sheet, group, isMask, {}, {}, White, true});
    else
        parts_.resize(first);
    for (const auto& child : object.Children())
        if (child->IsActive()) Add(*child, index, branch, read);
    // Reached by index, because adding the children may have moved the nodes in memory.
    if (branch.isShown) nodes_[index].end = nodes_.size();
}

bool DrawnTree::IsEmpty(std::size_t sheet) const {
    for (std::size_t i = sheets_[sheet], end = nodes_[i].end; i < end; ++i)
        if (nodes_[i].sheet == sheet && !PartsOf(i).empty()) return false;
    return true;
}

// Parents stand before their children in the list, so one pass forwards finds each parent already
// placed.
void DrawnTree::Place(const Matrix& toPixels) {
    toPixels_ = toPixels;
    const Box screen{{}, Screen::Get().Size()};
    for (Node& node : nodes_) {
        if (node.parent == None) {
            node.placed = node.transform->Placed();
            node.placed.world = toPixels * node.placed.world;
            node.visible = screen;
            node.tint = White;
            node.takesPointer = true;
        } else {
            const Node& parent = nodes_[node.parent];
            node.placed = node.transform->PlacedBelow(parent.placed);
            // A sheet of its own begins with the whole screen, so masks around it don't cut it;
            // tint and pointer still come from the parent.
            node.visible = node.sheet == parent.sheet ? parent.visible : screen;
            node.tint = parent.tint;
            node.takesPointer = parent.takesPointer;
        }
        if (node.group) {
            node.tint = node.tint * node.group->Tint();
            node.takesPointer &= node.group->BlocksPointer();
        }
        if (node.isMask) node.visible = node.visible.Shared(node.placed.box.Moved(node.placed.world));
    }
}

// Works because parts are added in the order of the nodes. With first parts 0, 2, 2 and five parts
// in all, the nodes have two, none and three.
std::span<const DrawnTree::Part> DrawnTree::PartsOf(std::size_t node) const {
    const std::size_t first = nodes_[node].firstPart;
    const std::size_t end = node + 1 < nodes_.size() ? nodes_[node + 1].firstPart : parts_.size();
    return std::span(parts_).subspan(first, end - first);
}

Ref<Graphic> DrawnTree::GraphicAt(Vector2 pixel, std::size_t sheet) const {
    const std::size_t first = sheets_[sheet];
    // What is drawn last lies on top, so nodes and parts are both searched from the back. The
    // index is compared before it is lowered, so it can't fall below zero when first is 0.
    for (std::size_t i = nodes_[first].end; i-- > first;) {
        const Node& node = nodes_[i];
        if (node.sheet != sheet || !node.takesPointer || node.placed.world.IsFlat() || !node.visible.Contains(pixel))
            continue;
        const std::span<const Part> parts = PartsOf(i);
        for (auto part = parts.rbegin(); part != parts.rend(); ++part) {
            if (!part->graphic || !part->graphic->IsPointerTarget()) continue;
            bool isHit = false;
            Guard([&] { isHit = part->graphic->IsHit(pixel); }, [&] { return part->graphic->Path(); });
            if (isHit) return part->graphic;
        }
    }
    return nullptr;
}

void DrawnTree::Draw(Painter& painter, std::size_t sheet, Scale scale) {
    const std::size_t end = nodes_[sheets_[sheet]].end;
    clipEnds_.clear();
    // Masks nest, so the innermost ends first and lies at the back; several may end at the same
    // node.
    const auto endClips = [&](std::size_t at) {
        for (; !clipEnds_.empty() && clipEnds_.back() <= at; clipEnds_.pop_back()) painter.PopClip();
    };
    for (std::size_t i = sheets_[sheet]; i < end;) {
        const Node& node = nodes_[i];
        endClips(i);
        // Skips the whole branch: a tint without alpha, a flat matrix or an empty box passes to
        // everything below in this sheet.
        if (node.sheet != sheet || node.tint.a <= 0 || node.placed.world.IsFlat() || node.visible.size.x <= 0 ||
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
            // The root of the determinant is the mean enlargement, whatever the rotation or
            // mirroring.
            const float enlarged = std::sqrt(std::abs(m.Determinant())) / scale.pixels;
            // Goes up in powers of two, so that growing things ask for few different sizes:
            // enlarged 1.5 times gives 1, 2 or 3 times gives 2, and 4 times gives 4.
            const float finer = enlarged <= 1.5f ? 1 : std::exp2(std::ceil(std::log2(enlarged / 1.5f)));
            const DrawPlace place{m, toPixels_, node.tint, scale.fineness * painter.Fineness() * finer, node.visible};
            for (const Part& part : parts)
                Guard([&] { part.drawn->Draw(painter, place); },
                      [&] { return nodes_[i].transform->Object().Path() + " (drawing)"; });
        }
        ++i;
    }
    // Masks that reach to the end of the sheet are still open here.
    endClips(end);
}

}  // namespace hearth
