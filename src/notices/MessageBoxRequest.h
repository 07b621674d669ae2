#pragma once

#include <string>

#include "engine/base/Callback.h"

namespace hearth {

// What a message box says and what happens then. With `onResult` it has two buttons, else one.
struct MessageBoxRequest {
    std::string title, text;
    Action onOk;
    Callback<void(bool)> onResult;
    std::string okText, cancelText;       // empty: the usual words
    bool doNotCloseByBackground = false;  // of two buttons
    bool closeOnAnyTap = false;           // of one: there is no button, and a tap anywhere closes it
    bool mustBeAnswered = false;          // only its buttons close it
    bool takesAway = false;               // for good: OK is red
    std::string topic;                    // by which it can be withdrawn
};

}  // namespace hearth
