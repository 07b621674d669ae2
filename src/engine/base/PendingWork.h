#pragma once

#include <stop_token>
#include <utility>

namespace hearth {

// Something outside of the game's frames that it waits for: an exchange with a server, a job of another thread. A
// headless run steps its held clock as fast as it can and would time out whatever takes real time. So while this object
// lives, that clock waits for it, or keeps to real time when the other side isn't ours to wait for.
//
// Any thread may make one and let it go. Hand over the result first (MainThread::Run) and let go then: the next frame
// has the result, however long it really took.
class PendingWork {
public:
    enum class Pace { ClockWaits, RealTime };

    explicit PendingWork(Pace pace);
    ~PendingWork();
    PendingWork(const PendingWork&) = delete;
    PendingWork& operator=(const PendingWork&) = delete;

    // Whoever steps a held clock calls this before each step: it returns when the clock may move on by so much.
    static void AwaitTurn(double step);

    // For the other side of such work, on a thread of its own: to be slow in game time. Meanwhile the clock goes on,
    // and stops again when the time has come. False when it was told to stop before.
    static bool Sleep(double seconds, std::stop_token stop = {});

private:
    Pace pace_;
};

}  // namespace hearth
