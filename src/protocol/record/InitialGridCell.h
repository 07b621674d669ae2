#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace hearth {

// A cell of a board as it is before anybody has played there. Designers write it as the item's key with a symbol for
// each of its states, "TOOLS_2🕸📦".
struct InitialGridCell {
    static constexpr std::string_view LockedSymbol = "🕸", HiddenSymbol = "📦", BubbleSymbol = "🎈";

    // None for an empty text: a free cell.
    static std::optional<InitialGridCell> Parse(std::string_view text);
    std::string ToText() const;

    std::string key;
    bool isLocked = false, isBubble = false, isHidden = false;
};

}  // namespace hearth
