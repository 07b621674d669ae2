#pragma once

#include "engine/record/Record.h"
#include "engine/scene/Component.h"

namespace hearth {

class Text;

// Says over the interface that this game talks to a test server, to which one, and which build it is.
class TestMarker : public Component {
    BOOST_DESCRIBE_CLASS(TestMarker, (Component), (text, platformText, buildNumberText, profileID), (), ())

public:
    Ref<Text> text, platformText, buildNumberText, profileID;

    // Stays hidden on the server of the players.
    void TryShow();
    void InitId(int id);
};

}  // namespace hearth
