#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace hearth {

// Keeps an element at the edge of the screen clear of notches and round corners: it is moved, or stretched, into the
// screen's safe area once, when it is first seen.
class SafeAreaPosition : public Component {
    BOOST_DESCRIBE_CLASS(SafeAreaPosition, (Component),
                         (activateManually, CorrectPosByStretchSize, SafeStretchSize, initialPosition), (), ())

public:
    bool activateManually = false;         // somebody else calls UpdateTransform
    bool CorrectPosByStretchSize = false;  // only its size counts, as if it began in the screen's corner
    bool SafeStretchSize = false;          // stretched instead of moved; measured in the same way
    Vector3 initialPosition;               // in the world; from the start where it stands

    // Moves a rectangle down until its upper edge lies in the safe area.
    static void UpdateTransform(RectTransform& rect);

protected:
    void OnFirstActive() override;

private:
    Box Measure() const;
    void Fit(const Box& safe);
};

}  // namespace hearth
