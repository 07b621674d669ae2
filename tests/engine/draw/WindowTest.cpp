/*
 * Runs a Window on SDL's dummy driver. The tests push events into SDL's queue, RunFrame takes them
 * out and passes them on, and the checks read Screen, Input and Application. An event therefore
 * shows no effect before the next RunFrame.
 */
#include "engine/draw/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/base/Error.h"
#include "engine/draw/Screen.h"
#include "engine/system/Application.h"
#include "engine/ui/Input.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {
namespace {

// SDL's own events in a window that nobody sees.
struct WindowTest : testing::Test {
    // SDL reads this variable when its video starts, so it has to be set before a test makes its
    // Window. The 1 replaces a value that is there already.
    WindowTest() { setenv("SDL_VIDEODRIVER", "dummy", 1); }
    ~WindowTest() override { unsetenv("SDL_VIDEODRIVER"); }

    static void Push(Uint32 type, const std::function<void(SDL_Event&)>& fill) {
        // Fields that fill leaves alone are zero, so a mouse button without a place is pressed at
        // 0, 0.
        SDL_Event event{};
        event.type = type;
        fill(event);
        SDL_PushEvent(&event);
    }

    // The only one.
    static SDL_Window& Shown() {
        // Looks upward from 1 for the first id with a window. A Window must exist, or the search
        // doesn't end.
        Uint32 id = 1;
        while (!SDL_GetWindowFromID(id)) ++id;
        return *SDL_GetWindowFromID(id);
    }

    TestEngine test;
};

TEST_F(WindowTest, TheScreenTakesItsShape) {
    Window window(Window::Kind::Shown, {540, 960});
    int changes = 0;
    Screen::Get().Resized.Add([&] { ++changes; });
    SDL_SetWindowSize(&Shown(), 960, 540);
    Push(SDL_MOUSEMOTION, [](SDL_Event& event) { event.motion.x = 960; });
    window.RunFrame();
    EXPECT_EQ(1, changes);
    // The height stays at 1920 and the width follows the window's shape: 1920 * 960 / 540 is 3413
    // and a third. The pointer at the window's right edge lands there too.
    EXPECT_EQ((Vector2{3413, 1920}), Screen::Get().Size());
    EXPECT_NEAR(3413, Input::Get().PointerPlace().x, 1);
    SDL_SetWindowSize(&Shown(), 1, 1);
    window.RunFrame();
    EXPECT_EQ((Vector2{1080, 1920}), Screen::Get().Size()) << "as small as it gets";
}

TEST_F(WindowTest, TellsTheGameWhatThePlayerDoes) {
    Window window(Window::Kind::Shown, {270, 480});
    EXPECT_EQ(Screen::Canvas, Screen::Get().Size());
    window.RunFrame();
    Input& input = Input::Get();
    Push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) {
        event.button.button = SDL_BUTTON_LEFT;
        event.button.x = 27;
        event.button.y = 48;
    });
    Push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) { event.button.button = SDL_BUTTON_RIGHT; });
    window.RunFrame();
    EXPECT_TRUE(input.WasPointerPressed());
    // 27 of 270 across is 108 of 1080. 48 of 480 down is 192 from the top, and as places count
    // from the bottom, 1920 - 192 = 1728. The right button, pressed later at 0, 0, has not moved
    // the pointer.
    EXPECT_EQ((Vector2{108, 1728}), input.PointerPlace());

    // SDL's finger ids can be any numbers; Input gets small ones in the order of touching, 1 for
    // 77 and 2 for 5. When 77 is lifted its number is free for 99, while 5 keeps 2.
    for (const SDL_FingerID finger : {77, 5})
        Push(SDL_FINGERDOWN, [&](SDL_Event& event) { event.tfinger.fingerId = finger; });
    Push(SDL_FINGERUP, [](SDL_Event& event) { event.tfinger.fingerId = 77; });
    window.RunFrame();
    ASSERT_EQ(2u, input.PointerEvents().size());
    EXPECT_EQ(1, input.PointerEvents()[0].finger);
    EXPECT_EQ(2, input.PointerEvents()[1].finger);
    window.RunFrame();
    Push(SDL_FINGERDOWN, [](SDL_Event& event) { event.tfinger.fingerId = 99; });  // takes the free place
    window.RunFrame();
    ASSERT_EQ(1u, input.PointerEvents().size());
    EXPECT_EQ(1, input.PointerEvents()[0].finger);

    // The events with repeat 1 are what SDL sends while a key is held. Only the first press
    // counts.
    for (const Uint8 repeat : {0, 1, 1})
        Push(SDL_KEYDOWN, [&](SDL_Event& event) {
            event.key.keysym.sym = SDLK_ESCAPE;
            event.key.repeat = repeat;
        });
    window.RunFrame();
    EXPECT_EQ(std::vector<Key>{Key::Back}, input.Keys());
}

TEST_F(WindowTest, WaitsWhileItIsPutAwayAndEndsWhenItIsClosed) {
    Window window(Window::Kind::Shown, {270, 480});
    window.RunFrame();
    Application& application = Application::Get();
    Push(SDL_MOUSEBUTTONDOWN, [](SDL_Event& event) { event.button.button = SDL_BUTTON_LEFT; });
    window.RunFrame();
    std::string seen;
    // All three words come from a single RunFrame, which waits while the window is minimized. The
    // test can't push anything during that call, so this handler supplies the event that ends the
    // wait.
    application.Paused.Add([&] {
        seen += "paused ";
        Push(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_FOCUS_LOST; });
        Push(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_RESTORED; });
    });
    application.FocusLost.Add([&] { seen += "unfocused "; });
    application.Resumed.Add([&] { seen += "resumed "; });
    Push(SDL_WINDOWEVENT, [](SDL_Event& event) { event.window.event = SDL_WINDOWEVENT_MINIMIZED; });
    window.RunFrame();
    EXPECT_EQ("paused unfocused resumed ", seen);
    EXPECT_FALSE(Input::Get().IsPointerDown()) << "nobody hears where it is let go";
    Push(SDL_QUIT, [](SDL_Event&) {});
    for (int i = 0; i < 2; ++i) window.RunFrame();  // SDL may keep an event for the next look
    EXPECT_TRUE(application.IsQuitAsked());
}

TEST_F(WindowTest, WithoutADisplayItNamesTheWayOut) {
    // Takes the place of "dummy" from the constructor. SDL has no driver of this name, so its
    // video can't start.
    setenv("SDL_VIDEODRIVER", "no such driver", 1);
    try {
        Window window(Window::Kind::Shown, {});
        FAIL();
    } catch (const Error& error) {
        EXPECT_NE(std::string::npos, error.Message().find("--headless"));
    }
}

}  // namespace
}  // namespace hearth
