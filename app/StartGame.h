#pragma once

namespace hearth {

struct Options;

// Brings the game up in the engine that stands: its services, the server, the first scene.
void StartGame(const Options& options);

}  // namespace hearth
