/*
 * Lays a grid of cells over the object's IsoBox and blocks those on which things stand. Init
 * measures the box and makes the grid, and MarkObstacles goes through the things of the IsoWorld
 * and hands their boxes to MarkArea. RebuildGrid repeats only the marking, so bounds and grid size
 * stay those of Init. The other methods translate between places and cells, all counted from the
 * lowest corner of the bounds.
 */
#include "location/walking/NavGridSurface.h"

#include <cmath>

#include "core/logging/ConsoleLog.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/SceneObject.h"
#include "engine/world/IsoBox.h"
#include "engine/world/IsoObject.h"
#include "engine/world/IsoWorld.h"

namespace hearth {

HEARTHFOLD_COMPONENT(NavGridSurface);

namespace {

std::vector<Box3> ObstaclesOf(const SceneObject& object) {
    const std::vector<Ref<IsoBox>> boxes = object.GetAllBelow<IsoBox>();
    // Only an object without any box falls back on its own bounds. One that has nothing but
    // triggers gives an empty list and blocks nothing.
    if (boxes.empty()) return {object.Get<IsoObject>()->Bounds()};
    std::vector<Box3> obstacles;
    for (const Ref<IsoBox>& box : boxes)
        if (!box->IsTrigger()) obstacles.push_back(box->Bounds());
    return obstacles;
}

}  // namespace

const std::string& NavGridSurface::Name() const {
    return Object().Name();
}

void NavGridSurface::OnFrame() {
    if (!isInitialised_) return Init();
    Component::OnFrame();
}

void NavGridSurface::Init() {
    const Ref<IsoBox> box = Object().Get<IsoBox>();
    bounds_ = box ? box->Bounds() : Box3();
    // Rounded up, so that the whole box is covered: a width of 12.3 with cells of 1 makes 13
    // columns, and the last one reaches beyond the box.
    grid_ = Grid(static_cast<int>(std::ceil(bounds_.size.x / cellIsoSize_)),
                 static_cast<int>(std::ceil(bounds_.size.y / cellIsoSize_)));
    regions_.reset();
    LogMessage(Format("Grid of {0} named '{1}' will be {2}x{3} cells, computing...", "NavGridSurface", Name(),
                      grid_.Width(), grid_.Height()));
    const Ref<IsoWorld> world = Object().GetAbove<IsoWorld>();
    // isInitialised_ stays false here, so OnFrame tries again until the object is below an
    // IsoWorld.
    if (!world) return;
    MarkObstacles(*world);
    LogMessage(Format("Grid of {0} named '{1}' is (re-)initialized: {2}x{3} cells", "NavGridSurface", Name(),
                      grid_.Width(), grid_.Height()));
    isInitialised_ = true;
}

void NavGridSurface::RebuildGrid(const IsoWorld* world) {
    if (!isInitialised_) return Init();
    // Marking only ever blocks cells, so all must be walkable again first, or furniture that has
    // gone would still block.
    grid_.ResetCells();
    grid_.SetAllWalkable();
    MarkObstacles(world ? *world : *Object().GetAbove<IsoWorld>());
}

bool NavGridSurface::AreJoined(const Cell& a, const Cell& b) {
    // Filled at the first question and then kept. Only Init and MarkObstacles drop the regions, so
    // a cell changed through GetGrid does not renew them.
    if (!regions_) regions_.emplace(grid_, allowedMovement_).FillAll();
    return regions_->Of(a) == regions_->Of(b);
}

void NavGridSurface::MarkObstacles(const IsoWorld& world) {
    regions_.reset();
    for (const Ref<IsoObject>& thing : world.Object().GetAllBelow<IsoObject>()) {
        const SceneObject& object = thing->Object();
        // The layer's bit decides: with the default mask, bits 8 and 9 are 0 and such things are
        // passed over. Objects that are surfaces themselves never block.
        if ((includeLayers_ >> object.Layer() & 1) == 0 || object.Get<NavGridSurface>()) continue;
        for (const Box3& obstacle : ObstaclesOf(object)) {
            const std::optional<Box3> area = obstacle.Shared(bounds_);
            if (area && area->size.z != 0) MarkArea(*area);
        }
    }
    // Last, because what is enclosed shows only when all obstacles are marked.
    if (removeEnclaves_) grid_.RemoveEnclaves(allowedMovement_, &LogFactory::GetLogger("NavGridSurface"));
}

// A thing that only reaches over a cell's edge does not block it: nine tenths of the cell count.
void NavGridSurface::MarkArea(const Box3& area) {
    const Vector2 from = area.min.Flat() - IsoOrigin().Flat(), to = area.Max().Flat() - IsoOrigin().Flat();
    // One cell more on each side does no harm: places outside the grid give null, and the test of
    // the core decides about the rest.
    for (int x = ToCell(from.x) - 1; x <= ToCell(to.x) + 1; ++x)
        for (int y = ToCell(from.y) - 1; y <= ToCell(to.y) + 1; ++y) {
            Cell* cell = grid_.GetCellOrNull(x, y);
            if (!cell) continue;
            const Box3 core = Box3::Around(ToIsoPosCenter(*cell), Vector3(cellIsoSize_, cellIsoSize_) * 0.9f);
            // Both boxes lie flat at the same height, so only the ground plan counts. With cells
            // of 1 the core of column 3 spans 3.05 to 3.95: a thing that ends at 3.04 leaves it
            // free, one that ends at 3.1 blocks it.
            if (core.Shared({Vector3(area.min.Flat(), core.min.z), Vector3(area.size.Flat())})) cell->walkable = false;
        }
}

int NavGridSurface::ToCell(float distance) const {
    // Floor and not a plain cast, which would turn -0.5 into cell 0 and let a place outside pass
    // as inside.
    return static_cast<int>(std::floor(distance / cellIsoSize_));
}

Vector3 NavGridSurface::ToIsoPos(const Cell& cell) const {
    return IsoOrigin() + Vector3(cell.x, cell.y) * cellIsoSize_;
}

Vector3 NavGridSurface::ToIsoPosCenter(const Cell& cell) const {
    return ToIsoPos(cell) + Vector3(cellIsoSize_ / 2, cellIsoSize_ / 2);
}

float NavGridSurface::SqrDistanceToCell(const Cell& cell, float x, float y) const {
    return (ToIsoPos(cell).Flat() - Vector2(x, y)).SquaredLength();
}

bool NavGridSurface::IsInBounds(Vector2 place) const {
    const Vector2 local = place - IsoOrigin().Flat();
    return grid_.InBounds(ToCell(local.x), ToCell(local.y));
}

bool NavGridSurface::IsInHeightRange(float z) const {
    const float above = z - IsoOrigin().z;
    // The small tolerance keeps somebody on the floor in range when rounding puts him a hair below
    // it. The upper edge still belongs to the surface.
    return std::abs(above) < 1e-5f || (above > 0 && above <= bounds_.size.z);
}

Cell& NavGridSurface::AdjustToCell(Vector2 place, bool anyCell) {
    const Vector2 local = place - IsoOrigin().Flat();
    // An empty grid must not reach the clamp, whose upper limit would be -1; it ends in the error
    // below.
    if (grid_.Width() > 0 && grid_.Height() > 0) {
        const int x = std::clamp(ToCell(local.x), 0, grid_.Width() - 1);
        const int y = std::clamp(ToCell(local.y), 0, grid_.Height() - 1);
        if (anyCell || grid_.IsWalkable(x, y)) return grid_.Get(x, y);
        // The search widens from the clamped cell, and the first ring with a walkable cell ends
        // it. Corner distances are compared only within that ring.
        for (int ring = 1; ring <= 99; ++ring)
            if (Cell* nearest = NearestWalkable(x, y, ring, place)) return *nearest;
    }
    throw ArgumentError(Format("No cell found for location x={0} z={1}", local.x, local.y));
}

// Once round the ring, from the middle of its left side upwards. Of cells at the same distance the first one counts.
Cell* NavGridSurface::NearestWalkable(int x, int y, int ring, Vector2 place) {
    Cell* nearest = nullptr;
    float distance = 0;
    GridStep at{x - ring, y};
    // The counts add up to 8 * ring, the whole ring. Round (5, 5) with ring 1 it visits (4,5),
    // (4,6), (5,6), (6,6), (6,5), (6,4), (5,4) and (4,4).
    for (const auto& [step, count] :
         {std::pair(GridStep{0, 1}, ring), std::pair(GridStep{1, 0}, 2 * ring), std::pair(GridStep{0, -1}, 2 * ring),
          std::pair(GridStep{-1, 0}, 2 * ring), std::pair(GridStep{0, 1}, ring)})
        for (int i = 0; i < count; ++i, at = at + step) {
            Cell* cell = grid_.GetWalkableCellOrNull(at.x, at.y);
            if (!cell) continue;
            const float candidate = SqrDistanceToCell(*cell, place.x, place.y);
            if (!nearest || candidate < distance) nearest = cell, distance = candidate;
        }
    return nearest;
}

}  // namespace hearth
