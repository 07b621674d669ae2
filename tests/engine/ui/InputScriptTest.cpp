/*
 * Checks that a script of text commands becomes pointer, key and text events, and that a mistake
 * in it is reported with its line. The first test takes one step, runs one engine frame and writes
 * down what the input shows in that frame, until the script ends. The second gathers the message
 * of the error that is thrown.
 */
#include "engine/ui/InputScript.h"

#include <gtest/gtest.h>

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Input.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

TEST(InputScript, PlaysItsLinesFrameByFrame) {
    TestEngine test;
    Screen::Get().SetSize({540, 960});  // two canvas units for a pixel
    SceneObject& root = Scene::Get().MakeRect("Root");
    root.Rect().SetPosition({270, 480});
    Scene::Get().MakeRect("Sell", &Scene::Get().MakeRect("Menu", &root)).Rect().SetPosition({100, 40});

    std::string seen;
    // A dot closes a frame. At 0.01 s a frame, a wait of 0.05 gives five dots, and a drag of 0.03
    // from 100 to 160 pixels moves by 20 three times before the release gets a frame of its own.
    const auto play = [&](const char* text) {
        seen.clear();
        InputScript script(text, "test", [&](const std::filesystem::path& file) { seen += "shot " + file.string(); });
        // The step comes first, so that what it feeds in is seen in the frame after it. A shot at
        // the end is written inside the last call, which returns false, so no dot follows.
        while (script.Step()) {
            test.engine.RunFrame(0.01);
            for (const Input::PointerEvent& event : Input::Get().PointerEvents())
                seen +=
                    "MPRS"[static_cast<int>(event.kind)] + ToText(event.place.x) + "," + ToText(event.place.y) + " ";
            if (Input::Get().WasKeyPressed(Key::Back)) seen += "back ";
            seen += Input::Get().TypedText() + ".";
        }
        return seen;
    };
    // One point a frame.
    EXPECT_EQ(
        "P100,200 .R100,200 ......P100,40 .M120,40 .M140,40 .M160,40 .R160,40 .back .Hello,  world."
        "shot a b.png",
        play("# a comment\n\ntap 200,400\n wait 0.05\ndrag Menu/Sell 320,80 0.03\nkey back\ntype  Hello,  world \n"
             "shot a b.png"));
    // With no time given the whole way is a single move, and the finger stays down until the drop.
    EXPECT_EQ("P100,40 .M160,40 ..R160,40 .", play("hold Menu/Sell 320,80 0\nwait 0.01\ndrop"));
}

TEST(InputScript, NamesTheLineOfEachMistake) {
    TestEngine test;
    const auto messageOf = [&](const char* text) -> std::string {
        try {
            // Built inside the try, so it does not matter whether reading or playing throws.
            InputScript script(text, "a.txt", nullptr);
            while (script.Step()) test.engine.RunFrame(0.01);
        } catch (const Error& error) {
            return error.Message();
        }
        return "";
    };
    EXPECT_EQ("a.txt:2: \"jump\" is no command; there are wait, tap, drag, hold, drop, key, type and shot",
              messageOf("wait 0\njump 1"));
    EXPECT_EQ("a.txt:1: this should be: wait SECONDS", messageOf("wait -1"));
    EXPECT_EQ("a.txt:1: this should be: drag AT AT SECONDS", messageOf("drag 1,2 3,4"));
    EXPECT_EQ("a.txt:1: this should be: key back", messageOf("key any"));
    // Empty lines are counted too.
    EXPECT_EQ("a.txt:3: there is no active object Menu/Gone", messageOf("\n\ntap Menu/Gone"));
}

}  // namespace
}  // namespace hearth
