#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/Vector.h"

struct SDL_Window;
union SDL_Event;

namespace hearth {

class Renderer;

// Where the game is seen and touched, and who steps it: a window that the player has in front of them, or a hidden one
// for a run without any display. That one steps a held clock as fast as it can and draws only what a picture is asked
// of.
//
// It is made after the engine, gives the logical screen its shape, and goes before the engine does.
class Window {
public:
    enum class Kind { Shown, Hidden };

    // A size of zero is as large as suits the display. Throws when there is no display to show it on.
    Window(Kind kind, Vector2 size);
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // For what went wrong before there is a game that could say it. Waits until it was read; without a display it does
    // nothing.
    static void ShowProblem(const std::string& title, const std::string& text);
    // The same with a choice.
    static bool Ask(const std::string& title, const std::string& text, const std::string& yes, const std::string& no);

    // What the player did, then one frame. A window that was put away waits here until it is back, unless the
    // application runs on in the background.
    void RunFrame();

    // What is to be seen now, as a PNG. Throws when it can't be written.
    void SavePicture(const std::filesystem::path& file);

private:
    void Open(Vector2 size);
    void FitScreen();
    void LetGo();
    void ReadEvents();
    void Read(const SDL_Event& event);
    void ReadKey(int key, bool isRepeated);
    void ReadChange(int change);  // of the window itself
    void Show();
    Vector2 PlaceOf(float x, float y) const;
    int FingerOf(std::int64_t id);

    Vector2 size_;  // of the pictures, when it is hidden
    SDL_Window* window_ = nullptr;
    std::unique_ptr<Renderer> renderer_;
    bool hasVsync_ = false;
    double lastFrameAt_ = 0;
    std::vector<std::int64_t> fingers_;  // SDL's names of those on the screen; the mouse is finger 0, these follow
};

}  // namespace hearth
