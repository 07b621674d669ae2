/*
 * Checks the helpers that draw, smooth, compress, fill and measure grid paths, and the fit of a
 * straight line through points. PathOf turns coordinates into pointers to a grid's cells and
 * LineText turns a drawn line into text, so that expectations read as lists of cells. Since paths
 * hold pointers into the grid, each test keeps its grid alive as long as its paths.
 */
#include "location/paths/PathUtils.h"

#include <gtest/gtest.h>

#include "location/paths/MathHelpers.h"
#include "tests/location/paths/DrawnGrid.h"

namespace hearth {
namespace {

CellPath PathOf(Grid& grid, std::initializer_list<std::pair<int, int>> places) {
    CellPath path;
    for (const auto& [x, y] : places) path.push_back(&grid.Get(x, y));
    return path;
}

std::string LineText(Grid& grid, int x0, int y0, int x1, int y1, bool includeEnd) {
    CellPath cells;
    for (Cell& cell : PathUtils::Line(grid, x0, y0, x1, y1, includeEnd)) cells.push_back(&cell);
    return TextOf(cells);
}

TEST(PathUtils, DrawsLines) {
    Grid grid(6, 6);
    EXPECT_EQ("0,0 1,0 2,1 3,1", LineText(grid, 0, 0, 3, 1, true));
    // Without its end a line loses its last cell, so the line of a single cell further down
    // becomes empty.
    EXPECT_EQ("0,0 1,0 2,1", LineText(grid, 0, 0, 3, 1, false));
    EXPECT_EQ("2,5 2,4 1,3 1,2", LineText(grid, 2, 5, 1, 2, true));
    EXPECT_EQ("2,2", LineText(grid, 2, 2, 2, 2, true));
    EXPECT_EQ("", LineText(grid, 2, 2, 2, 2, false));
    EXPECT_THROW(LineText(grid, 4, 0, 9, 0, true), IndexError);
}

TEST(PathUtils, ShortensAndFillsPaths) {
    Grid grid = DrawnGrid({"......",  //
                           "..##..",  //
                           "..##..",  //
                           "......"});
    CellPath result;
    // Along the wall, round it and on: only the corner needs to be touched.
    const CellPath round = PathOf(grid, {{0, 0}, {1, 0}, {3, 0}, {4, 0}, {4, 2}, {4, 3}});
    // Smoothen and Compress both fill `result` afresh, which is why the same list can serve one
    // call after the other.
    EXPECT_EQ("0,0 4,0 4,3", TextOf(PathUtils::Smoothen(grid, round, result, DiagonalMovement::OnlyWhenNoObstacles)));
    EXPECT_EQ("0,0 4,0 4,3", TextOf(PathUtils::Compress(round, result)));
    // Gaps count by their true length: 1 + 2 + 1 to the right and 2 + 1 down make 7.
    EXPECT_FLOAT_EQ(7, PathUtils::Length(round));
    EXPECT_FLOAT_EQ(std::sqrt(2.0f) + 1, PathUtils::Length(PathOf(grid, {{0, 0}, {1, 1}, {1, 2}})));
    // What was in the list stays in front.
    EXPECT_EQ("0,0 4,0 4,3 4,3 5,2 5,1",
              TextOf(PathUtils::Expand(grid, PathOf(grid, {{4, 3}, {5, 2}, {5, 1}}), result)));
    // With fewer than three cells there is nothing between the ends to drop, even where the
    // straight line from 1,1 to 5,3 runs into the wall.
    for (const CellPath& path : {PathOf(grid, {}), PathOf(grid, {{1, 1}}), PathOf(grid, {{1, 1}, {5, 3}})}) {
        EXPECT_EQ(path, PathUtils::Smoothen(grid, path, result, DiagonalMovement::Always));
        EXPECT_EQ(path, PathUtils::Compress(path, result));
    }
}

TEST(PathUtils, FitsALineThroughPoints) {
    const double xs[] = {100, 1, 2, 3, 4}, ys[] = {0, 5, 7, 9, 11};
    // The range runs from index 1 up to but not including 5. It leaves out the stray point (100,
    // 0), and the other four lie exactly on y = 2x + 3. An end of 6 would pass the five elements.
    const LinearRegression line = LinearRegression::Fit(xs, ys, 1, 5);
    EXPECT_DOUBLE_EQ(1, line.rSquared);
    EXPECT_DOUBLE_EQ(3, line.intercept);
    EXPECT_DOUBLE_EQ(2, line.slope);
    EXPECT_THROW(LinearRegression::Fit(xs, ys, 1, 6), IndexError);
}

}  // namespace
}  // namespace hearth
