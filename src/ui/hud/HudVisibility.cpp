/*
 * Slides the parts of the Hud off the screen and back, as a top and a bottom group. Slide measures
 * a part only when it is at rest, remembers its seen place and its way out, and moves it between
 * the two. A group that already has the wanted state is left alone.
 */
#include "ui/hud/HudVisibility.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/Pointers.h"
#include "ui/hud/Hud.h"

namespace hearth {

namespace {

// How far a box has to go along one axis to be outside: by the lower end, by the upper one, or not at all.
float WayOut(int way, float low, float high, float screenLow, float screenHigh) {
    // With a screen from 0 to 1000, a box from 900 to 980 that leaves upwards goes 100, and one
    // from 0 to 150 that leaves downwards goes -150.
    return way > 0 ? screenHigh - low : way < 0 ? screenLow - high : 0;
}

}  // namespace

Box HudVisibility::GetWorldRect(const RectTransform& rect) {
    return rect.LocalBox().Moved(rect.WorldMatrix());
}

void HudVisibility::FindParts() {
    // Filled on first use, since this object is built together with the Hud, before the Hud's
    // references are set.
    if (!top_.parts.empty()) return;
    const auto parentOf = [](const Ref<SceneObject>& object) -> Ref<RectTransform> {
        return object && object->Parent() ? &object->Parent()->Rect() : nullptr;
    };
    top_.parts = {{hud_.TopMenuRect, 0, 1}, {hud_.TopLeftBtnsRect, -1, 0}, {hud_.TopRightBtnsRect, 1, 0}};
    bottom_.parts = {{parentOf(hud_.TaskButton), 1, -1}, {parentOf(hud_.mergeMenuButton), -1, -1}};
}

void HudVisibility::SetVisible(bool isVisible, bool apply) {
    SetTopVisible(isVisible, apply);
    SetBottomVisible(isVisible, apply);
}
void HudVisibility::SetTopVisible(bool isVisible, bool apply) {
    FindParts();
    if (apply) Slide(top_, isVisible);
}
void HudVisibility::SetBottomVisible(bool isVisible, bool apply) {
    FindParts();
    if (apply) Slide(bottom_, isVisible);
}

// What is still under way turns round where it is. All of it hangs on the edges of the screen, also outside of it.
void HudVisibility::Slide(Group& group, bool isVisible) {
    if (group.isVisible == isVisible) return;
    group.isVisible = isVisible;
    const Box screen = GetWorldRect(hud_.Object().Parent()->Rect());
    for (Part& part : group.parts) {
        if (!part.rect) continue;
        // Asked before Stop, which ends the slide. A part caught midway keeps its old place and
        // offset, because its present position is neither end of the way.
        const bool isUnderWay = part.slide.IsRunning();
        part.slide.Stop();
        if (isVisible) Pointers::Get().ForgiveHaste(part.rect->Object());
        if (!isUnderWay) {
            // A hidden part rests at place plus offset, so the offset comes off again: at 150 with
            // an offset of 150 the place is 0. A part moved by others while at rest thus keeps its
            // new place.
            part.place = part.rect->AnchoredPosition() - (isVisible ? part.offset : Vector2());
            if (!isVisible) {
                const Box box = GetWorldRect(*part.rect);
                const Vector2 way{WayOut(part.wayX, box.min.x, box.Max().x, screen.min.x, screen.Max().x),
                                  WayOut(part.wayY, box.min.y, box.Max().y, screen.min.y, screen.Max().y)};
                // The way is in pixels but the anchored position is in the parent's units: 200
                // pixels at a scale of 2 are 100 units.
                part.offset = way / part.rect->Parent()->WorldScale().x;
            }
        }
        part.slide = AnchoredMoveTo(*part.rect, isVisible ? part.place : part.place + part.offset, 0.2)
                         .With(isVisible ? EaseKind::OutBack : EaseKind::InBack)
                         .Start();
    }
}

bool HudVisibility::IsMoving() const {
    for (const Group* group : {&top_, &bottom_})
        for (const Part& part : group->parts)
            if (part.slide.IsRunning()) return true;
    return false;
}

}  // namespace hearth
