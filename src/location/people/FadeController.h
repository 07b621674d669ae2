#pragma once

#include <vector>

#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/CanvasGroup.h"

namespace hearth {

// Lets somebody or something of the home appear and vanish. One change is under way at a time: the next one begins from
// what the last one has left, and that one never calls back. It goes on while the board hides the home.
class FadeController final : public Component {
    BOOST_DESCRIBE_CLASS(FadeController, (Component), (), (), (additionalItems_))

public:
    static constexpr double ShortFade = 0.1;

    float Alpha() const { return group_->Alpha(); }
    void SetAlpha(float alpha);

    // `seconds` are those of the whole way between 0 and 1.
    void FadeTo(float alpha, double seconds = ShortFade, Action onComplete = nullptr) {
        Run(Fade(alpha, seconds), std::move(onComplete));
    }
    // Something longer, with fades in it.
    void Run(Routine change, Action onComplete = nullptr);
    Routine Fade(float alpha, double seconds = ShortFade);

protected:
    void OnBuilt() override;

private:
    Routine Follow(Routine change, Action onComplete);

    std::vector<Ref<FadeController>> additionalItems_;  // things elsewhere in the home that come and go with it

    Ref<CanvasGroup> group_;
    RoutineHandle change_;
    int changes_ = 0;
};

}  // namespace hearth
