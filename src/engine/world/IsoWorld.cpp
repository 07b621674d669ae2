/*
 * Draws a slanted world from back to front and finds what lies under a pixel. Each painting first
 * rebuilds the drawn sheets if the scene's version changed, then tells the sorter of objects whose
 * box or order differs from what it last heard, and at last draws the ground sheet and the
 * objects' sheets in sorted order. The sorter's numbers are the indices of turns_, so both must
 * grow and free their places together. Taps go the other way: from pixel to scene to a place on
 * the ground, and from there along the line of sight through the boxes.
 */
#include "engine/world/IsoWorld.h"

#include <algorithm>
#include <limits>
#include <map>
#include <optional>

#include "engine/draw/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Graphic.h"
#include "engine/world/IsoBox.h"
#include "engine/world/IsoObject.h"
#include "engine/world/WorldCamera.h"

namespace hearth {

namespace {

// Whoever looks along this sees all places on the way in one point.
constexpr Vector3 Sight{1, 1, -(IsoWorld::AlongX.y + IsoWorld::AlongY.y) / IsoWorld::AlongZ.y};

// How far away the box begins on the way through `from`; none when the way leads past it.
std::optional<float> DistanceTo(const Box3& box, Vector3 from) {
    // Cuts the way down to the part inside the box's limits in x, then y, then z. Steps along z
    // are negative, so the two ends come swapped there and need min and max. For a unit box at the
    // origin, seen through the origin, x and y leave 0 to 1 and z leaves -1.25 to 0: it begins at
    // 0.
    float begin = std::numeric_limits<float>::lowest(), end = std::numeric_limits<float>::max();
    const auto cut = [&](float low, float high, float start, float step) {
        const float a = (low - start) / step, b = (high - start) / step;
        begin = std::max(begin, std::min(a, b));
        end = std::min(end, std::max(a, b));
    };
    const Vector3 max = box.Max();
    cut(box.min.x, max.x, from.x, Sight.x);
    cut(box.min.y, max.y, from.y, Sight.y);
    cut(box.min.z, max.z, from.z, Sight.z);
    return begin <= end ? std::optional(begin) : std::nullopt;
}

constexpr std::size_t Ground = 0;  // the first sheet

// Arms, leaves and lamps reach a little out of their box.
Box PictureOf(const Box& outline) {
    constexpr float Beyond = 24;
    return {outline.min - Vector2{Beyond, Beyond}, outline.size + Vector2{Beyond, Beyond} * 2};
}

}  // namespace

Vector2 IsoWorld::ToScene(Vector3 place) const {
    return GetTransform().Position().Flat() + AlongX * place.x + AlongY * place.y + AlongZ * place.z;
}

Vector3 IsoWorld::ToPlace(Vector2 scene, float height) const {
    // Taking the height off first leaves a point on the ground. A scene point 28 above the world's
    // origin gives right 0 and up 2, which is the place (1, 1).
    const Vector2 flat = scene - GetTransform().Position().Flat() - AlongZ * height;
    const float right = flat.x / AlongX.x, up = flat.y / AlongX.y;  // x - y and x + y
    return {(up + right) / 2, (up - right) / 2, height};
}

Vector3 IsoWorld::PlaceAt(Vector2 pixel, float height) const {
    const Ref<WorldCamera> camera = Camera();
    return ToPlace(camera ? camera->ToScene(pixel) : pixel, height);
}

std::vector<Ref<IsoBox>> IsoWorld::HitsAt(Vector2 pixel, int layers) const {
    const Vector3 ground = PlaceAt(pixel, 0);
    // Sorted by distance, with equal ones kept side by side. Smaller is nearer to the viewer, so
    // the limit below drops the farthest.
    std::multimap<float, Ref<IsoBox>> found;
    for (const Ref<IsoBox>& box : Object().GetAllBelow<IsoBox>())
        if (box->IsEnabled() && (layers >> box->Object().Layer() & 1))
            if (const std::optional<float> distance = DistanceTo(box->Bounds(), ground)) found.emplace(*distance, box);
    std::vector<Ref<IsoBox>> hits;
    for (const auto& [distance, box] : found)
        if (hits.size() < MostHits) hits.push_back(box);
    return hits;
}

std::vector<SpriteWish> IsoWorld::PicturesOf(const SceneObject& thing, bool isHiddenToo) const {
    const Ref<WorldCamera> camera = Camera();
    return Sprites::Get().AskedFor([&] {
        // The mesh is thrown away: it is built only so that the graphics ask for their sprites,
        // which AskedFor gathers.
        Mesh unused;
        for (const Ref<Graphic>& graphic : thing.GetAllBelow<Graphic>(isHiddenToo))
            graphic->BuildMesh(unused, camera ? camera->PictureFineness() : 1);
    });
}

Ref<WorldCamera> IsoWorld::Camera() const {
    return Object().GetAbove<WorldCamera>();
}

Box IsoWorld::OutlineOf(const Box3& box) const {
    // The left edge comes from the box's end along y, the lower one from its nearest corner. A
    // size of (2,1,1) begins 28 to the left of that corner and is 84 wide and 77 high.
    const Vector3 size = box.size;
    const Vector2 nearest = ToScene(box.min);
    return {nearest + Vector2{AlongY.x * size.y, 0},
            AlongX * size.x + Vector2{-AlongY.x, AlongY.y} * size.y + AlongZ * size.z};
}

void IsoWorld::OnEnabled() {
    Screen::Get().PaintingWorld.Add(this, &IsoWorld::Draw);
}

void IsoWorld::OnDisabled() {
    Screen::Get().PaintingWorld.Remove(this, &IsoWorld::Draw);
}

void IsoWorld::Draw(Painter& painter) {
    // Must come first: turns_ holds plain pointers, and those of objects that are gone are dropped
    // here before the loop reads them.
    Refresh();
    for (std::size_t i = 0; i < turns_.size(); ++i) {
        Turn& turn = turns_[i];
        // Whoever is not sorted keeps the box last told to the sorter, and with it its turn,
        // however it is moved meanwhile.
        if (!turn.object || !turn.object->IsSorted()) continue;
        const Box3 box = turn.object->Bounds();
        if (box == turn.box && turn.object->Order() == turn.order) continue;
        turn.box = box;
        turn.order = turn.object->Order();
        sorter_.Change(static_cast<int>(i), box, PictureOf(OutlineOf(box)), turn.order);
    }

    const Ref<WorldCamera> camera = Camera();
    const Matrix toPixels = camera ? camera->SceneToPixels() : Matrix();
    const DrawnTree::Scale scale{toPixels.a, camera ? camera->PictureFineness() : 1};
    tree_.Place(toPixels);
    tree_.Draw(painter, Ground, scale);
    for (const int thing : sorter_.Sorted()) tree_.Draw(painter, turns_[static_cast<std::size_t>(thing)].sheet, scale);
}

// After something in the scene has come, gone or been switched.
void IsoWorld::Refresh() {
    if (version_ == Scene::Get().Version()) return;
    version_ = Scene::Get().Version();
    // Ground doubles as the mark for not found. Whoever still has it after the search is gone,
    // switched off or has nothing to draw, and loses its turn below.
    for (Turn& turn : turns_) turn.sheet = Ground;
    tree_.Clear();
    tree_.BeginSheet();
    std::vector<std::pair<IsoObject*, std::size_t>> found;
    tree_.Add(Object(), [&](Component& component, DrawnTree::Branch& branch) {
        const auto object = dynamic_cast<IsoObject*>(&component);
        if (!object) return false;
        if (!object->IsEnabled()) return true;
        branch.sheet = tree_.BeginSheet();
        found.emplace_back(object, branch.sheet);
        return true;
    });
    // Points and surfaces have nothing to draw. They lie across walls and would only lead to rings among the others.
    for (const auto& [object, sheet] : found)
        if (!tree_.IsEmpty(sheet)) GiveTurn(*object, sheet);
    for (std::size_t i = 0; i < turns_.size(); ++i) {
        if (!turns_[i].object || turns_[i].sheet != Ground) continue;
        turns_[i].object = nullptr;
        sorter_.Remove(static_cast<int>(i));
    }
}

// The one that it had, if it is no newcomer. Of those who are gone only the address is left.
void IsoWorld::GiveTurn(IsoObject& object, std::size_t sheet) {
    // The number alone proves nothing, as it may have gone to another object since. Addresses are
    // compared but not followed, because the old one may no longer exist.
    const auto isKnown = [&] {
        const auto turn = static_cast<std::size_t>(object.turn_);
        return object.turn_ >= 0 && turn < turns_.size() && turns_[turn].object == &object;
    };
    if (!isKnown()) {
        const Box3 box = object.Bounds();
        object.turn_ = sorter_.Add(box, PictureOf(OutlineOf(box)), object.Order());
        turns_.resize(std::max(turns_.size(), static_cast<std::size_t>(object.turn_) + 1));
        turns_[static_cast<std::size_t>(object.turn_)] = {&object, sheet, box, object.Order()};
    }
    turns_[static_cast<std::size_t>(object.turn_)].sheet = sheet;
}

}  // namespace hearth
