#pragma once

#include "engine/base/Error.h"
#include "location/paths/PathFinder.h"

namespace hearth {

// How a plain A* would be set up. The jump-point search does all that it could, so it has never been written: both
// searches throw.
class AStarFinder final : public IPathFinder {
public:
    explicit AStarFinder(DiagonalMovement movement, double weight = 1, Heuristic heuristic = nullptr)
        : heuristic_(HeuristicFor(movement, heuristic)), allowedMovement_(movement), weight_(weight) {}

    CellPath& FindPath(Grid&, Cell&, Cell&, float, CellPath&) override { throw Error("not implemented"); }
    bool CanReach(Grid&, Cell&, Cell&, float) override { throw Error("not implemented"); }
    DiagonalMovement AllowedMovement() const override { return allowedMovement_; }

    std::string ToString() const {
        return Format("AStarFinder{{allowedMovement=DiagonalMovement.{0}, weight={1}, heuristic=Heuristic",
                      EnumName(allowedMovement_), weight_);
    }

private:
    Heuristic heuristic_;
    DiagonalMovement allowedMovement_;
    double weight_;
};

}  // namespace hearth
