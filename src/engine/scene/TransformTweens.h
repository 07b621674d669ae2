#pragma once

#include "engine/frame/Tween.h"

namespace hearth {

class Transform;
class RectTransform;

// Tweens of an object's place. Positions are in the world unless the name says otherwise. In the interface they count
// from the middle of the screen: a thing also arrives where it belongs when the screen takes another shape on the way,
// as when the window is maximised.
Tween MoveTo(Transform& target, Vector3 position, double seconds);
Tween LocalMoveTo(Transform& target, Vector3 position, double seconds);
Tween LocalMoveXTo(Transform& target, float x, double seconds);
Tween LocalMoveYTo(Transform& target, float y, double seconds);
Tween MoveXTo(Transform& target, float x, double seconds);
Tween MoveYTo(Transform& target, float y, double seconds);
Tween ScaleTo(Transform& target, float scale, double seconds);
Tween ScaleTo(Transform& target, Vector3 scale, double seconds);
Tween ScaleXTo(Transform& target, float scale, double seconds);
Tween ScaleYTo(Transform& target, float scale, double seconds);
Tween RotateTo(Transform& target, float degrees, double seconds);  // local; through whole turns
Tween AnchoredMoveTo(RectTransform& target, Vector2 position, double seconds);
Tween AnchoredMoveXTo(RectTransform& target, float x, double seconds);
Tween AnchoredMoveYTo(RectTransform& target, float y, double seconds);
Tween SizeTo(RectTransform& target, Vector2 sizeDelta, double seconds);
Tween WidthTo(RectTransform& target, float widthDelta, double seconds);
Tween HeightTo(RectTransform& target, float heightDelta, double seconds);
Tween PivotTo(RectTransform& target, Vector2 pivot, double seconds);
Tween PunchScale(Transform& target, Vector3 strength, double seconds, int vibrations = 10, float elasticity = 1);
Tween PunchPosition(Transform& target, Vector3 strength, double seconds, int vibrations = 10, float elasticity = 1);
Tween ShakePosition(Transform& target, Vector3 strength, double seconds, int vibrations = 10, float randomness = 90);

}  // namespace hearth
