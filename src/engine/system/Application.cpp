#include "engine/system/Application.h"

#include <cstdlib>  // says whose library this is
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/frame/Engine.h"
#include "engine/system/Preferences.h"

namespace hearth {

Application::Application() {
#ifdef __GLIBC__
    // Large buffers, most of them pictures, go back to the machine as soon as they are freed. By itself glibc begins to
    // keep them once it has seen a few, and their places stay half empty.
    constexpr int LargeBuffer = 1 << 20;
    mallopt(M_MMAP_THRESHOLD, LargeBuffer);
#endif
}

Application& Application::Get() {
    return Engine::Part<Application>();
}

void Application::SetFocus(bool hasFocus) {
    if (hasFocus == hasFocus_) return;
    hasFocus_ = hasFocus;
    if (hasFocus)
        FocusGained.Raise();
    else
        FocusLost.Raise();
}

void Application::SetPaused(bool isPaused) {
    if (isPaused == isPaused_) return;
    isPaused_ = isPaused;
    if (isPaused) {
        Paused.Raise();
        Saving.Raise();
        Preferences::Get().Save();
    } else {
        Resumed.Raise();
    }
}

void Application::ReturnMemory() const {
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

void Application::End() {
    if (hasEnded_) return;
    hasEnded_ = true;
    Quitting.Raise();
    Saving.Raise();
    Preferences::Get().Save();
}

}  // namespace hearth
