#include "app/StartGame.h"

#include "app/Look.h"
#include "app/Options.h"
#include "engine/base/Log.h"

namespace hearth {

void StartGame(const Options& options) {
    NotYet("the start of the game");
    Look("logo");
}

}  // namespace hearth
