/*
 * Cuts the values of flags out of a text and turns them into strings, numbers, directions and
 * people. Find does the searching; the getters for numbers and directions take its value through
 * GetString and hand it to a parser. Nothing is kept between calls.
 */
#include "story/screenplay/ActText.h"

#include <cmath>
#include <limits>

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"

namespace hearth::ActText {

namespace {

// The six signs between the two alphabets belong to them.
bool EndsValue(char sign, char next) {
    return sign == '-' && next >= 'A' && next <= 'z';
}

}  // namespace

std::optional<Found> Find(std::string_view text, std::string_view flag) {
    const std::size_t begin = text.find(flag);
    if (begin == text.npos) return std::nullopt;
    const std::size_t from = begin + flag.size();
    // Without a line break the count wraps round to a huge number, which substr cuts down to what
    // is left of the text.
    const std::string_view line = text.substr(from, text.find('\n', from) - from);
    // In "-p GardenGate -delay 0.5" the flag "-p" ends at 2 and the next hyphen lies 12 further
    // on: the value is "GardenGate", the end 2 + 12 + 2 = 16. The "-2" of a number ends nothing,
    // as a digit isn't in the range of letters.
    for (std::size_t i = 0; i + 1 < line.size(); ++i)
        if (EndsValue(line[i], line[i + 1])) return Found{Trim(line.substr(0, i)), begin, from + i + 2};
    return Found{Trim(line), begin, from + line.size()};
}

std::string GetString(std::string_view text, std::string_view flag) {
    const auto found = Find(text, flag);
    return found ? std::string(found->value) : "";
}

std::optional<int> TryGetInt(std::string_view text, std::string_view flag) {
    return ParseInt(GetString(text, flag));
}

int GetAbsInt(std::string_view text, std::string_view flag, int byDefault) {
    const std::optional<int> number = TryGetInt(text, flag);
    // The lowest int has no positive counterpart, and std::abs of it is undefined, so it gives the
    // default. -3 gives 3.
    const bool hasAbs = number && *number != std::numeric_limits<int>::min();
    return hasAbs ? std::abs(*number) : byDefault;
}

float GetAbsFloat(std::string_view text, std::string_view flag, float byDefault) {
    const std::optional<float> number = ParseFloat(GetString(text, flag));
    return number ? std::abs(*number) : byDefault;
}

std::optional<Vector3> GetLook(std::string_view text, std::string_view flag) {
    const std::vector<std::string> numbers = Words(GetString(text, flag));
    if (numbers.empty()) return std::nullopt;
    if (numbers.size() > 2) throw FormatError("more than two numbers in '" + std::string(text) + "'");
    // A single number leaves the other one at 0, and so does a word that isn't a number.
    const auto read = [&](std::size_t i) { return i < numbers.size() ? ParseFloat(numbers[i]).value_or(0) : 0; };
    return Vector3(read(0), 0, read(1));
}

std::vector<std::string> Words(std::string_view text) {
    std::vector<std::string> words;
    for (const std::string_view piece : Split(text, ','))
        for (const std::string_view word : Split(piece, ' '))
            if (!word.empty()) words.emplace_back(word);
    return words;
}

std::vector<CharacterId> ParseCharacters(std::string_view text) {
    std::vector<CharacterId> characters;
    for (const std::string_view piece : Split(text, ',')) {
        auto id = ParseEnum<CharacterId>(Trim(piece), Letters::AnyCase);
        // A number wins over a name. Order and repeated people are kept, since acts pair this list
        // with others by index.
        if (const auto number = ParseInt(piece)) id = static_cast<CharacterId>(*number);
        if (id && !EnumName(*id).empty()) characters.push_back(*id);
    }
    return characters;
}

}  // namespace hearth::ActText
