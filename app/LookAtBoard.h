#pragma once

namespace hearth {

// The board as somebody sees it who has played for a while, with something of every kind on it. It can be played on; no
// server is asked, and nothing is kept.
void LookAtBoard();

}  // namespace hearth
