#pragma once

#include "story/tutorial/screen/BaseTutorial.h"

namespace hearth {

// The lessons of an event's board. They can't be skipped.
class EventTutorial final : public BaseTutorial {
    BOOST_DESCRIBE_CLASS(EventTutorial, (BaseTutorial), (), (), ())

public:
    // Nothing happens when there is nothing to teach on that board.
    void Activate(int eventId);
};

}  // namespace hearth
