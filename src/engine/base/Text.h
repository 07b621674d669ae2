#pragma once

#include <chrono>
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Clock.h"

namespace hearth {

// One value that can stand in a text: nothing, a text, a truth value, a number or a date.
class TextValue {
public:
    enum class Kind { None, Text, Flag, Whole, Real, Date };

    TextValue() : kind_(Kind::None) {}
    TextValue(std::nullptr_t) : kind_(Kind::None) {}
    TextValue(std::string_view text) : kind_(Kind::Text), text_(text) {}
    TextValue(const std::string& text) : TextValue(std::string_view(text)) {}
    TextValue(const char* text) : TextValue(std::string_view(text)) {}
    TextValue(bool flag) : kind_(Kind::Flag), whole_(flag) {}
    template <std::integral Number>
    TextValue(Number number) : kind_(Kind::Whole), whole_(static_cast<std::int64_t>(number)) {}
    TextValue(double number) : kind_(Kind::Real), real_(number) {}
    TextValue(float number) : kind_(Kind::Real), isSingle_(true), real_(number) {}
    // As a clock of that zone shows it: Clock::ZoneOffset() for the player's own.
    TextValue(DateTime date, std::chrono::minutes zone = std::chrono::minutes(0))
        : kind_(Kind::Date), zone_(zone), whole_(date.time_since_epoch().count()) {}

    bool IsNone() const { return kind_ == Kind::None; }
    // As it stands in "{0}" or, with a format, in "{0:format}": "0.00", "0.#", "N0", "G3", "D2", "X8", "yyyy-MM-dd
    // HH:mm:ss.fffzzz".
    std::string ToText(std::string_view format = {}) const;

private:
    Kind kind_;
    bool isSingle_ = false;
    std::chrono::minutes zone_{0};
    std::int64_t whole_ = 0;
    double real_ = 0;
    std::string_view text_;
};

// Puts the values into "{0}", "{1:0.00}"; doubled braces stand for themselves, nothing prints as an empty text, truth
// values as "True" and "False". Throws FormatError for a malformed format or a number without a value.
std::string Format(std::string_view format, std::initializer_list<TextValue> values);

template <class... Values>
std::string Format(std::string_view format, const Values&... values) {
    return Format(format, std::initializer_list<TextValue>{TextValue(values)...});
}

// For a format that came from a server or a translation: a malformed one comes back as it is.
std::string FormatOrPlain(std::string_view format, std::initializer_list<TextValue> values);

template <class... Values>
std::string FormatOrPlain(std::string_view format, const Values&... values) {
    return FormatOrPlain(format, std::initializer_list<TextValue>{TextValue(values)...});
}

// Numbers without a locale. The shortest text that reads back as the same number.
std::string ToText(double number);
std::string ToText(float number);

// The whole text must be the number; white space around it is allowed. None for anything else, also out of range.
std::optional<std::int32_t> ParseInt(std::string_view text);
std::optional<std::int64_t> ParseLong(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);

std::string_view Trim(std::string_view text);
// For logs: a line break in what came from outside would forge a line there.
std::string OneLine(std::string text);
// All pieces, empty ones too; they point into `text`.
std::vector<std::string_view> Split(std::string_view text, char separator);
std::string Replace(std::string_view text, std::string_view old, std::string_view replacement);
// For names and keys: only the letters A to Z have two cases.
constexpr char LowerCase(char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
}
std::string LowerCase(std::string_view text);
bool EqualsIgnoreCase(std::string_view a, std::string_view b);

}  // namespace hearth
