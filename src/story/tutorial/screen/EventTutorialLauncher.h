#pragma once

namespace hearth {

// Lets the lessons of an event's board begin, once a run.
class EventTutorialLauncher {
public:
    // Does nothing while a window, a greeting or a scene is in the way, and for a board on which lessons were taught
    // already: whoever shows the way to the board may ask again each time.
    void Launch(int eventId);

private:
    bool CanLaunch() const;

    bool isLaunched_ = false;
};

}  // namespace hearth
