#pragma once

#include <functional>

#include "engine/base/Vector.h"
#include "engine/frame/Routine.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/ui/Image.h"

namespace hearth {

// The finger that shows what to do: it presses, moves, lets go and fades away, again and again. Its tip is its pivot,
// and without a turn it points to the upper left.
class TutorialFinger : public Component {
    BOOST_DESCRIBE_CLASS(TutorialFinger, (Component), (image), (), ())

public:
    Ref<Image> image;

    // Places are pixels. They are asked for anew each time, since what is pointed at may move.
    struct Gesture {
        std::function<Vector2()> from, to;
        float rotation = 0;     // degrees
        bool isDrag = false;    // it stays pressed on its way
        double fadesAfter = 0;  // seconds after it let go
    };
    Routine Repeat(Gesture gesture);
    void Hide();

    // Short ways take as long as it needs to see them.
    static double GetMoveDuration(Vector2 from, Vector2 to);

private:
    void PlaceAt(Vector2 place);
};

}  // namespace hearth
