/*
 * Checks how raw pointer, key and text input is dealt out to frames. What arrives between two
 * frames is kept, and running a frame makes the next portion of it visible; the tests feed the
 * input, run a frame and then ask.
 */
#include "engine/ui/Input.h"

#include <gtest/gtest.h>

#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

using Kind = Input::PointerEvent::Kind;

// The kind serves as an index into the letters, so their order must match that of the enumeration.
std::string Seen(const Input& input) {
    std::string seen;
    for (const Input::PointerEvent& event : input.PointerEvents())
        seen += "MPRS"[static_cast<int>(event.kind)] + std::to_string(event.finger) + " ";
    return seen;
}

TEST(Input, AQuickDoubleTapBetweenTwoFramesIsSeenWhole) {
    TestEngine test;
    Input& input = Input::Get();
    for (int i = 0; i < 2; ++i) {
        input.PressPointer(0, {10, 10});
        input.MovePointer(0, {12, 10});
        input.ReleasePointer(0, {12, 10});
    }
    // It goes into the first frame, although the first finger still has three more frames' worth
    // of events waiting.
    input.PressPointer(1, {50, 50});  // another finger does not wait for this one
    std::vector<std::string> frames;
    for (int i = 0; i < 5; ++i) {
        test.engine.RunFrame(0.016);
        frames.push_back(Seen(input));
        EXPECT_EQ(i % 2 == 0 && i < 4, input.WasPointerPressed()) << i;
    }
    // A press gets a frame to itself for its finger: the move and the release behind it wait for
    // the next one. So two taps take four frames, and the fifth is empty.
    EXPECT_EQ((std::vector<std::string>{"P0 P1 ", "M0 R0 ", "P0 ", "M0 R0 ", ""}), frames);
}

TEST(Input, ThePointerIsTheFingerThatCameFirst) {
    TestEngine test;
    Input& input = Input::Get();
    // Without a press a move still carries the pointer along.
    input.MovePointer(0, {5, 5});
    test.engine.RunFrame(0.016);
    EXPECT_EQ((Vector2{5, 5}), input.PointerPlace());
    input.PressPointer(2, {20, 20});
    input.PressPointer(3, {30, 30});
    test.engine.RunFrame(0.016);
    EXPECT_EQ((Vector2{20, 20}), input.PointerPlace());
    // Finger 3 came second, so its release changes nothing for the pointer, which goes on
    // following finger 2.
    input.ReleasePointer(3, {31, 31});
    test.engine.RunFrame(0.016);
    EXPECT_TRUE(input.IsPointerDown());
    EXPECT_FALSE(input.WasPointerReleased());
    input.ReleasePointer(2, {21, 21});
    test.engine.RunFrame(0.016);
    EXPECT_TRUE(input.WasPointerReleased());
    EXPECT_FALSE(input.IsPointerDown());
}

TEST(Input, KeysAndTextLastOneFrame) {
    TestEngine test;
    Input& input = Input::Get();
    input.PressKey(Key::Back);
    input.Type("Жук");
    test.engine.RunFrame(0.016);
    EXPECT_TRUE(input.WasKeyPressed(Key::Back));
    EXPECT_EQ("Жук", input.TypedText());
    test.engine.RunFrame(0.016);
    EXPECT_FALSE(input.WasKeyPressed(Key::Back));
    EXPECT_EQ("", input.TypedText());
}

}  // namespace
}  // namespace hearth
