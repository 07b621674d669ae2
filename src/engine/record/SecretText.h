#pragma once

#include <string>

namespace hearth {

// A text that no log may show: a token, a key. It travels and is stored like any other; LogText prints a mask for it.
struct SecretText : std::string {
    using std::string::string;
    using std::string::operator=;
    SecretText() = default;
    SecretText(std::string text) : std::string(std::move(text)) {}
};

}  // namespace hearth
