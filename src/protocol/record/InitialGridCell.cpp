/*
 * Turns a cell's text into a key with state flags and back again; symbols are found wherever they
 * stand but written after the key in a fixed order.
 */
#include "protocol/record/InitialGridCell.h"

#include "engine/base/Text.h"

namespace hearth {

std::optional<InitialGridCell> InitialGridCell::Parse(std::string_view text) {
    InitialGridCell cell{.key = std::string(text)};
    // Blanks go from inside the key too, so a text of nothing but blanks is a free cell.
    std::erase_if(cell.key, [](char letter) { return letter == ' ' || (letter >= '\t' && letter <= '\r'); });
    if (cell.key.empty()) return std::nullopt;
    // Looks before it removes, as the answer would be lost afterwards.
    const auto takeOut = [&](std::string_view symbol) {
        const bool isThere = cell.key.find(symbol) != std::string::npos;
        cell.key = Replace(cell.key, symbol, "");
        return isThere;
    };
    cell.isLocked = takeOut(LockedSymbol);
    cell.isHidden = takeOut(HiddenSymbol);
    cell.isBubble = takeOut(BubbleSymbol);
    return cell;
}

std::string InitialGridCell::ToText() const {
    std::string text = key;
    if (isLocked) text += LockedSymbol;
    if (isHidden) text += HiddenSymbol;
    if (isBubble) text += BubbleSymbol;
    return text;
}

}  // namespace hearth
