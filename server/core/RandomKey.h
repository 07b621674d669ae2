#pragma once

#include <string>

namespace hearth::server {

// What nobody can guess, as a text of 64 letters and digits.
std::string RandomKey();

}  // namespace hearth::server
