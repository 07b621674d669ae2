#pragma once

#include <optional>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/world/Box3.h"
#include "location/paths/GridRegions.h"

namespace hearth {

class IsoWorld;

// Ground on which people walk: a room, the garden. A grid of cells covers its IsoBox, and what stands on it blocks
// those that it covers. Whoever moves furniture asks for the grid anew (GridSurfacesSystem::Rebuild).
//
//     <IsoObject.IsoBox name="Hall" corner="0,0,0" box="12,10,4">
//         <with.NavGridSurface/>
//     </IsoObject.IsoBox>
//
// Its own object is no obstacle, nor is what has only triggers, or no height.
class NavGridSurface final : public Component {
    BOOST_DESCRIBE_CLASS(NavGridSurface, (Component), (), (),
                         (cellIsoSize_, allowedMovement_, includeLayers_, removeEnclaves_))

public:
    // Layers that block nothing unless a surface names them: people, and the house as a whole, which only the garden
    // goes round.
    static constexpr int PeopleLayer = 8, HouseLayer = 9;

    int Id() const { return id_; }  // from 1 on; 0 before the system has numbered it
    void SetId(int id) { id_ = id; }
    const std::string& Name() const;

    Grid& GetGrid() { return grid_; }
    DiagonalMovement AllowedMovement() const { return allowedMovement_; }
    void RebuildGrid(const IsoWorld* world = nullptr);
    // Whether there is any way between two walkable cells.
    bool AreJoined(const Cell& a, const Cell& b);

    const Box3& IsoBounds() const { return bounds_; }
    Vector3 IsoOrigin() const { return bounds_.min; }

    // A cell's lowest corner, and its middle.
    Vector3 ToIsoPos(const Cell& cell) const;
    Vector3 ToIsoPosCenter(const Cell& cell) const;
    float SqrDistanceToCell(const Cell& cell, float x, float y) const;

    bool IsInBounds(Vector3 place) const { return IsInHeightRange(place.z) && IsInBounds(place.Flat()); }
    bool IsInBounds(Vector2 place) const;
    bool IsInHeightRange(float z) const;

    // The cell at a place, or the nearest one when it lies outside. Unless `anyCell` will do, it is the walkable cell
    // whose corner is nearest; throws ArgumentError when there is none within 99 cells.
    Cell& AdjustToCell(Vector2 place, bool anyCell);

    // The length of a way in steps of the grid, with a little room for its corners.
    float BudgetToCells(double budget) const { return static_cast<float>(budget / cellIsoSize_ * 1.083); }

protected:
    void OnFirstActive() override { Init(); }
    void OnFrame() override;

private:
    void Init();
    int ToCell(float distance) const;
    void MarkObstacles(const IsoWorld& world);
    void MarkArea(const Box3& area);
    Cell* NearestWalkable(int x, int y, int ring, Vector2 place);

    float cellIsoSize_ = 1;
    DiagonalMovement allowedMovement_ = DiagonalMovement::OnlyWhenNoObstacles;
    int includeLayers_ = ~(1 << PeopleLayer | 1 << HouseLayer);  // a bit for each layer whose things are obstacles
    bool removeEnclaves_ = false;

    int id_ = 0;
    bool isInitialised_ = false;
    Box3 bounds_;
    Grid grid_;
    std::optional<GridRegions> regions_;  // none until somebody asks after the grid has changed
};

}  // namespace hearth
