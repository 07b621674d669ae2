#include "engine/base/Suggestion.h"

#include <algorithm>
#include <numeric>

#include "engine/base/Text.h"

namespace hearth {

namespace {

// How many letters must be put in, taken out or changed to make one name of the other; case does not count.
std::size_t Distance(std::string_view a, std::string_view b) {
    std::vector<std::size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (std::size_t i = 0; i < a.size(); ++i) {
        std::size_t diagonal = row[0];
        row[0] = i + 1;
        for (std::size_t j = 0; j < b.size(); ++j) {
            const std::size_t changed = diagonal + (LowerCase(a[i]) != LowerCase(b[j]));
            diagonal = row[j + 1];
            row[j + 1] = std::min({changed, row[j] + 1, diagonal + 1});
        }
    }
    return row.back();
}

// Names that are told apart by their numbers are meant as they stand.
bool DifferInNumbersOnly(std::string_view a, std::string_view b) {
    const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
    std::string words[] = {std::string(a), std::string(b)};
    for (std::string& text : words) std::erase_if(text, isDigit);
    return words[0] == words[1];
}

}  // namespace

std::string Suggestion(std::string_view unknown, const std::vector<std::string_view>& known) {
    const auto closer = [&](std::string_view a, std::string_view b) {
        return Distance(unknown, a) < Distance(unknown, b);
    };
    const auto best = std::min_element(known.begin(), known.end(), closer);
    // Long names are alike in much that says nothing: item.PICNIC_1.name, item.PAINT_1.name.
    const std::size_t most = std::clamp<std::size_t>((unknown.size() + 1) / 3, 1, 3);
    if (best == known.end() || Distance(unknown, *best) > most) return {};
    if (DifferInNumbersOnly(unknown, *best)) return {};
    return ", did you mean \"" + std::string(*best) + "\"?";
}

}  // namespace hearth
