#pragma once

#include "core/Ticker.h"

namespace hearth {

// How the player comes to the gift marathon: a button at home with the time that is left, and a window that opens when
// one begins and after the log-in.
class MarathonWays : public ITickable {
public:
    void Init();
    void Tick(float deltaTime) override;

    // One of the windows that greet the player.
    void ShowMarathonPopupOrNext();

private:
    void OnBegun();
    void UpdateMetaButton();

    double nextRefresh_ = 0;  // in real time
};

}  // namespace hearth
