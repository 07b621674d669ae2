/*
 * Callbacks are called here that may be empty or belong to an object that is gone.
 */
#include "core/SafeInvoke.h"

#include <gtest/gtest.h>

#include <string>

#include "engine/base/Error.h"

namespace hearth {
namespace {

struct Screen : Tracked {
    using Tracked::Retire;
    std::string heard;
    void Hear(int number, const std::string& text) { heard += std::to_string(number) + text; }
};

TEST(SafeInvoke, LeavesOutWhatIsMissingAndWhoIsGone) {
    SafeInvoke::invoke(Action());
    SafeInvoke::invokeIfAlive(Callback<void(int)>(), 1);

    Screen screen;
    const Callback<void(int, const std::string&)> action(&screen, &Screen::Hear);
    // The text shows which calls arrived. The second is left out because its owner has retired,
    // while plain invoke doesn't ask about the owner, so "3c" is still heard.
    SafeInvoke::invokeIfAlive(action, 1, "a");
    screen.Retire();
    SafeInvoke::invokeIfAlive(action, 2, "b");
    SafeInvoke::invoke(action, 3, "c");
    EXPECT_EQ(screen.heard, "1a3c");

    // Only an empty callback is passed over; an error from inside a callback reaches the caller.
    EXPECT_THROW(SafeInvoke::invoke(Action([] { throw Error("no"); })), Error);
}

}  // namespace
}  // namespace hearth
