#pragma once

namespace hearth {

// The cell of a generator on the main board that can give something that an order still needs; easy orders first. -1
// when there is none.
int FindHelpfulGenerator();

}  // namespace hearth
