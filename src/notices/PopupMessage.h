#pragma once

#include <string>
#include <vector>

#include "core/Ticker.h"
#include "engine/base/Color.h"
#include "engine/base/Ref.h"

namespace hearth {

class PopupMessageBehaviour;
class Toast;

namespace PopupTextColors {
inline constexpr Color White{1, 1, 1};
inline constexpr Color Red{1, 60 / 255.0f, 61 / 255.0f};  // errors and warnings
inline constexpr Color Khaki{176 / 255.0f, 156 / 255.0f, 81 / 255.0f};
inline constexpr Color Orange{1, 139 / 255.0f, 0};
inline constexpr Color Green{99 / 255.0f, 217 / 255.0f, 66 / 255.0f};  // good news about the connection
inline constexpr Color Purple{0.78f, 37 / 255.0f, 0.82f};
inline constexpr Color Cyan{0, 1, 1};
inline constexpr Color Grey{0.5f, 0.5f, 0.5f};
inline constexpr Color Yellow{227 / 255.0f, 207 / 255.0f, 30 / 255.0f};
}  // namespace PopupTextColors

enum class ToastPriority { Low = 1, High = 2 };

// Short words to the player that rise over the screen, fade, and are in nobody's way: something is missing, the
// connection is gone. They come one after another, each when the one before could be read. Until the start has bound
// the layer they belong on, they are dropped.
class PopupMessage : public ITickable {
public:
    void Init(Ref<PopupMessageBehaviour> layer);

    // The text as it stands; translate it first. One of a high priority goes before those that still wait. What the
    // player is reading at this moment, or is going to read, isn't said again.
    void Show(const std::string& text, Color color = PopupTextColors::White,
              ToastPriority priority = ToastPriority::Low);
    // At once, whatever else is there.
    void ShowNow(const std::string& text, Color color = PopupTextColors::White);
    // Begins and ends higher up, and keeps nobody waiting.
    void ShowRaised(const std::string& text, Color color = PopupTextColors::White);
    // Stands still near the lower edge for so long.
    void ShowFixed(const std::string& text, Color color, double seconds);

    void Tick(float deltaTime) override;

private:
    struct ToastRequest {
        std::string text;
        Color color;
        ToastPriority priority;
    };

    Ref<Toast> Take(const std::string& text, Color color, float height);
    Ref<Toast> ShowRising(const std::string& text, Color color, float from, float to);

    Ref<PopupMessageBehaviour> layer_;
    std::vector<ToastRequest> queue_;  // the next one first
    double nextShowTime_ = 0;          // in real time
    std::string last_;
    double lastShownAt_ = 0;
};

}  // namespace hearth
