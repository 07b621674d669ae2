/*
 * Opens the window, turns SDL's events into calls on Input and Application, and paints and paces
 * the frames. RunFrame() reads the events first and then runs the engine's frame, whose Draw phase
 * comes back here through Show(). A hidden window has no window_: its frames step a held clock,
 * and a renderer is made only when SavePicture() first needs one. Places go from window points to
 * pixels and then through the renderer to the logical screen, so FitScreen() must follow each
 * change of size.
 */
#include "engine/draw/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cstdlib>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/ContentFolder.h"
#include "engine/base/Error.h"
#include "engine/base/PendingWork.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SvgPicture.h"
#include "engine/frame/Engine.h"
#include "engine/system/Application.h"
#include "engine/ui/Input.h"

namespace hearth {

namespace {

// Of a run without a display.
constexpr double HiddenStep = 1.0 / 60;
// While nobody sees it; timers and the server's answers can wait so long.
constexpr int FrameRateWhenPutAway = 20;
// Below that nobody could read it.
constexpr int SmallestWidth = 270, SmallestHeight = 480;

// The canvas's shape, as large as the display has room for, and whole in front of the player.
Vector2 SuitableSize() {
    SDL_Rect room{0, 0, 0, 0};
    // A display that can't be measured gets half the canvas.
    if (SDL_GetDisplayUsableBounds(0, &room) || room.h <= 0) return Screen::Canvas * 0.5f;
    // Nine tenths of the usable height, within limits: 500 gives 450, which is raised to 480. The
    // width follows from the canvas's shape. The clamp needs a canvas at least 480 high.
    const float height = std::clamp(static_cast<float>(room.h) * 0.9f, 480.0f, Screen::Canvas.y);
    return {height * Screen::Canvas.x / Screen::Canvas.y, height};
}

// For the desktop's list of windows.
void SetIcon(SDL_Window* window) {
    const std::filesystem::path file = ContentFolder() / "sprites/portraits/portrait_corgi.svg";
    const SvgPicture picture({&file, 1}, {128, 128});
    const PictureView view = picture.Pixels();
    // The icon borrows the picture's pixels, so the picture must outlive it. The format is the one
    // that SvgPicture leaves after its swap, not the one it draws in.
    SDL_Surface* const icon = SDL_CreateRGBSurfaceWithFormatFrom(view.pixels, view.width, view.height, 32,
                                                                 view.rowLength * 4, SDL_PIXELFORMAT_ARGB8888);
    // SDL keeps a copy of its own, so the surface can go at once.
    SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
}

// SDL draws the letters of its boxes by the machine's locale, and none where that isn't installed.
class LocaleOfBoxes {
public:
    LocaleOfBoxes() {
        // Copied, because setenv may make the pointer from getenv invalid.
        if (const char* const own = std::getenv("LC_ALL")) own_ = own;
        setenv("LC_ALL", "C.UTF-8", 1);
    }
    // A variable that wasn't set is removed again rather than left behind with some value.
    ~LocaleOfBoxes() { own_ ? setenv("LC_ALL", own_->c_str(), 1) : unsetenv("LC_ALL"); }
    LocaleOfBoxes(const LocaleOfBoxes&) = delete;
    LocaleOfBoxes& operator=(const LocaleOfBoxes&) = delete;

private:
    std::optional<std::string> own_;
};

// SDL breaks no lines, and a box could become wider than the display.
std::string InLines(std::string text) {
    // Counted in letters. With one-byte letters and a blank at 78, the 81st letter at 80 turns
    // that blank into a line break, and counting starts anew at 79. Blanks are replaced in place,
    // so the text keeps its length.
    constexpr int Longest = 80;
    std::size_t blank = text.npos;
    int length = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] == ' ') blank = i;
        // A line break that is there already starts a new count, and blanks before it no longer
        // matter.
        if (text[i] == '\n') blank = text.npos, length = 0;
        // In UTF-8 the bytes 10xxxxxx continue a letter, so an é of two bytes counts once.
        const bool beginsLetter = (text[i] & 0xc0) != 0x80;
        // A word too long for a line has no blank to break at and stays whole; the first blank
        // after it becomes the break.
        if (!beginsLetter || ++length <= Longest || blank == text.npos) continue;
        text[blank] = '\n';
        // Goes back to the break, so that the letters behind it are counted for the new line.
        i = std::exchange(blank, text.npos);
        length = 0;
    }
    return text;
}

// Only differences between two readings mean something.
double Seconds() {
    return static_cast<double>(SDL_GetPerformanceCounter()) / static_cast<double>(SDL_GetPerformanceFrequency());
}

}  // namespace

// Here size_ falls back to the canvas, but Open() gets the size as it was given, so that zero
// still leads to SuitableSize().
Window::Window(Kind kind, Vector2 size) : size_(size.x > 0 && size.y > 0 ? size : Screen::Canvas) {
    if (kind == Kind::Hidden) {
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS,
                    "1");  // nobody reads its events, so Ctrl+C must end the program itself
        Screen::Get().SetSize(Screen::SizeFor(size_));
        return;
    }
    // The order matters: FitScreen() needs the window and renderer that Open() makes, and Show()
    // needs a screen with a shape.
    Open(size);
    FitScreen();
    Engine::Get().At(Phase::Draw, [this] { Show(); });
}

void Window::Open(Vector2 size) {
    // Fingers and mouse each speak for themselves.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window to the front is meant
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");  // the desktop keeps its effects
    // Left alone, SDL ends up drawing where nobody sees it, and Wayland complains by itself when it isn't there.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("XDG_RUNTIME_DIR") ? "x11,wayland,kmsdrm" : "x11,kmsdrm");
    // SDL returns 0 when it went well.
    if (SDL_InitSubSystem(SDL_INIT_VIDEO))
        throw Error("there is no display to open a window on. --headless runs without one");
    if (size.x <= 0 || size.y <= 0) size = SuitableSize();
    // Made hidden; Show() reveals it once there is something painted to see.
    window_ =
        SDL_CreateWindow("Hearthfold", SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, static_cast<int>(size.x),
                         static_cast<int>(size.y), SDL_WINDOW_HIDDEN | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!window_) throw Error(std::string("the window can't be opened (") + SDL_GetError() + ")");
    SetIcon(window_);
    renderer_ = std::make_unique<Renderer>(*window_);
    SDL_SetWindowMinimumSize(window_, SmallestWidth, SmallestHeight);  // a card may have wanted another window
    hasVsync_ = renderer_->WaitsForDisplay();
}

// The screen takes the window's shape, and the renderer learns where in the window it lies.
void Window::FitScreen() {
    int width = 0, height = 0;
    SDL_GetWindowSize(window_, &width, &height);
    Screen::Get().SetSize(Screen::SizeFor({static_cast<float>(width), static_cast<float>(height)}));
    // Done at once and not only with the next picture, because places of events read before that
    // go through the renderer already.
    renderer_->BeginFrame(Screen::Get().Size());
}

// What the player was holding falls back: nobody will tell where they let go of it.
void Window::LetGo() {
    // One more than there are slots: 0 is the mouse, and the finger in slot n has the number n +
    // 1.
    for (std::size_t finger = 0; finger <= fingers_.size(); ++finger)
        Input::Get().CancelPointer(static_cast<int>(finger));
}

Window::~Window() {
    // The renderer draws into the window and must go before it.
    renderer_ = nullptr;
    // A hidden run never started SDL's video, so there is nothing to shut down.
    if (!window_) return;
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::ShowProblem(const std::string& title, const std::string& text) {
    // Has to live until the box is closed, as SDL reads the locale while it makes the box.
    const LocaleOfBoxes locale;
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), InLines(text).c_str(), nullptr);
}

bool Window::Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no) {
    // Escape chooses no and Return chooses yes; the numbers 0 and 1 are what comes back as the
    // answer.
    const SDL_MessageBoxButtonData buttons[] = {{SDL_MESSAGEBOX_BUTTON_ESCAPEKEY_DEFAULT, 0, no.c_str()},
                                                {SDL_MESSAGEBOX_BUTTON_RETURNKEY_DEFAULT, 1, yes.c_str()}};
    // The box holds only a pointer to this text, so it needs a name and must last until the box is
    // closed.
    const std::string lines = InLines(text);
    const SDL_MessageBoxData box{.flags = SDL_MESSAGEBOX_WARNING,
                                 .title = title.c_str(),
                                 .message = lines.c_str(),
                                 .numbuttons = 2,
                                 .buttons = buttons};
    const LocaleOfBoxes locale;
    int answer = 0;
    // Only the yes button counts as yes. A box that couldn't be shown, or was closed without a
    // button, means no.
    return SDL_ShowMessageBox(&box, &answer) == 0 && answer == 1;
}

void Window::RunFrame() {
    if (!window_) {
        // Sixty such frames make one second of the held clock, however long they really take.
        PendingWork::AwaitTurn(HiddenStep);
        Engine::Get().RunFrame(HiddenStep);
        return;
    }
    // Before the engine's frame, so that its phases find this input in the same frame.
    ReadEvents();
    Engine::Get().RunFrame();
}

void Window::Show() {
    // While paused nothing is painted, but the wait below still holds the loop to the slower rate.
    const bool isSeen = !Application::Get().IsPaused();
    if (isSeen) {
        renderer_->BeginFrame(Screen::Get().Size());
        Screen::Get().Paint(*renderer_);
        // After the first time this changes nothing, as the window is shown already.
        SDL_ShowWindow(window_);  // with its first picture
        renderer_->EndFrame();
    }

    // Where the display sets the pace this only keeps a fast one from showing more frames than are wanted.
    const double length =
        isSeen ? 1.0 / std::max(Screen::Get().FrameRate(), 1) - (hasVsync_ ? 0.004 : 0) : 1.0 / FrameRateWhenPutAway;
    // At 60 frames with vsync the length is 16.7 - 4 = 12.7 ms: a frame that is ready 5 ms after
    // the last one was due sleeps 7.7 ms. One that comes too late is due now, so lost time isn't
    // made up by a burst of frames.
    const double now = Seconds(), due = std::max(lastFrameAt_ + length, now);
    SDL_Delay(static_cast<Uint32>((due - now) * 1000));
    // The planned time and not the real one, so that the delay's rounding to whole milliseconds
    // doesn't add up.
    lastFrameAt_ = due;
}

void Window::SavePicture(const std::filesystem::path& file) {
    // A hidden window gets its renderer here, in the size of the pictures, and keeps it for the
    // next ones. A shown one uses the renderer it has.
    if (!renderer_) renderer_ = std::make_unique<Renderer>(static_cast<int>(size_.x), static_cast<int>(size_.y));
    // Painted anew, so the picture shows the present state and not the last frame.
    renderer_->BeginFrame(Screen::Get().Size());
    Screen::Get().Paint(*renderer_);
    renderer_->SavePicture(file);
}

void Window::ReadEvents() {
    const Application& application = Application::Get();
    SDL_Event event;
    while (SDL_PollEvent(&event)) Read(event);
    // Sleeps between events instead of running frames. Everything is asked again after each event,
    // because Read() may have ended the pause or asked to quit.
    while (application.IsPaused() && !application.RunsInBackground() && !application.IsQuitAsked())
        if (SDL_WaitEvent(&event)) Read(event);
}

// SDL tells places in the window's own points, of which one may be several pixels.
Vector2 Window::PlaceOf(float x, float y) const {
    // A window 400 points wide with 800 pixels has a scale of 2, so (100, 50) becomes the pixel
    // (200, 100). The width's scale serves for both directions, and max() keeps a width of zero
    // from dividing.
    int points = 1, pixels = 1;
    SDL_GetWindowSize(window_, &points, nullptr);
    SDL_GetWindowSizeInPixels(window_, &pixels, nullptr);
    const float scale = static_cast<float>(pixels) / static_cast<float>(std::max(points, 1));
    return renderer_->ToScreen({x * scale, y * scale});
}

int Window::FingerOf(std::int64_t id) {
    // Numbers stay small and steady while a finger is down. Fingers 7 and 9 get 1 and 2; when 7 is
    // lifted and 12 comes down, 12 gets 1 and 9 keeps 2.
    auto place = std::find(fingers_.begin(), fingers_.end(), id);
    if (place == fingers_.end()) {
        // -1 marks a slot whose finger was lifted.
        place = std::find(fingers_.begin(), fingers_.end(), -1);
        // insert() returns the new slot's place; the old iterators may be invalid once the vector
        // has grown.
        if (place == fingers_.end()) place = fingers_.insert(place, -1);
        *place = id;
    }
    return static_cast<int>(place - fingers_.begin()) + 1;
}

void Window::Read(const SDL_Event& event) {
    Input& input = Input::Get();
    // SDL tells fingers as shares of the window: 0.5 in a width of 400 points is 200, which
    // PlaceOf() then takes like a place of the mouse.
    const auto finger = [&] {
        int width = 0, height = 0;
        SDL_GetWindowSize(window_, &width, &height);
        return PlaceOf(event.tfinger.x * static_cast<float>(width), event.tfinger.y * static_cast<float>(height));
    };
    const auto mouse = [&](int x, int y) { return PlaceOf(static_cast<float>(x), static_cast<float>(y)); };
    switch (event.type) {
        case SDL_QUIT:
            Application::Get().Quit();
            break;
        case SDL_MOUSEMOTION:
            input.MovePointer(0, mouse(event.motion.x, event.motion.y));
            break;
        case SDL_MOUSEBUTTONDOWN:
            // Other buttons are ignored here and at the release, so pointer 0 means the left
            // button alone.
            if (event.button.button == SDL_BUTTON_LEFT) input.PressPointer(0, mouse(event.button.x, event.button.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) input.ReleasePointer(0, mouse(event.button.x, event.button.y));
            break;
        case SDL_MOUSEWHEEL:
            // The precise amount keeps the fractions that touchpads and fine wheels send.
            input.Scroll(mouse(event.wheel.mouseX, event.wheel.mouseY), event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN:
            input.PressPointer(FingerOf(event.tfinger.fingerId), finger());
            break;
        case SDL_FINGERMOTION:
            input.MovePointer(FingerOf(event.tfinger.fingerId), finger());
            break;
        case SDL_FINGERUP: {
            const int number = FingerOf(event.tfinger.fingerId);
            input.ReleasePointer(number, finger());
            // Freed only after the release was passed on; from here the next finger may get this
            // number.
            fingers_[static_cast<std::size_t>(number) - 1] = -1;
            break;
        }
        case SDL_KEYDOWN:
            ReadKey(event.key.keysym.sym, event.key.repeat != 0);
            break;
        case SDL_TEXTINPUT:
            // Text arrives as UTF-8 with the keyboard's layout applied. ReadKey() handles only
            // keys that act rather than write.
            input.Type(event.text.text);
            break;
        case SDL_RENDER_DEVICE_RESET:
            // After a device reset the textures are gone from the card, and the renderer has to
            // hear of it.
            renderer_->OnDeviceLost();
            break;
        case SDL_WINDOWEVENT:
            ReadChange(event.window.event);
            break;
        default:
            break;
    }
}

void Window::ReadChange(int change) {
    Application& application = Application::Get();
    switch (change) {
        case SDL_WINDOWEVENT_FOCUS_GAINED:
            application.SetFocus(true);
            break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            application.SetFocus(false);
            break;
        // SDL sends this whether the player or the program changed the size.
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            FitScreen();
            break;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            // Before the pause, as ReadEvents() may then sleep while a release happens elsewhere.
            LetGo();
            application.SetPaused(true);
            break;
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_SHOWN:
            // This also ends the wait in ReadEvents().
            application.SetPaused(false);
            break;
        default:
            break;
    }
}

void Window::ReadKey(int key, bool isRepeated) {
    Input& input = Input::Get();
    switch (key) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            if (!isRepeated) input.PressKey(Key::Back);  // one long press closes one window, not all of them
            break;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            if (!isRepeated) input.PressKey(Key::Enter);
            break;
        case SDLK_BACKSPACE:
            // Repeats count from here on: a held key goes on erasing or moving.
            input.PressKey(Key::Backspace);
            break;
        case SDLK_DELETE:
            input.PressKey(Key::Delete);
            break;
        case SDLK_LEFT:
            input.PressKey(Key::Left);
            break;
        case SDLK_RIGHT:
            input.PressKey(Key::Right);
            break;
        case SDLK_HOME:
            input.PressKey(Key::Home);
            break;
        case SDLK_END:
            input.PressKey(Key::End);
            break;
        default:
            break;
    }
}

}  // namespace hearth
