/*
 * Turns one parameter of the configuration into DurationSubtractions. The text holds pairs of
 * seconds, the pairs parted by semicolons and the two numbers by a comma; the constructor finds it
 * by its name, and without it the list stays empty.
 */
#include "data/resources/SceneParamsTable.h"

#include <algorithm>

#include "core/logging/ErrorReporter.h"
#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace hearth {

namespace {

std::vector<std::string_view> Pieces(std::string_view text, char separator) {
    std::vector<std::string_view> pieces = Split(text, separator);
    // Empty pieces go, so a separator at the end or a doubled one does no harm.
    std::erase(pieces, std::string_view());
    return pieces;
}

float Seconds(std::string_view text) {
    const auto seconds = ParseFloat(text);
    if (!seconds) throw FormatError("\"" + std::string(text) + "\" is no number of seconds");
    return *seconds;
}

// "5,1; 10,3" gives {10, 3}, {5, 1}. A piece that hasn't exactly two parts is passed over, but a
// part that is no number throws and so costs the whole list.
std::vector<std::pair<float, float>> ParseSubtractions(std::string_view text) {
    std::vector<std::pair<float, float>> pairs;
    // The pieces are views into this string, so it has to outlive the loop.
    const std::string packed = Replace(text, " ", "");
    for (const std::string_view piece : Pieces(packed, ';')) {
        const std::vector<std::string_view> parts = Pieces(piece, ',');
        if (parts.size() == 2) pairs.emplace_back(Seconds(parts[0]), Seconds(parts[1]));
    }
    std::ranges::sort(pairs, std::greater());
    return pairs;
}

}  // namespace

SceneParamsTable::SceneParamsTable(const std::map<std::string, std::string>& parameters) {
    const std::string name = "world.minAnimationDurationAndSubtractSeconds";
    const auto found = parameters.find(name);
    if (found == parameters.end()) return;
    try {
        DurationSubtractions = ParseSubtractions(found->second);
    } catch (const Error& error) {
        ErrorReporter::ReportException(error, false);
        LogError(std::string(error.what()) + "\n" + error.Trace());
    }
}

}  // namespace hearth
