/*
 * Reads the written forms of vectors, ranges, colours, curves and eases. ReadNumbers splits at
 * commas and serves vectors and ranges; a curve reads each point as a Vector2, and an ease that is
 * no known name is read as a curve. Each ReadValue assigns its result only after the whole text
 * was accepted, so the value stays as it was when the answer is false.
 */
#include "engine/content/FieldTypes.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/record/Enum.h"

namespace hearth {

namespace {

// From one number up to as many as `values` has; how many there were, 0 when anything else stands there.
template <std::size_t N>
std::size_t ReadNumbers(std::string_view text, float (&values)[N]) {
    const std::vector<std::string_view> words = Split(text, ',');
    if (words.size() > N) return 0;
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::optional<float> number = ParseFloat(words[i]);
        if (!number) return 0;
        values[i] = *number;
    }
    return words.size();
}

}  // namespace

bool ReadValue(std::string_view text, Vector2& value) {
    float numbers[2];
    if (ReadNumbers(text, numbers) != 2) return false;
    value = {numbers[0], numbers[1]};
    return true;
}

bool ReadValue(std::string_view text, Vector3& value) {
    float numbers[3] = {};
    // With two numbers z keeps the 0 from above: "20,-5" gives (20, -5, 0).
    if (ReadNumbers(text, numbers) < 2) return false;
    value = {numbers[0], numbers[1], numbers[2]};
    return true;
}

bool ReadValue(std::string_view text, Range& value) {
    float ends[2];
    const std::size_t count = ReadNumbers(text, ends);
    // A single number serves as both ends: "0.5" gives 0.5 to 0.5.
    if (count > 0) value = {ends[0], ends[count - 1]};
    return count > 0;
}

bool ReadValue(std::string_view text, Color& value) {
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
    float parts[4] = {0, 0, 0, 1};
    for (std::size_t i = 1; i < text.size(); i += 2) {
        int byte = 0;
        const auto [end, error] = std::from_chars(text.data() + i, text.data() + i + 2, byte, 16);
        // from_chars takes a minus sign and stops at the first character that is no hex digit, so
        // pairs like "-5" and "5g" have to be refused here.
        if (error != std::errc() || end != text.data() + i + 2 || byte < 0) return false;
        // Offsets 1, 3, 5 and 7 fall on parts 0 to 3; alpha stays 1 when there are only six
        // digits.
        parts[i / 2] = static_cast<float>(byte) / 255;
    }
    value = {parts[0], parts[1], parts[2], parts[3]};
    return true;
}

bool ReadValue(std::string_view text, Curve& value) {
    Curve curve;
    for (const std::string_view word : Split(Trim(text), ' ')) {
        Vector2 point;
        // x must grow from point to point: "0,0 0,1" is refused.
        if (!ReadValue(word, point) || (!curve.points.empty() && point.x <= curve.points.back().x)) return false;
        curve.points.push_back(point);
    }
    value = std::move(curve);
    return true;
}

bool ReadValue(std::string_view text, Ease& value) {
    if (const std::optional<EaseKind> kind = ParseEnum<EaseKind>(text, Letters::AnyCase)) {
        value = *kind;
        return true;
    }
    Curve curve;
    if (!ReadValue(text, curve)) return false;
    value = std::move(curve);
    return true;
}

}  // namespace hearth
