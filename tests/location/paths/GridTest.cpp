/*
 * Checks the grid on which ways are searched: which neighbours and moves it allows, which regions
 * it removes and how its cells hold their costs. Grids are drawn as text with the greatest y on
 * top, and results are turned back into text, so that order and position can be compared at a
 * glance. The cases for neighbours and moves share one question, namely how many of the two cells
 * beside a diagonal step are blocked.
 */
#include "location/paths/Grid.h"

#include <gtest/gtest.h>

#include "core/logging/ConsoleLog.h"
#include "tests/location/paths/DrawnGrid.h"

namespace hearth {
namespace {

using Rows = std::vector<std::string>;

std::string NeighboursOf(Grid& grid, int x, int y, DiagonalMovement movement, CellFilter filter = everyCell) {
    CellPath found;
    grid.GetNeighbours(grid.Get(x, y), movement, [&](Cell& cell) { found.push_back(&cell); }, filter);
    return TextOf(found);
}

// Obstacles lie to the left of the middle and above it, with the corner between them open.
TEST(Grid, ListsNeighboursInTheirOrder) {
    Grid grid = DrawnGrid({".#.",  //
                           "#..",  //
                           "..."});
    // Straight neighbours come first, in the order right, down, left, up, and the diagonal ones
    // follow. The cell 0,2 lies between two obstacles, so only Always lets it through; 2,2 and 0,0
    // have one obstacle beside them, 2,0 has none.
    EXPECT_EQ("2,1 1,0", NeighboursOf(grid, 1, 1, DiagonalMovement::Never));
    EXPECT_EQ("2,1 1,0 2,2 2,0 0,2 0,0", NeighboursOf(grid, 1, 1, DiagonalMovement::Always));
    EXPECT_EQ("2,1 1,0 2,2 2,0 0,0", NeighboursOf(grid, 1, 1, DiagonalMovement::IfAtMostOneObstacle));
    EXPECT_EQ("2,1 1,0 2,0", NeighboursOf(grid, 1, 1, DiagonalMovement::OnlyWhenNoObstacles));
    EXPECT_EQ("1,0", NeighboursOf(grid, 0, 0, DiagonalMovement::OnlyWhenNoObstacles));
    const auto notToTheRight = [](const Cell& cell) { return !cell.IsAt(2, 1); };
    // A cell that the filter rejects counts as an obstacle for the diagonals too. So 2,2 now has
    // two beside it and drops out, while 2,0 has one and stays.
    EXPECT_EQ("1,0 2,0 0,0", NeighboursOf(grid, 1, 1, DiagonalMovement::IfAtMostOneObstacle, notToTheRight));
    EXPECT_THROW(NeighboursOf(grid, 1, 1, DiagonalMovement(7)), ArgumentError);
}

TEST(Grid, AMoveIsASingleStep) {
    Grid grid = DrawnGrid({"..#",  //
                           "...",  //
                           "#.."});
    const auto isValid = [&](int x, int y, int dx, int dy, DiagonalMovement movement) {
        return grid.IsValidMove(grid.Get(x, y), dx, dy, movement);
    };
    // Only the signs of the step matter: 3,-2 is taken as 1,-1 and leads to 2,0. Taken at its full
    // length it would leave the grid.
    EXPECT_TRUE(isValid(1, 1, 3, -2, DiagonalMovement::OnlyWhenNoObstacles));
    EXPECT_FALSE(isValid(1, 1, 3, -2, DiagonalMovement::Never));
    EXPECT_FALSE(isValid(1, 1, 1, 1, DiagonalMovement::Always));  // onto an obstacle
    // The step to 1,0 passes the open 1,1 and the blocked 0,0, which makes one obstacle.
    EXPECT_TRUE(isValid(0, 1, 1, -1, DiagonalMovement::IfAtMostOneObstacle));
    EXPECT_FALSE(isValid(0, 1, 1, -1, DiagonalMovement::OnlyWhenNoObstacles));
    EXPECT_FALSE(isValid(0, 1, -1, 0, DiagonalMovement::Always));  // off the grid
    // Standing still and starting on a blocked cell are errors of the caller, not moves that are
    // merely forbidden.
    EXPECT_THROW(isValid(1, 1, 0, 0, DiagonalMovement::Always), ArgumentError);
    EXPECT_THROW(isValid(0, 0, 1, 0, DiagonalMovement::Always), ArgumentError);
}

// Collects messages in one text and marks their level: none for debug, "! " for warnings, "!! "
// for errors. All levels are reported as enabled, so a message that depends on such a check comes
// through as well.
struct HeardLog final : ILog {
    std::string heard;
    void Trace(std::string_view) override {}
    void Debug(std::string_view message) override { heard += message; }
    void Info(std::string_view) override {}
    void Warn(std::string_view message) override { heard += "! " + std::string(message); }
    void Error(std::string_view message) override { heard += "!! " + std::string(message); }
    void Error(std::string_view, const std::exception&) override {}
    bool IsTraceEnabled() const override { return true; }
    bool IsDebugEnabled() const override { return true; }
    bool IsInfoEnabled() const override { return true; }
    bool IsWarnEnabled() const override { return true; }
    bool IsErrorEnabled() const override { return true; }
};

// In the first case the middle row holds regions of 2 and 6 cells; the 6 stay, and 11 of 17 cells
// go, which is 64.7% and earns a warning. In the second, 3 of 21 cells go, 14.3%, and that is only
// a debug message.
TEST(Grid, KeepsTheLargestRegionThatCrossesTheMiddle) {
    struct Case {
        Rows before, after;
        std::string log;
    };
    for (const Case& c : {
             // The upper region is the largest of all, but nowhere near the middle.
             Case{{".........", "#########", "..#......", "#########", "#########"},
                  {"#########", "#########", "###......", "#########", "#########"},
                  "! Removed 64.7% of walkable cells as enclaves! Might be map design error"},
             Case{{"......#.", "......#.", "......#."},
                  {"......##", "......##", "......##"},
                  "Removed 1 enclaves, containing 14.3% of walkable cells"},
             Case{{"..", "##", "##"}, {"..", "##", "##"}, ""},  // no such region: nothing changes
             Case{{"..", "##", ".."}, {"..", "##", ".."}, ""},
             Case{{"..#", "..#", "##."}, {"..#", "..#", "###"}, ""},  // a single one: nothing is said
         }) {
        Grid grid = DrawnGrid(c.before);
        HeardLog log;
        grid.RemoveEnclaves(DiagonalMovement::OnlyWhenNoObstacles, &log);
        EXPECT_EQ(c.after, Drawn(grid));
        EXPECT_EQ(c.log, log.heard);
    }
    // Every second cell is blocked, which leaves 150 regions of one cell each. That many are
    // reported as an error, yet all but one are still removed.
    Grid comb(300, 1);
    for (int x = 1; x < 300; x += 2) comb.SetWalkable(x, 0, false);
    HeardLog log;
    comb.RemoveEnclaves(DiagonalMovement::Always, &log);
    EXPECT_EQ(1, comb.CountWalkable());
    EXPECT_TRUE(log.heard.starts_with("!! Too many unlinked regions in world!"));
}

// F needs costs that have been set, and throws before that. Zero is a valid G but a negative one
// isn't, and Reset makes both undefined again rather than zero.
TEST(Grid, CostsAreUndefinedUntilASearchComesBy) {
    Cell cell(3, 4);
    EXPECT_EQ("[3,4:+]", cell.ToString());
    EXPECT_THROW(cell.F(), Error);
    EXPECT_THROW(cell.SetG(-1), ArgumentError);
    cell.SetG(0);
    cell.SetH(2.5f);
    EXPECT_EQ(2.5f, cell.F());
    cell.Reset();
    EXPECT_FALSE(cell.HasG() || cell.HasH());
    // Coordinates end at 32767, the most that 16 bits with a sign can hold.
    EXPECT_THROW(Cell(32768, 0), ArgumentError);
    // With a height of 3 the last row is 2.
    EXPECT_THROW(Grid(2, 3).SetWalkable(0, 3, true), IndexError);
}

}  // namespace
}  // namespace hearth
