#include "engine/ui/Layout.h"

#include "engine/base/Guard.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/LayoutGroup.h"

namespace hearth {

namespace {

// The controllers of one object, groups before fitters: a fitter takes the size that its group has measured.
template <class Visit>
void EachController(const SceneObject& object, Visit&& visit) {
    for (const bool wantsGroups : {true, false})
        for (const auto& component : object.Components())
            if (component->IsEnabled())
                if (auto* controller = dynamic_cast<LayoutController*>(component.get()))
                    if ((dynamic_cast<LayoutGroup*>(controller) != nullptr) == wantsGroups)
                        Guard([&] { visit(*controller); }, [&] { return controller->Path() + " (layout)"; });
}

bool HasController(const SceneObject& object) {
    bool has = false;
    EachController(object, [&](LayoutController&) { has = true; });
    return has;
}

// This object and the groups and fitters that lie directly in its group, theirs too, and so on.
template <class Visit>
void EachNested(SceneObject& object, bool isOutsideFirst, Visit&& visit) {
    if (isOutsideFirst) EachController(object, visit);
    if (Layout::HasGroup(object))
        for (const auto& child : object.Children())
            if (child->IsSelfActive()) EachNested(*child, isOutsideFirst, visit);
    if (!isOutsideFirst) EachController(object, visit);
}

void RebuildBelow(SceneObject& object, bool isArranged) {
    if (!isArranged && HasController(object)) Layout::Arrange(object);
    const bool areChildrenArranged = Layout::HasGroup(object);
    for (const auto& child : object.Children())
        if (child->IsSelfActive()) RebuildBelow(*child, areChildrenArranged);
}

}  // namespace

void Layout::Arrange(SceneObject& outermost) {
    EachNested(outermost, true, [](LayoutController& controller) { controller.Gather(); });
    for (const Axis axis : {Axis::Horizontal, Axis::Vertical}) {
        EachNested(outermost, false, [axis](LayoutController& controller) { controller.Measure(axis); });
        EachNested(outermost, true, [axis](LayoutController& controller) { controller.Arrange(axis); });
    }
    EachNested(outermost, true, [](LayoutController& controller) { controller.arranged_ = controller.Inputs(); });
}

void Layout::Gather(const std::vector<Entry>& entries) {
    for (const Entry& entry : entries) entry.controller->Gather();
}

void Layout::Update(const std::vector<Entry>& entries) {
    // What is arranged may change the size of what was looked at before it. Two that never agree must not hang the
    // game.
    for (int round = 0; round < 4; ++round) {
        bool hasChanged = false;
        for (const Entry& entry : entries) {
            if (entry.controller->Inputs() == entry.controller->arranged_) continue;
            Arrange(*entry.outermost);
            hasChanged = true;
        }
        if (!hasChanged) return;
    }
}

bool Layout::HasGroup(const SceneObject& object) {
    const Ref<LayoutGroup> group = object.Get<LayoutGroup>();
    return group && group->IsEnabled();
}

SceneObject& Layout::OutermostOf(SceneObject& object) {
    SceneObject* outermost = &object;
    while (outermost->Parent() && HasGroup(*outermost->Parent())) outermost = outermost->Parent();
    return *outermost;
}

void RebuildLayout(SceneObject& object) {
    RebuildBelow(object, false);
}

}  // namespace hearth
