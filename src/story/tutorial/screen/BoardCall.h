#pragma once

#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// Whoever left the game during the first lessons comes back to the home, and has seen the board once: after a while a
// hand shows the way there.
class BoardCall : public Component {
    BOOST_DESCRIBE_CLASS(BoardCall, (Component), (hand), (), ())

public:
    Ref<SceneObject> hand;

protected:
    void OnFrame() override;

private:
    static bool IsWanted();

    double wantedFor_ = 0;  // seconds
};

}  // namespace hearth
