#pragma once

namespace hearth {

// Where no store stands behind the game, the player is asked whether the pretended purchase goes through, and reads
// that it is one.
void AskBeforeTestPurchases();

}  // namespace hearth
