/*
 * Keeps a row of elements of which one settles in the middle of the content. Measure gives each
 * element a middle on a line that starts at 0, and place_ is the point of that line which Show
 * puts into the middle. Dragging moves place_ directly, letting go or ScrollTo picks target_, and
 * OnLateFrame eases place_ towards it. Whatever reads row_ relies on an earlier Measure, which
 * OnLateFrame repeats in each frame while arrangesItself_ is set.
 */
#include "engine/ui/SnapScrollView.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointers.h"

namespace hearth {

namespace {

constexpr float ComesToRestIn = 0.08f;  // seconds, roughly
constexpr float LooksAhead = 0.5f;      // of a flick: where it would be so many seconds later

}  // namespace

std::vector<Ref<RectTransform>> SnapScrollView::Elements() const {
    std::vector<Ref<RectTransform>> elements;
    if (!content_) return elements;
    // The same choice as in Measure, so that an index into this list and one into row_ mean the
    // same element.
    for (const auto& child : content_->Object().Children())
        if (child->IsSelfActive() && child->GetTransform().AsRect())
            elements.emplace_back(child->GetTransform().AsRect());
    return elements;
}

Ref<SceneObject> SnapScrollView::SelectedObject() const {
    const std::vector<Ref<RectTransform>> elements = Elements();
    if (selected_ < 0 || selected_ >= static_cast<int>(elements.size())) return nullptr;
    return &elements[static_cast<std::size_t>(selected_)]->Object();
}

void SnapScrollView::Measure() {
    row_.clear();
    length_ = 0;
    if (!content_) return;
    for (const auto& child : content_->Object().Children()) {
        RectTransform* rect = child->IsSelfActive() ? child->GetTransform().AsRect() : nullptr;
        if (!rect) continue;
        const float width = rect->Width() * rect->LocalScale().x;
        // Widths of 100 with a spacing of 20 give middles 50, 170, 290 and a length of 360. The
        // gap after the last element counts too: an endless row needs it before the first one
        // comes again.
        row_.push_back({rect, length_ + width / 2});
        length_ += width + spacing_;
    }
    target_ = std::clamp(target_, 0, std::max(static_cast<int>(row_.size()) - 1, 0));
}

// From where the row stands; in an endless one round the shorter side.
float SnapScrollView::WayTo(int index) const {
    if (row_.empty()) return 0;
    // In that row the way from 50 to the last element is 240, but in an endless one std::remainder
    // makes it -120. So place_ may run past length_ without being wrapped.
    const float way = row_[static_cast<std::size_t>(index)].middle - place_;
    return isEndless_ && row_.size() > 1 && length_ > 0 ? std::remainder(way, length_) : way;
}

int SnapScrollView::Nearest(float place) const {
    int nearest = 0;
    for (int i = 1; i < static_cast<int>(row_.size()); ++i)
        if (std::abs(WayTo(i) + place_ - place) < std::abs(WayTo(nearest) + place_ - place)) nearest = i;
    return nearest;
}

void SnapScrollView::Show() {
    const float middle = content_ ? content_->LocalBox().Center().x : 0;
    for (int i = 0; i < static_cast<int>(row_.size()); ++i) {
        const Ref<RectTransform>& element = row_[static_cast<std::size_t>(i)].element;
        if (!element) continue;
        Vector3 local = element->LocalPosition();
        const float off = element->LocalBox().Center().x * element->LocalScale().x;
        local.x = middle + WayTo(i) - off;
        element->SetLocalPosition(local);
    }
}

void SnapScrollView::Select(int index) {
    if (index == selected_) return;
    // Set before the listeners run, so that SelectedIndex already gives them the new index.
    selected_ = index;
    Guard([&] { onSelect_(index); }, [&] { return Path(); });
    Guard([&] { Selected.RaiseStrict(index); }, [&] { return Path(); });
}

void SnapScrollView::ScrollTo(int index, bool atOnce) {
    Measure();
    target_ = std::clamp(index, 0, std::max(static_cast<int>(row_.size()) - 1, 0));
    speed_ = 0;
    if (!atOnce) return;
    place_ += WayTo(target_);
    Show();
    Select(target_);
}

void SnapScrollView::Arrange(bool atOnce) {
    Measure();
    if (atOnce && !IsDragged()) place_ += WayTo(target_);
    Show();
}

void SnapScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!IsActiveAndEnabled() || !content_) return;
    Measure();
    // As in a ScrollView.
    dragStart_ = place_ + content_->ToLocal(IsDragged() ? event.place : event.pressPlace).x;
    finger_ = event.finger;
    speed_ = 0;
    lastPlace_ = place_;
}

void SnapScrollView::OnDrag(const PointerEvent& event) {
    if (event.finger != finger_ || !content_ || row_.empty()) return;
    float place = dragStart_ - content_->ToLocal(event.place).x;
    if (!isEndless_) {  // beyond the ends it gives way by half
        // With the first middle at 50, a finger that asks for -50 gets 0.
        const float first = row_.front().middle, last = row_.back().middle;
        place = place < first ? (place + first) / 2 : place > last ? (place + last) / 2 : place;
    }
    place_ = place;
    Show();
    Select(Nearest(place_));
}

void SnapScrollView::OnEndDrag(const PointerEvent& event) {
    if (event.finger != finger_) return;
    finger_ = PointerEvent::NoFinger;
    MeasureSpeed();
    if (row_.empty()) return;
    // A flick takes it one element further than the finger went, not more.
    const float half = length_ / static_cast<float>(row_.size()) / 2;
    // With a length of 360 and three elements half is 60, so even a fast flick shifts the place by
    // no more than 60 before the nearest element is chosen.
    target_ = Nearest(place_ + std::clamp(speed_ * LooksAhead, -half, half));
    speed_ = 0;
}

void SnapScrollView::MeasureSpeed() {
    const float way = place_ - std::exchange(lastPlace_, place_);
    speed_ = Pointers::DragSpeed(speed_, way, static_cast<float>(Clock::Get().UnscaledStep()));
}

void SnapScrollView::OnFirstActive() {
    Arrange(true);
}

void SnapScrollView::OnDisabled() {
    finger_ = heldBy_ = PointerEvent::NoFinger;
}

void SnapScrollView::OnLateFrame() {
    if (arrangesItself_) Measure();
    if (row_.empty()) return;
    // A finger that merely rests on the row holds the easing back until it is lifted.
    if (!Pointers::Get().HasPressedInterface(heldBy_)) heldBy_ = PointerEvent::NoFinger;
    if (!IsDragged() && heldBy_ == PointerEvent::NoFinger) {
        const float way = WayTo(target_);
        const auto step = static_cast<float>(Clock::Get().UnscaledStep());
        // The exponential keeps the pace independent of the frame rate: after 0.08 seconds about
        // 63 percent of the way is done. Less than half a unit is finished at once, as the curve
        // alone would not quite arrive.
        place_ += std::abs(way) < 0.5f ? way : way * (1 - std::exp(-step / ComesToRestIn));
        Select(Nearest(place_));
    }
    if (IsDragged()) MeasureSpeed();
    if (arrangesItself_ || !IsDragged()) Show();
}

}  // namespace hearth
