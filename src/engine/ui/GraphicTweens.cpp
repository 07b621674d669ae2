/*
 * Builds tweens for what UI components show. Each function pairs a reader and a writer for one
 * property of the target, then hands that pair to a Tween with the goal values and the duration.
 * No start value is passed; the reader is there to fetch it. The pairs keep the target's address
 * and no copy, so they act on the live component.
 */
#include "engine/ui/GraphicTweens.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"

namespace hearth {

namespace {

using Values = TweenProperty::Values;

// Wraps a getter and setter of one float, so only v[0] carries anything.
template <auto Read, auto Write, class Target>
TweenProperty Number(Target& target) {
    return {[t = &target] { return Values{(t->*Read)()}; }, [t = &target](const Values& v) { (t->*Write)(v[0]); }};
}

}  // namespace

Tween FadeTo(Graphic& target, float alpha, double seconds) {
    return {target, Number<&Graphic::Alpha, &Graphic::SetAlpha>(target), {alpha}, seconds};
}
Tween FadeTo(CanvasGroup& target, float alpha, double seconds) {
    return {target, Number<&CanvasGroup::Alpha, &CanvasGroup::SetAlpha>(target), {alpha}, seconds};
}
Tween ColorTo(Graphic& target, Color color, double seconds) {
    // Alpha travels with the other three channels, so a goal colour must carry the alpha that is
    // wanted at the end.
    const TweenProperty property{[t = &target] {
                                     const Color c = t->GetColor();
                                     return Values{c.r, c.g, c.b, c.a};
                                 },
                                 [t = &target](const Values& v) { t->SetColor({v[0], v[1], v[2], v[3]}); }};
    return {target, property, {color.r, color.g, color.b, color.a}, seconds};
}
Tween FillTo(Image& target, float share, double seconds) {
    return {target, Number<&Image::FillShare, &Image::SetFillShare>(target), {share}, seconds};
}

Tween ScrollTo(ScrollView& target, Vector2 place, double seconds) {
    const TweenProperty property{[t = &target] {
                                     const Vector2 p = t->Place();
                                     return Values{p.x, p.y};
                                 },
                                 [t = &target](const Values& v) { t->SetPlace({v[0], v[1]}); }};
    return {target, property, {place.x, place.y}, seconds};
}
// Writes x alone and leaves y to others, so it can run beside ScrollYTo; ScrollTo writes both at
// each step.
Tween ScrollXTo(ScrollView& target, float x, double seconds) {
    return {target,
            {[t = &target] { return Values{t->Place().x}; },
             [t = &target](const Values& v) { t->SetHorizontalPlace(v[0]); }},
            {x},
            seconds};
}
Tween ScrollYTo(ScrollView& target, float y, double seconds) {
    return {
        target,
        {[t = &target] { return Values{t->Place().y}; }, [t = &target](const Values& v) { t->SetVerticalPlace(v[0]); }},
        {y},
        seconds};
}

}  // namespace hearth
