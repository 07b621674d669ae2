// Where a shortest way may turn, for each movement: along a straight line only where an obstacle beside it ends, on a
// diagonal also where a straight way that begins there leads to such a place.
#include "engine/base/Text.h"
#include "location/paths/JumpPointFinder.h"

namespace hearth {

// Works for straight steps only: {0, 1} gives {1, 0} and {-1, 0}, and a step with any x is taken
// for a level one.
std::array<GridStep, 2> JumpPointFinder::SidesOf(GridStep step) {
    if (step.x == 0) return {{{1, 0}, {-1, 0}}};
    return {{{0, 1}, {0, -1}}};
}

template <class Test>
Cell* JumpPointFinder::JumpUntil(Cell& from, GridStep step, float costSoFar, Test mayTurn) const {
    // These match the costs of the search, so that what a run adds up can be compared with
    // maxCost_.
    const float stepCost = step.IsDiagonal() ? 1 + Heuristics::OctileFactor : 1;
    // The run begins one cell beyond `from`, so `from` is never the answer. There is no test for
    // the rim of the grid here: what ends a run is a cell that is not walkable.
    for (Cell* cell = &Beside(from, step); cell->walkable; cell = &Beside(*cell, step)) {
        costSoFar += stepCost;
        // Asked before the goal, so a goal that lies too far is not found. A cost of exactly
        // maxCost_ still passes: with 3 allowed and 2 spent, one more straight cell is looked at
        // and the second ends the run.
        if (maxCost_ < costSoFar) return nullptr;
        if (cell == goalCell_ || mayTurn(*cell, costSoFar)) return cell;
        // The first step out of `from` is not asked about here, so the caller must have made sure
        // of it; this tests each further diagonal step before it is taken.
        if (step.IsDiagonal() && !grid_->IsValidMove(*cell, step.x, step.y, allowedMovement_)) return nullptr;
    }
    return nullptr;
}

// For a step {1, 0} that reaches (5, 5), the side {0, 1} asks for (5, 6) to be open and (4, 6) to
// be blocked. Only from here can one turn without cutting the corner.
bool JumpPointFinder::HasPassedObstacle(Cell& cell, GridStep step) const {
    return std::ranges::any_of(SidesOf(step), [&](GridStep side) {
        return Beside(cell, side).walkable && !Beside(cell, side - step).walkable;
    });
}

// The goal ends this run too, since JumpUntil asks for it first. Null means that a blocked cell or
// the cost came before both.
Cell* JumpPointFinder::JumpToObstacleEnd(Cell& from, GridStep step, float costSoFar) const {
    return JumpUntil(from, step, costSoFar, [&](Cell& cell, float) { return HasPassedObstacle(cell, step); });
}

namespace {

class JumpPointFinderNeverDiagonal final : public JumpPointFinder {
public:
    explicit JumpPointFinderNeverDiagonal(Heuristic heuristic) : JumpPointFinder(heuristic, DiagonalMovement::Never) {}

private:
    void FindNeighbours(Cell& cell, GridStep) override {
        // The direction is not needed: each side is tried but the one that leads straight back.
        // Cells are compared by address, so a parent further away leaves out nothing.
        for (const GridStep step : {GridStep{1, 0}, {-1, 0}, {0, 1}, {0, -1}})
            if (&Beside(cell, step) != cell.parent) Visit(cell, step);
    }
    // Ways up and down take the part of the diagonals.
    Cell* Jump(Cell& from, GridStep step, float costSoFar) override {
        if (step.x != 0) return JumpToObstacleEnd(from, step, costSoFar);
        // The answer is the cell on the upright line, not what the level run found. Going from (2,
        // 0) towards a goal at (6, 3), it stops at (2, 3), and the next jump runs level to the
        // goal. The cost is handed on, so that both parts together stay within the limit.
        return JumpUntil(from, step, costSoFar, [&](Cell& cell, float cost) {
            return HasPassedObstacle(cell, step) || JumpToObstacleEnd(cell, {1, 0}, cost) ||
                   JumpToObstacleEnd(cell, {-1, 0}, cost);
        });
    }
};

class JumpPointFinderDiagonalIfNoObstacles final : public JumpPointFinder {
public:
    explicit JumpPointFinderDiagonalIfNoObstacles(Heuristic heuristic)
        : JumpPointFinder(heuristic, DiagonalMovement::OnlyWhenNoObstacles) {}

private:
    void FindNeighbours(Cell& cell, GridStep step) override {
        if (step.IsDiagonal()) {
            // Both are visited before they are combined, so a blocked one does not keep the other
            // from being offered. The diagonal itself needs both.
            const bool isOpenAlongX = Visit(cell, {step.x, 0}), isOpenAlongY = Visit(cell, {0, step.y});
            if (isOpenAlongX && isOpenAlongY) Visit(cell, step);
            return;
        }
        // After a straight step, a side is worth a visit only where the cell behind it is blocked;
        // otherwise a way from further back is as short. For {1, 0} with {-1, 1} blocked, {0, 1}
        // is offered, and {1, 1} too if {1, 0} is open.
        const bool isOpenAhead = Visit(cell, step);
        for (const GridStep side : SidesOf(step))
            if (!Beside(cell, side - step).walkable && Visit(cell, side) && isOpenAhead) Visit(cell, side + step);
    }
    Cell* Jump(Cell& from, GridStep step, float costSoFar) override {
        if (!step.IsDiagonal()) return JumpToObstacleEnd(from, step, costSoFar);
        // Stops where a straight run along either part of the diagonal finds something. That run
        // is made again from the answered cell, once it is searched.
        return JumpUntil(from, step, costSoFar, [&](Cell& cell, float cost) {
            return JumpToObstacleEnd(cell, {step.x, 0}, cost) || JumpToObstacleEnd(cell, {0, step.y}, cost);
        });
    }
};

// These may cut a corner, so they turn beside the end of an obstacle and not behind it.
class JumpPointFinderDiagonalBase : public JumpPointFinder {
protected:
    using JumpPointFinder::JumpPointFinder;

private:
    void FindNeighbours(Cell& cell, GridStep step) final {
        // With Always, a diagonal may pass between two blocked cells that touch at a corner;
        // otherwise one of the two must be open.
        const bool slipsThrough = AllowedMovement() == DiagonalMovement::Always;
        if (step.IsDiagonal()) {
            const bool isOpenAlongX = Visit(cell, {step.x, 0}) || slipsThrough;
            const bool isOpenAlongY = Visit(cell, {0, step.y}) || slipsThrough;
            if (isOpenAlongX || isOpenAlongY) Visit(cell, step);
            // For {1, 1} with the left cell blocked, {-1, 1} can be reached best through here. The
            // blocked cell is already one obstacle beside that move, so {0, 1} has to be open
            // unless one slips through.
            if (isOpenAlongY && !Beside(cell, {-step.x, 0}).walkable) Visit(cell, {-step.x, step.y});
            if (isOpenAlongX && !Beside(cell, {0, -step.y}).walkable) Visit(cell, {step.x, -step.y});
        } else if (Visit(cell, step) || slipsThrough) {
            // A blocked side and a blocked cell ahead would be two obstacles beside the same
            // diagonal, so this is reached with a blocked way ahead only when one slips through.
            for (const GridStep side : SidesOf(step))
                if (!Beside(cell, side).walkable) Visit(cell, side + step);
        }
    }
    Cell* Jump(Cell& from, GridStep step, float costSoFar) final {
        // True where a blocked cell ends and the one behind it is open. Whether the turn is
        // allowed is not asked here; FindNeighbours decides that.
        const auto opens = [&](Cell& cell, GridStep obstacle, GridStep behind) {
            return !Beside(cell, obstacle).walkable && Beside(cell, behind).walkable;
        };
        if (step.IsDiagonal())
            return JumpUntil(from, step, costSoFar, [&](Cell& cell, float cost) {
                // The near cells are asked first, since the two runs may cross much of the grid.
                // The nested Jump gets straight steps, so it goes no deeper than once.
                return opens(cell, {-step.x, 0}, {-step.x, step.y}) || opens(cell, {0, -step.y}, {step.x, -step.y}) ||
                       Jump(cell, {step.x, 0}, cost) || Jump(cell, {0, step.y}, cost);
            });
        const auto [one, other] = SidesOf(step);
        // For {1, 0} this wants {0, 1} blocked and {1, 1} open, which is one cell earlier than
        // HasPassedObstacle would stop.
        return JumpUntil(from, step, costSoFar, [&](Cell& cell, float) {
            return opens(cell, one, one + step) || opens(cell, other, other + step);
        });
    }
};

// Differs from its sibling below only in the movement it hands on, which FindNeighbours and
// JumpUntil read.
class JumpPointFinderAlwaysDiagonal final : public JumpPointFinderDiagonalBase {
public:
    explicit JumpPointFinderAlwaysDiagonal(Heuristic heuristic)
        : JumpPointFinderDiagonalBase(heuristic, DiagonalMovement::Always) {}
};

class JumpPointFinderDiagonalIfAtMostOneObstacle final : public JumpPointFinderDiagonalBase {
public:
    explicit JumpPointFinderDiagonalIfAtMostOneObstacle(Heuristic heuristic)
        : JumpPointFinderDiagonalBase(heuristic, DiagonalMovement::IfAtMostOneObstacle) {}
};

}  // namespace

std::unique_ptr<JumpPointFinder> JumpPointFinder::Create(Heuristic heuristic, DiagonalMovement movement) {
    switch (movement) {
        case DiagonalMovement::Always:
            return std::make_unique<JumpPointFinderAlwaysDiagonal>(heuristic);
        case DiagonalMovement::Never:
            return std::make_unique<JumpPointFinderNeverDiagonal>(heuristic);
        case DiagonalMovement::IfAtMostOneObstacle:
            return std::make_unique<JumpPointFinderDiagonalIfAtMostOneObstacle>(heuristic);
        case DiagonalMovement::OnlyWhenNoObstacles:
            return std::make_unique<JumpPointFinderDiagonalIfNoObstacles>(heuristic);
    }
    // Reached only by a number that was cast to the enum without being one of its values.
    throw ArgumentError(Format("allowedMovement: {0}", static_cast<int>(movement)));
}

}  // namespace hearth
