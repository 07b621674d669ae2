/*
 * Turns values into text, and text back into numbers, without a locale. Format walks a format
 * string and hands what stands in each placeholder to TextValue::ToText, which chooses by the
 * value's kind. Numbers with a format mostly become Digits, decimal characters with the place of
 * their point, and are rounded, padded and grouped there and not in binary. General writes Digits
 * plainly or with an exponent, Fixed with a set range of decimals. A number format that
 * WholeByFormat or NumberByFormat can't read as a letter with a width ends up in ByPattern, which
 * takes any text.
 */
#include "engine/base/Text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

#include "engine/base/Error.h"

namespace hearth {

namespace {

// A finite number as its shortest exact digits: 0.digits × 10^point.
struct Digits {
    bool isNegative = false;
    std::string digits;
    // 1250 is held as "125" with point 4, and 0.05 as "5" with point -1.
    int point = 0;

    // Halves go away from zero.
    void RoundTo(int decimals) {
        // How many digits stay. 2.345 has point 1, so two decimals keep three digits, and the 5
        // behind them makes it 2.35. Below zero the number starts too far behind the last wanted
        // decimal to be rounded up, as 0.04 does for none.
        const int keep = point + decimals;
        if (keep >= static_cast<int>(digits.size())) return;
        const bool up = keep >= 0 && digits[static_cast<std::size_t>(keep)] >= '5';
        digits.resize(static_cast<std::size_t>(std::max(keep, 0)));
        if (up) {
            // The carry runs left over the nines. If it gets past the front, a new 1 goes there
            // and the point moves: 9.99 to one decimal becomes "100" with point 2, which is 10.
            std::size_t i = digits.size();
            while (i > 0 && digits[i - 1] == '9') digits[--i] = '0';
            if (i > 0) {
                ++digits[i - 1];
            } else {
                digits.insert(digits.begin(), '1');
                ++point;
            }
        }
        while (!digits.empty() && digits.back() == '0') digits.pop_back();
        // Rounded away to nothing: with its sign kept, -0.04 without decimals would print as "-0".
        if (digits.empty()) {
            isNegative = false;
            point = 0;
        }
    }
    // Places outside the stored digits read as zeros, so callers can walk through the gap in 0.05
    // or to the end of 1200 without a check.
    char At(int place) const {  // place 0 is the first digit after the point's position in `digits`
        return place < 0 || place >= static_cast<int>(digits.size()) ? '0' : digits[static_cast<std::size_t>(place)];
    }
};

// Expects the scientific form of std::to_chars, which has an exponent in every case. The example
// gives the digits "125" and the power 3. The point is one more than the power, because it stands
// before the first digit here and behind it there.
Digits DigitsOf(std::string_view text) {  // "-1.25e+03"
    Digits result;
    if (text.front() == '-') {
        result.isNegative = true;
        text.remove_prefix(1);
    }
    const std::size_t e = text.find('e');
    for (const char c : text.substr(0, e))
        if (c != '.') result.digits += c;
    std::string_view exponent = text.substr(e + 1);
    // std::from_chars accepts a minus but no plus.
    if (exponent.front() == '+') exponent.remove_prefix(1);
    int power = 0;
    std::from_chars(exponent.data(), exponent.data() + exponent.size(), power);
    result.point = power + 1;
    while (!result.digits.empty() && result.digits.back() == '0') result.digits.pop_back();
    if (result.digits.empty()) result.point = 0;
    return result;
}

template <class Number>
Digits DigitsOf(Number number) {
    char buffer[64];
    // Without a precision this writes the fewest digits that read back as the same Number. So the
    // type matters: 0.1f gives "1e-01", but widened to double first it would show the digits of
    // its rounding error.
    const auto end = std::to_chars(buffer, buffer + sizeof(buffer), number, std::chars_format::scientific).ptr;
    return DigitsOf(std::string_view(buffer, static_cast<std::size_t>(end - buffer)));
}

// As many digits as tell every double from its neighbours, also those that the shortest form leaves out.
Digits AllDigitsOf(double number) {
    char buffer[64];
    // 16 decimals and the digit before them make 17.
    const auto end = std::to_chars(buffer, buffer + sizeof(buffer), number, std::chars_format::scientific, 16).ptr;
    return DigitsOf(std::string_view(buffer, static_cast<std::size_t>(end - buffer)));
}

// Plain up to that many digits before the point, else with an exponent.
std::string General(const Digits& value, int largestPlain) {
    std::string text = value.isNegative ? "-" : "";
    if (value.digits.empty()) return text + "0";
    // 0.0001 has point -3 and stays plain; 0.00001 has point -4 and becomes "1E-05".
    if (value.point > largestPlain || value.point <= -4) {
        text += value.digits.front();
        if (value.digits.size() > 1) text += "." + value.digits.substr(1);
        const int power = value.point - 1;
        const std::string digits = std::to_string(std::abs(power));
        return text + (power < 0 ? "E-" : "E+") + (digits.size() < 2 ? "0" : "") + digits;
    }
    if (value.point <= 0) text += "0";
    for (int i = 0; i < value.point; ++i) text += value.At(i);
    if (static_cast<int>(value.digits.size()) > value.point) {
        text += '.';
        // For 0.05 this starts at place -1, where At supplies the zero behind the point.
        for (int i = value.point; i < static_cast<int>(value.digits.size()); ++i) text += value.At(i);
    }
    return text;
}

template <class Number>
std::string Shortest(Number number) {
    if (std::isnan(number)) return "NaN";
    if (std::isinf(number)) return number > 0 ? "Infinity" : "-Infinity";
    // A float gets an exponent from 1E+07 on, a double from 1E+15 on.
    return General(DigitsOf(number), sizeof(Number) == sizeof(float) ? 7 : 15);
}

void GroupThousands(std::string& wholePart) {
    // From the right, so that an insertion doesn't shift the places still to come. The sign must
    // not be in the text yet, or "-123456" would become "-,123,456".
    for (int i = static_cast<int>(wholePart.size()) - 3; i > 0; i -= 3)
        wholePart.insert(static_cast<std::size_t>(i), ",");
}

std::string Fixed(Digits value, int minWhole, int minDecimals, int maxDecimals, bool isGrouped) {
    // Rounding comes first because it can move the point: 999.5 without decimals needs four whole
    // digits.
    value.RoundTo(maxDecimals);
    std::string whole;
    // Starts at a negative place when there are fewer whole digits than minWhole, and At fills in
    // zeros: 7 with a minWhole of 3 starts at -2 and gives "007". With a minWhole of 0, 0.5 has no
    // whole part and prints as ".5".
    for (int i = std::min(0, value.point - minWhole); i < value.point; ++i) whole += value.At(i);
    while (static_cast<int>(whole.size()) < minWhole) whole.insert(whole.begin(), '0');
    if (isGrouped) GroupThousands(whole);
    std::string decimals;
    for (int i = 0; i < maxDecimals; ++i) {
        const int place = value.point + i;
        // Decimals up to minDecimals are written in any case, later ones only while digits are
        // left: 1.5 with one to three decimals stays "1.5".
        if (i >= minDecimals && place >= static_cast<int>(value.digits.size())) break;
        decimals += value.At(place);
    }
    return (value.isNegative ? "-" : "") + whole + (decimals.empty() ? "" : "." + decimals);
}

// A pattern such as "0.00", "#,##0.0#" with free text around it.
std::string ByPattern(const Digits& value, std::string_view pattern) {
    const std::size_t first = pattern.find_first_of("0#.");
    // Nothing marks a place for the number, so the pattern is the whole result.
    if (first == std::string_view::npos) return std::string(pattern);
    const std::size_t last = pattern.find_last_of("0#.") + 1;
    const std::string_view core = pattern.substr(first, last - first);
    const std::size_t point = std::min(core.find('.'), core.size());
    const std::string_view whole = core.substr(0, point);
    const std::string_view decimals = point < core.size() ? core.substr(point + 1) : std::string_view();
    // Counts from the first 0 on and skips commas. "#,##0.0#" asks for at least one whole digit
    // and one or two decimals, and its comma turns on the grouping: 1234.5 gives "1,234.5".
    const int minWhole = whole.find('0') == std::string_view::npos
                             ? 0
                             : static_cast<int>(std::count_if(whole.begin() + static_cast<long>(whole.find('0')),
                                                              whole.end(), [](char c) { return c != ','; }));
    const std::size_t lastZero = decimals.rfind('0');
    // The sign comes from Fixed and so stands behind the leading text: -5 by "x0" is "x-5".
    return std::string(pattern.substr(0, first)) +
           Fixed(value, minWhole, lastZero == std::string_view::npos ? 0 : static_cast<int>(lastZero) + 1,
                 static_cast<int>(decimals.size()), whole.find(',') != std::string_view::npos) +
           std::string(pattern.substr(last));
}

// Handles X and D, with a width that is a number or left out. An empty result tells the caller to
// try something else. The format must not be empty.
std::string WholeByFormat(std::int64_t number, std::string_view format) {
    const char letter = format.front();
    const std::optional<int> width = format.size() > 1 ? ParseInt(format.substr(1)) : std::optional<int>(0);
    if ((letter == 'X' || letter == 'x') && width) {
        char buffer[20];
        const auto bits =
            number < 0 && number >= INT32_MIN ? static_cast<std::uint32_t>(number) : static_cast<std::uint64_t>(number);
        std::string text(buffer, std::to_chars(buffer, buffer + sizeof(buffer), bits, 16).ptr);
        if (letter == 'X')
            std::transform(text.begin(), text.end(), text.begin(),
                           [](char c) { return c >= 'a' ? static_cast<char>(c - 32) : c; });
        return std::string(static_cast<std::size_t>(std::max<int>(0, *width - static_cast<int>(text.size()))), '0') +
               text;
    }
    if ((letter == 'D' || letter == 'd') && width) {
        std::string text = std::to_string(number);
        // The sign doesn't count towards the width: -5 by "D3" is "-005".
        const std::size_t sign = number < 0;
        if (static_cast<int>(text.size() - sign) < *width)
            text.insert(sign, static_cast<std::size_t>(*width) - (text.size() - sign), '0');
        return text;
    }
    return {};
}

std::string NumberByFormat(const Digits& value, std::string_view format) {
    const char letter = format.front();
    if (letter == 'N' || letter == 'n' || letter == 'F' || letter == 'f') {
        // Two decimals unless told otherwise: 1234.5 by "N" is "1,234.50". If the rest is no
        // number from 0 to 29, the format is taken as a pattern, as with "Floor 0".
        const std::optional<int> decimals = format.size() > 1 ? ParseInt(format.substr(1)) : std::optional<int>(2);
        if (decimals && *decimals >= 0 && *decimals < 30)
            return Fixed(value, 1, *decimals, *decimals, letter == 'N' || letter == 'n');
    }
    return ByPattern(value, format);
}

// The time's distance from UTC: "+3", "+03" or "+03:00".
std::string ZoneByFormat(std::chrono::minutes zone, int letters) {
    // The sign comes from the whole offset and the parts from its absolute value, so half an hour
    // behind UTC is "-00:30".
    const auto minutes = std::abs(zone.count());
    std::string text = (zone.count() < 0 ? "-" : "+") + WholeByFormat(minutes / 60, letters == 1 ? "D1" : "D2");
    if (letters > 2) text += ":" + WholeByFormat(minutes % 60, "D2");
    return text;
}

std::string DateByFormat(DateTime date, std::chrono::minutes zone, std::string_view format) {
    using namespace std::chrono;
    date += zone;
    // Rounds down and not towards zero, so that a time before the epoch falls into its own day and
    // its time of day isn't negative.
    const auto day = floor<days>(date);
    const year_month_day calendar(day);
    const hh_mm_ss<Ticks> time(date - day);
    const auto hour = time.hours().count();
    const std::int64_t fraction = time.subseconds().count();
    std::string text;
    for (std::size_t i = 0; i < format.size();) {
        const char letter = format[i];
        // A run of one letter is one field, and its length is the least number of digits: "yyyy"
        // gives four, "d" no more than the day needs.
        std::size_t end = i;
        while (end < format.size() && format[end] == letter) ++end;
        const int count = static_cast<int>(end - i);
        // Stays negative for characters without a meaning here, which are then copied as they are.
        std::int64_t value = -1;
        switch (letter) {
            case 'y':
                value = count <= 2 ? int(calendar.year()) % 100 : int(calendar.year());
                break;
            case 'M':
                value = unsigned(calendar.month());
                break;
            case 'd':
                value = unsigned(calendar.day());
                break;
            case 'H':
                value = hour;
                break;
            case 'h':
                value = hour % 12 == 0 ? 12 : hour % 12;
                break;
            case 'm':
                value = time.minutes().count();
                break;
            case 's':
                value = time.seconds().count();
                break;
            case 'f': {
                // Adding ten million keeps the leading zeros: a fraction of 50000 becomes
                // "0050000", of which "fff" shows "005". The rest is cut off, not rounded.
                std::string digits = std::to_string(10'000'000 + fraction).substr(1);
                text += digits.substr(0, static_cast<std::size_t>(std::min(count, 7)));
                i = end;
                continue;
            }
            case 'z':
                text += ZoneByFormat(zone, count);
                i = end;
                continue;
            default:
                break;
        }
        if (value < 0)
            text.append(format.substr(i, end - i));
        else
            text += WholeByFormat(value, "D" + std::to_string(count));
        i = end;
    }
    return text;
}

template <class Number>
std::optional<Number> Parse(std::string_view text) {
    text = Trim(text);
    // std::from_chars refuses a plus, so it is taken off here. In "+-5" it stays, which makes that
    // text fail.
    if (text.size() > 1 && text.front() == '+' && text[1] != '-') text.remove_prefix(1);
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // std::from_chars stops at the first character it can't use; "12px" is refused because the end
    // wasn't reached.
    if (text.empty() || error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

}  // namespace

std::string TextValue::ToText(std::string_view format) const {
    switch (kind_) {
        case Kind::None:
            return {};
        case Kind::Text:
            return std::string(text_);
        case Kind::Flag:
            return whole_ ? "True" : "False";
        case Kind::Whole: {
            if (format.empty()) return std::to_string(whole_);
            if (std::string text = WholeByFormat(whole_, format); !text.empty()) return text;
            Digits value;
            value.isNegative = whole_ < 0;
            // From the decimal text and not by way of a double, which can't hold every whole
            // number above 2^53.
            value.digits = std::to_string(whole_).substr(whole_ < 0);
            value.point = static_cast<int>(value.digits.size());
            return NumberByFormat(value, format);
        }
        case Kind::Real:
            // NaN and the infinities have no digits to arrange, so they ignore the format.
            if (format.empty() || !std::isfinite(real_))
                return isSingle_ ? hearth::ToText(static_cast<float>(real_)) : hearth::ToText(real_);
            if (const std::optional<int> digits = ParseInt(format.substr(1)); format.front() == 'G' && digits) {
                Digits value = AllDigitsOf(real_);
                // Subtracting the point makes RoundTo keep that many digits in all. 1234.5 by "G3"
                // keeps "123", and as its point 4 is above 3 it prints as "1.23E+03".
                value.RoundTo(*digits - value.point);
                return General(value, *digits);
            }
            // Back to float first, so that the shortest digits are those of the number that was
            // passed in.
            return NumberByFormat(isSingle_ ? DigitsOf(static_cast<float>(real_)) : DigitsOf(real_), format);
        case Kind::Date:
            return DateByFormat(DateTime(Ticks(whole_)), zone_, format.empty() ? "yyyy-MM-dd HH:mm:ss" : format);
    }
    return {};
}

std::string Format(std::string_view format, std::initializer_list<TextValue> values) {
    std::string text;
    for (std::size_t i = 0; i < format.size(); ++i) {
        const char c = format[i];
        if (c != '{' && c != '}') {
            text += c;
        } else if (i + 1 < format.size() && format[i + 1] == c) {
            // "{{0}}" comes out as "{0}", without a value put in.
            text += c;
            ++i;
        } else {
            // A closing brace that belongs to a placeholder is skipped along with it below, so a
            // single one met here has no partner.
            const std::size_t end = c == '{' ? format.find('}', i) : std::string_view::npos;
            if (end == std::string_view::npos)
                throw FormatError("a brace without its other half in \"" + std::string(format) + "\"");
            const std::string_view inside = format.substr(i + 1, end - i - 1);
            // The first colon alone splits, so "{0:HH:mm}" keeps its second one for the date.
            const std::size_t colon = std::min(inside.find(':'), inside.size());
            const std::optional<int> index = ParseInt(inside.substr(0, colon));
            if (!index || *index < 0 || *index >= static_cast<int>(values.size()))
                throw FormatError("no value for {" + std::string(inside) + "} in \"" + std::string(format) + "\"");
            text +=
                values.begin()[*index].ToText(colon < inside.size() ? inside.substr(colon + 1) : std::string_view());
            i = end;
        }
    }
    return text;
}

std::string FormatOrPlain(std::string_view format, std::initializer_list<TextValue> values) {
    try {
        // Other exceptions than FormatError pass through. Text that was put together before the
        // error is dropped.
        return Format(format, values);
    } catch (const FormatError&) {
        return std::string(format);
    }
}

std::string ToText(double number) {
    return Shortest(number);
}
std::string ToText(float number) {
    return Shortest(number);
}

std::optional<std::int32_t> ParseInt(std::string_view text) {
    return Parse<std::int32_t>(text);
}
std::optional<std::int64_t> ParseLong(std::string_view text) {
    return Parse<std::int64_t>(text);
}
std::optional<double> ParseDouble(std::string_view text) {
    return Parse<double>(text);
}
std::optional<float> ParseFloat(std::string_view text) {
    return Parse<float>(text);
}

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const std::size_t first = text.find_first_not_of(blanks);
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

// Each character is replaced by itself, so the length stays and "\r\n" becomes two blanks.
std::string OneLine(std::string text) {
    for (char& letter : text)
        if (letter == '\n' || letter == '\r') letter = ' ';
    return text;
}

// Gives at least one piece: an empty text gives one empty piece, and "a," gives "a" and an empty
// one.
std::vector<std::string_view> Split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    for (;;) {
        const std::size_t end = text.find(separator);
        pieces.push_back(text.substr(0, end));
        if (end == std::string_view::npos) return pieces;
        text.remove_prefix(end + 1);
    }
}

std::string Replace(std::string_view text, std::string_view old, std::string_view replacement) {
    std::string result;
    for (;;) {
        // An empty `old` would be found at the start again and again without moving on, so it
        // counts as not found and the text comes back unchanged.
        const std::size_t found = old.empty() ? std::string_view::npos : text.find(old);
        result += text.substr(0, found);
        if (found == std::string_view::npos) return result;
        result += replacement;
        // The search goes on behind the match and doesn't look at the replacement, so putting "aa"
        // for "a" comes to an end.
        text.remove_prefix(found + old.size());
    }
}

std::string LowerCase(std::string_view text) {
    std::string lower(text);
    for (char& letter : lower) letter = LowerCase(letter);
    return lower;
}

// Bytes other than A to Z, such as those of accented letters in UTF-8, must match exactly.
bool EqualsIgnoreCase(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char x, char y) { return LowerCase(x) == LowerCase(y); });
}

}  // namespace hearth
