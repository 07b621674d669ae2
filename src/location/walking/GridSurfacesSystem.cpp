/*
 * Answers how to get from one point to another over the home's surfaces. Within one surface its
 * own method is enough; between two, the finder plans walks and links, and UnrollPlan turns them
 * into nested chains of methods. The finder in turn calls TryGetSurfaceCost and TryGetLinkCost for
 * its prices. The ids given in OnBuilt are the keys of the methods here and of the finder's nodes,
 * so they must be set before the first route is asked for.
 */
#include "location/walking/GridSurfacesSystem.h"

#include <limits>

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/scene/Scene.h"
#include "location/walking/SurfaceNavigationMethod.h"

namespace hearth {

HEARTHFOLD_COMPONENT(GridSurfacesSystem);

namespace {

bool IsValidSurface(const Ref<NavGridSurface>& surface) {
    return surface && surface->IsActiveAndEnabled();
}

bool IsWalkablePoint(NavGridSurface& surface, Vector3 point) {
    return surface.IsInBounds(point) && surface.AdjustToCell(point.Flat(), true).walkable;
}

}  // namespace

Ref<GridSurfacesSystem> GridSurfacesSystem::Instance() {
    static Ref<GridSurfacesSystem> instance;
    // A system found once is kept for later calls; while there is none, each call searches the
    // roots again.
    if (instance) return instance;
    for (const auto& root : Scene::Get().Roots())
        if ((instance = root->GetBelow<GridSurfacesSystem>())) break;
    return instance;
}

void GridSurfacesSystem::OnBuilt() {
    // Ids follow the place in the list and begin with 1: the third surface gets 3 even when the
    // second is null.
    for (std::size_t i = 0; i < surfaces_.size(); ++i)
        if (surfaces_[i]) surfaces_[i]->SetId(static_cast<int>(i + 1));
}

void GridSurfacesSystem::OnEnabled() {
    // The flag is cleared before the call, because Rebuild sets it anew from the state it finds.
    if (std::exchange(awaitsRebuild_, false)) Rebuild();
}

GridSurfacesSystem::Surfaces GridSurfacesSystem::ValidSurfaces() const {
    Surfaces valid;
    std::ranges::copy_if(surfaces_, std::back_inserter(valid), IsValidSurface);
    return valid;
}

Ref<NavGridSurface> GridSurfacesSystem::ResolveSurface(Vector3 place) const {
    const auto found = std::ranges::find_if(surfaces_, [&](const Ref<NavGridSurface>& surface) {
        // A surface that is switched off doesn't cover one that comes later in the list.
        return IsValidSurface(surface) && surface->IsInBounds(place);
    });
    return found == surfaces_.end() ? nullptr : *found;
}

Ref<NavGridSurface> GridSurfacesSystem::ResolveAvailableSurface(Vector3 place, const Surfaces& allowedSurfaces,
                                                                bool& found) const {
    const Ref<NavGridSurface> surface = ResolveSurface(place);
    // Set before the allowed surfaces are looked at, so that the caller can tell forbidden ground
    // from no ground at all.
    found = bool(surface);
    const bool isAllowed =
        allowedSurfaces.empty() || std::ranges::find(allowedSurfaces, surface) != allowedSurfaces.end();
    return isAllowed ? surface : nullptr;
}

void GridSurfacesSystem::Rebuild() {
    awaitsRebuild_ = !IsActiveAndEnabled();
    // A walk that had no way when the finder was built is left out of each copy it searches, so
    // only a new finder can open it again.
    finder_.reset();  // a door may have been blocked when the routes were made
    for (const Ref<NavGridSurface>& surface : ValidSurfaces()) surface->RebuildGrid();
    if (!awaitsRebuild_) LogMessage("Navigation grids re-baked!");
}

NavigationMethodPtr GridSurfacesSystem::GetNavigationMethod(Vector3 from, Vector3 to) {
    EnsureHighLevelFinder();
    if (surfaces_.empty()) return StraightNavigationMethod::Get();
    const Ref<NavGridSurface> start = ResolveSurface(from), goal = ResolveSurface(to);
    if (!start || !goal) return NullNavigationMethod::Get();
    if (start == goal) return GetSurfaceMethod(*start);
    // Two different surfaces were found, so the list has at least two and EnsureHighLevelFinder
    // has made a finder.
    const std::optional<HighLevelFinder::Plan> plan = finder_->TryFindPlan(from, *start, to, *goal);
    return plan ? UnrollPlan(*plan, GetSurfaceMethod(*goal)) : NullNavigationMethod::Get();
}

void GridSurfacesSystem::EnsureHighLevelFinder() {
    if (surfaces_.size() < 2) return;
    const Surfaces valid = ValidSurfaces();
    // The finder keeps a pointer to this system and asks it for costs while it is built and again
    // when it searches.
    if (!finder_ || finder_->HasSurfacesChanged(valid)) finder_.emplace(valid, surfaceLinks_, *this);
}

const NavigationMethodPtr& GridSurfacesSystem::GetSurfaceMethod(NavGridSurface& surface) {
    // One method per surface, made at first need. UnrollPlan relies on getting the same pointer
    // each time, and a map entry stays in place when others are added.
    NavigationMethodPtr& method = surfaceMethods_[surface.Id()];
    if (!method) method = std::make_shared<SurfaceNavigationMethod>(surface);
    return method;
}

// From the goal back to the start: each link leads from the surface before it to all that has been joined so far.
NavigationMethodPtr GridSurfacesSystem::UnrollPlan(const HighLevelFinder::Plan& plan, NavigationMethodPtr method) {
    const NavGridLink* pending = nullptr;
    // Hall, link 1, Kitchen, link 2, Garden starts as Garden's method, becomes Kitchen over link 2
    // to Garden, and then Hall over link 1 to all of that.
    for (auto step = plan.rbegin(); step != plan.rend(); ++step) {
        if (const auto* crossing = std::get_if<LinkEdge>(&*step)) {
            pending = &crossing->link;
            if (!IsUsable(*pending)) return NullNavigationMethod::Get();
            continue;
        }
        NavGridSurface& surface = *std::get<InteriorSurfaceEdge>(*step).surface;
        const NavigationMethodPtr& walk = GetSurfaceMethod(surface);
        // The plan's last walk is on the goal's surface, whose method was passed in to begin with.
        if (walk == method) continue;
        // A walk can be put in front only if the link just passed begins on its surface; otherwise
        // the chain would have a gap.
        if (!pending || pending->startSurface.Get() != &surface) {
            LogError(
                Format("Invalid action: when unrolling a path plan, found a surface {0} without previous link to "
                       "that surface! Partial path is {1}",
                       surface.Name(), method->ToString()));
            return NullNavigationMethod::Get();
        }
        method = std::make_shared<ChainNavigationMethod>(walk, pending->IsoStartPosWorld(), pending->IsoEndPosWorld(),
                                                         method);
        pending = nullptr;
    }
    return method;
}

bool GridSurfacesSystem::IsUsable(const NavGridLink& link) const {
    return link.pathAction != LinkPathAction::Warp || warpLinksSupported_;
}

std::optional<float> GridSurfacesSystem::TryGetSurfaceCost(NavGridSurface& surface, Vector3 from, Vector3 to) {
    constexpr float noLimit = std::numeric_limits<float>::max();
    // The method only decides whether there is a way. The price is the distance between the two
    // points, not the length of that way.
    if (!IsValidSurface(&surface) || !GetSurfaceMethod(surface)->PathExists(from, to, noLimit)) return std::nullopt;
    return Heuristics::Distance(to.Flat(), from.Flat(), Heuristics::Manhattan);
}

std::optional<float> GridSurfacesSystem::TryGetLinkCost(const NavGridLink& link) {
    const Vector3 start = link.IsoStartPosWorld(), end = link.IsoEndPosWorld();
    // Both surfaces of the link must be set here; the finder leaves out links that lack one.
    if (!IsUsable(link) || !IsWalkablePoint(*link.startSurface, start) || !IsWalkablePoint(*link.endSurface, end))
        return std::nullopt;
    // A modifier of 0 or less leaves the length as it is: a link of length 5 costs 5 with 0, and
    // 10 with 2.
    return (end - start).Length() * (link.costModifier > 0 ? link.costModifier : 1);
}

}  // namespace hearth
