/*
 * Makes the engine's parts when they are first asked for and runs the work hooked into each phase,
 * frame by frame. The engine enters itself in `current`, through which Get() and the parts find
 * it. A part is looked up by its type's number in parts_, while owned_ keeps the order in which
 * parts were finished, so that they can be freed backwards.
 */
#include "engine/frame/Engine.h"

#include "engine/base/Clock.h"
#include "engine/base/Error.h"
#include "engine/base/Guard.h"
#include "engine/base/PendingWork.h"
#include "engine/system/MainThread.h"

namespace hearth {

namespace {

Engine* current = nullptr;

// Must keep the order of Phase, as the phase's number is the index.
const char* NameOf(std::size_t phase) {
    static constexpr const char* names[] = {"input",  "pointer",      "physics",    "start",      "frame",
                                            "tweens", "routines",     "animation",  "late frame", "layout",
                                            "draw",   "end of frame", "destruction"};
    return names[phase];
}

}  // namespace

Engine::Engine() {
    if (current) throw Error("an engine runs already");
    current = this;
    // Hooked in before any part exists, so these jobs come first in the input phase.
    At(Phase::Input, &MainThread::RunJobs);
}

Engine::~Engine() {
    isEnding_ = true;
    while (!owned_.empty()) {
        // A part's destructor may still ask for older parts, never for itself or younger ones.
        const std::unique_ptr<HolderBase> youngest = std::move(owned_.back());
        owned_.pop_back();
    }
    MainThread::DropJobs();
    // Last, so that destructors of parts can still reach the engine through Get().
    current = nullptr;
}

Engine& Engine::Get() {
    if (!current) throw NullReferenceError("no engine runs");
    return *current;
}

bool Engine::Exists() {
    return current != nullptr;
}

std::size_t Engine::NextPartId() {
    // Counted once per type for the whole program: a later engine uses the same numbers with a
    // list of its own.
    static std::size_t next = 0;
    return next++;
}

Engine::HolderBase& Engine::PartAt(std::size_t id, std::unique_ptr<HolderBase> (*make)()) {
    Engine& engine = Get();
    if (id >= engine.parts_.size()) engine.parts_.resize(id + 1, nullptr);
    if (!engine.parts_[id]) {
        // Parts that the constructor asks for are finished first, and so are freed after this one.
        // This one is entered only afterwards, so two constructors must not ask for each other.
        // The list may have grown meanwhile, hence the index below.
        std::unique_ptr<HolderBase> part = make();  // which may ask for others
        engine.parts_[id] = part.get();
        engine.owned_.push_back(std::move(part));
    }
    return *engine.parts_[id];
}

void Engine::At(Phase phase, Action work) {
    phases_[static_cast<std::size_t>(phase)].push_back(std::move(work));
}

void Engine::RunFrame(double heldStep) {
    Clock::Get().BeginFrame(heldStep);
    for (std::size_t phase = 0; phase < phases_.size(); ++phase)
        for (std::size_t i = 0; i < phases_[phase].size(); ++i)  // a part may hook itself in while its phase runs
            Guard([&] { phases_[phase][i](); }, [&] { return std::string("engine, ") + NameOf(phase); });
}

void Engine::RunFor(double seconds, double step) {
    // A thousandth of a step is taken off, so that sums of 1/60 which fall just short of 1 don't
    // add a 61st frame to one second.
    const double end = Clock::Get().UnscaledTime() + seconds - step * 1e-3;
    while (Clock::Get().UnscaledTime() < end) {
        PendingWork::AwaitTurn(step);
        RunFrame(step);
    }
}

}  // namespace hearth
