#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/base/Callback.h"

namespace hearth {

// The steps of a frame, in their order. The order is a promise to the game: tweens come before routines, so that a
// routine that waits as long as a tween lasts sees it finished.
enum class Phase {
    Input,    // what the player and other threads brought since the last frame
    Pointer,  // presses, drags and keys reach the interface
    Physics,  // with its contact callbacks
    Start,    // due OnStart
    Frame,    // OnFrame
    Tweens,
    Routines,
    Animation,  // particles and animators, with their callbacks
    LateFrame,  // OnLateFrame
    Layout,
    Draw,
    EndOfFrame,  // routines that wait for the end of the frame
    Destruction,
    Count
};

// The engine's run: it holds the engine's parts (scene, tweens, pointer, sprites, sound, ...) and steps them frame by
// frame. There is one at a time; the window, a headless run and each test make theirs.
//
// A part is a class with a default constructor. It is made when it is first asked for, may hook itself into phases
// then, and is freed with the engine, the youngest first. Parts offer `static X& Get()` as a shorthand for
// Engine::Part<X>().
class Engine {
public:
    Engine();
    ~Engine();
    Engine(const Engine&) = delete;
    Engine& operator=(const Engine&) = delete;

    static Engine& Get();
    static bool Exists();

    template <class T>
    static T& Part() {
        static const std::size_t id = NextPartId();
        return static_cast<Holder<T>&>(PartAt(id, &Make<T>)).value;
    }

    // Called in every frame at this step, after those that came before it. A failure ends that call only.
    void At(Phase phase, Action work);

    // One whole frame. With a held clock it lasts `heldStep` seconds.
    void RunFrame(double heldStep = 0);
    // Frames of the given step until so many seconds of the held clock have passed. It waits for work outside of the
    // game (PendingWork) and needs no time otherwise.
    void RunFor(double seconds, double step = 1.0 / 60);

    // True while everything is being freed: nothing of the game is called any more.
    bool IsEnding() const { return isEnding_; }

private:
    struct HolderBase {
        virtual ~HolderBase() = default;
    };
    template <class T>
    struct Holder : HolderBase {
        T value;
    };
    template <class T>
    static std::unique_ptr<HolderBase> Make() {
        return std::make_unique<Holder<T>>();
    }

    static std::size_t NextPartId();
    static HolderBase& PartAt(std::size_t id, std::unique_ptr<HolderBase> (*make)());

    std::array<std::vector<Action>, static_cast<std::size_t>(Phase::Count)> phases_;
    std::vector<HolderBase*> parts_;
    std::vector<std::unique_ptr<HolderBase>> owned_;
    bool isEnding_ = false;
};

}  // namespace hearth
