/*
 * Shows short texts on pooled labels and gives each label back when its time is over. Show() drops
 * repeats, shows a text at once if nothing waits and the last one has had its time, and else
 * queues it for Tick(). Both go through ShowNow(), which sets when the next may come; ShowRaised()
 * and ShowFixed() leave queue and timing alone.
 */
#include "notices/PopupMessage.h"

#include <algorithm>

#include "core/Wait.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Transform.h"
#include "engine/scene/TransformTweens.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicTweens.h"
#include "notices/PopupMessageBehaviour.h"
#include "notices/Toast.h"

namespace hearth {

namespace {

// Three lines hold the next text back for 2.25 seconds, far less than a label's rise takes, so
// several may be on their way together.
constexpr double SecondsPerLine = 0.75;  // until the next one may come
constexpr double SecondsToRise = 6, SecondsToRead = 3;
// From the middle of the layer.
constexpr float Start = 170, End = 420, RaisedStart = 400, RaisedEnd = 500, FixedHeight = -768;

void Release(Toast& toast) {
    toast.Object().Get<PooledObject>()->Return();
}

}  // namespace

void PopupMessage::Init(Ref<PopupMessageBehaviour> layer) {
    if (!layer) LogWarning("PopupMessageBehaviour provided to PopupMessage is null!");
    layer_ = layer;
    queue_.clear();
}

void PopupMessage::Show(const std::string& text, Color color, ToastPriority priority) {
    // Only the text is compared. A repeat with another color or a higher priority is dropped too,
    // and doesn't move the waiting one forward.
    const bool isRead = last_ == text && Clock::Get().RealTime() < lastShownAt_ + SecondsToRead;
    if (isRead || std::ranges::find(queue_, text, &ToastRequest::text) != queue_.end()) return;
    if (queue_.empty() && Clock::Get().RealTime() > nextShowTime_) {
        ShowNow(text, color);
        return;
    }
    // Before the first of lower priority, so behind its equals: with High, Low, Low waiting, a new
    // High becomes second and a new Low last.
    const auto place = std::find_if(queue_.begin(), queue_.end(),
                                    [&](const ToastRequest& waiting) { return waiting.priority < priority; });
    queue_.insert(place, {text, color, priority});
}

void PopupMessage::Tick(float) {
    if (queue_.empty() || Clock::Get().RealTime() <= nextShowTime_) return;
    // A copy, since erase() destroys the element.
    const ToastRequest next = queue_.front();
    queue_.erase(queue_.begin());
    ShowNow(next.text, next.color);
}

void PopupMessage::ShowNow(const std::string& text, Color color) {
    if (const Ref<Toast> toast = ShowRising(text, color, Start, End))
        nextShowTime_ = Clock::Get().RealTime() + SecondsPerLine * toast->LineCount();
    last_ = text;
    lastShownAt_ = Clock::Get().RealTime();
}

void PopupMessage::ShowRaised(const std::string& text, Color color) {
    ShowRising(text, color, RaisedStart, RaisedEnd);
}

void PopupMessage::ShowFixed(const std::string& text, Color color, double seconds) {
    if (const Ref<Toast> toast = Take(text, color, FixedHeight))
        Wait::ForSeconds(seconds, {toast.Get(), [toast] { Release(*toast); }});
}

Ref<Toast> PopupMessage::Take(const std::string& text, Color color, float height) {
    if (!layer_ || !layer_->pool) return nullptr;
    Toast& toast = layer_->pool->Get<Toast>(true, layer_->parent.Get());
    toast.SetText(text, color);
    // A label that rose before was faded to 0 on its way.
    toast.Group().SetAlpha(1);
    toast.GetTransform().SetLocalPosition({0, height});
    return &toast;
}

// It keeps moving while the game's time stands still, and can be read for most of the way.
Ref<Toast> PopupMessage::ShowRising(const std::string& text, Color color, float from, float to) {
    const Ref<Toast> toast = Take(text, color, from);
    if (!toast) return nullptr;
    LocalMoveYTo(toast->GetTransform(), to, SecondsToRise)
        .Unscaled()
        .OnComplete({toast.Get(), [toast] { Release(*toast); }})
        .Start();
    // InQuad starts slowly: after three of the six seconds only a quarter is gone, and alpha is
    // still 0.75. The move lasts as long and releases the label.
    FadeTo(toast->Group(), 0, SecondsToRise).With(EaseKind::InQuad).Unscaled().Start();
    return toast;
}

}  // namespace hearth
