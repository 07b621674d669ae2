#include "engine/system/Application.h"

#include <cstdlib>  // says whose library this is
#ifdef __GLIBC__
#include <malloc.h>
#endif

#include "engine/frame/Engine.h"
#include "engine/system/Preferences.h"

namespace hearth {

Application& Application::Get() {
    return Engine::Part<Application>();
}

void Application::SetFocus(bool hasFocus) {
    if (hasFocus == hasFocus_) return;
    hasFocus_ = hasFocus;
    if (hasFocus)
        FocusGained.RaiseGuarded("focus gained");
    else
        FocusLost.RaiseGuarded("focus lost");
}

void Application::SetPaused(bool isPaused) {
    if (isPaused == isPaused_) return;
    isPaused_ = isPaused;
    if (isPaused) {
        Paused.RaiseGuarded("paused");
        Saving.RaiseGuarded("saving");
        Preferences::Get().Save();
    } else {
        Resumed.RaiseGuarded("resumed");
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
    Quitting.RaiseGuarded("quitting");
    Saving.RaiseGuarded("saving");
    Preferences::Get().Save();
}

}  // namespace hearth
