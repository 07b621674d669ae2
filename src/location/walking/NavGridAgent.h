#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/world/IsoObject.h"
#include "location/walking/NavGridSurface.h"
#include "location/walking/NavigationMethod.h"

namespace hearth {

// Walks its IsoObject along a path: from corner to corner, at most one of them a frame, so that the way is the same at
// any frame rate.
class NavGridAgent final : public Component {
    BOOST_DESCRIBE_CLASS(NavGridAgent, (Component), (), (), (speed_, radius_, height_, pathBudget_))

public:
    float Speed() const { return speed_; }  // units a second
    void SetSpeed(float speed) { speed_ = speed; }

    Vector3 CurrentPosition() const { return isoObject_->Corner(); }
    // Whether a surface lies under it.
    bool IsOnNavGrid() const { return isOnNavGrid_; }
    // Towards the next corner; zero when it stands.
    Vector3 Velocity() const { return desiredVelocity_; }

    // Where it is going, or where it stands. The path is found in the next frame; without one it stays.
    Vector3 Destination() const { return isDestinationSet_ ? destination_ : CurrentPosition(); }
    void SetDestination(Vector3 point);
    bool IsDestinationSet() const { return isDestinationSet_; }

    bool HasPath() const { return isDestinationSet_ && path_.HasCorners(); }
    NavGridPath Path() const { return HasPath() ? path_ : NavGridPath(); }
    // Forgets path and destination. Whoever is on a link then stands at its end, and not between two surfaces.
    void ResetPath();
    // It stands still, but keeps its path.
    void Stop();

    // It stands there at once, and goes on from there if it was on its way.
    void Warp(Vector3 point);
    void Move(Vector3 delta) { Warp(CurrentPosition() + delta); }

    NavGridPath CalculatePath(Vector3 point) const;
    bool PathExistsTo(Vector3 point) const;

protected:
    void OnBuilt() override;
    void OnFrame() override;

private:
    NavigationMethodPtr MethodTo(Vector3 point) const;
    void RecalculatePath();
    void FollowPath();
    void AdvanceAlongPath(double seconds);
    bool IsPathFinished() const { return cornerIndex_ >= path_.Corners().size(); }
    Vector3 CurrentCorner() const { return IsPathFinished() ? CurrentPosition() : path_.Corners()[cornerIndex_]; }

    float speed_ = 0;
    float radius_ = 0.5f, height_ = 2;  // the room that it fills; its ways are those of its corner
    float pathBudget_ = 100;            // the longest way that it takes

    Ref<IsoObject> isoObject_;
    Vector3 destination_;
    bool isDestinationSet_ = false;
    bool isOnNavGrid_ = false;
    NavGridPath path_;
    std::size_t cornerIndex_ = 0;
    Vector3 segmentStart_;
    float progress_ = 0;  // how much of the way from there to the current corner is done; 1 at the corner
    Vector3 desiredVelocity_;
};

}  // namespace hearth
