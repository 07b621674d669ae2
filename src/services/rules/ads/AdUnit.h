#pragma once

#include <string>

#include "engine/system/outside/AdMediation.h"

namespace hearth {

// Keeps one advertisement of a kind at hand, so that it can begin at once when it is wanted: after one was shown the
// next is loaded, and when there is none to be had it asks again, less and less often. The game is silent while one
// covers the screen.
class AdUnit {
public:
    AdUnit(AdKind kind, std::string id);

    void Load();  // nothing when one is there
    bool IsReady() const;
    // Ends with the event Hidden or DisplayFailed of the mediation.
    void Show(const std::string& placementName);

private:
    void OnLoadFailed(const AdReport& report);

    AdMediation& mediation_;
    const AdKind kind_;
    const std::string id_;
    int failures_ = 0;  // in a row
};

}  // namespace hearth
