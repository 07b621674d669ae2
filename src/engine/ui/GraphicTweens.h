#pragma once

#include "engine/frame/Tween.h"

namespace hearth {

class CanvasGroup;
class Graphic;
class Image;
class ScrollView;

// Tweens of what is seen. Each belongs to its component: stopping those of a graphic leaves its transform's alone.
Tween FadeTo(Graphic& target, float alpha, double seconds);
Tween FadeTo(CanvasGroup& target, float alpha, double seconds);
Tween ColorTo(Graphic& target, Color color, double seconds);
Tween FillTo(Image& target, float share, double seconds);
// From 0 to 1, x from the left, y from the bottom.
Tween ScrollTo(ScrollView& target, Vector2 place, double seconds);
Tween ScrollXTo(ScrollView& target, float x, double seconds);
Tween ScrollYTo(ScrollView& target, float y, double seconds);

}  // namespace hearth
