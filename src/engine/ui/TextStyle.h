#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/base/Color.h"
#include "engine/base/Vector.h"
#include "engine/record/Record.h"

namespace hearth {

class Mistakes;

// What a text looks like besides its font, size and colour: an outline around the letters and a shadow under them.
// Lengths are shares of the font size, so that one style serves all sizes.
struct TextStyle {
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vector2 shadow;  // how far it is moved; none at 0, 0
    Color shadowColor{0, 0, 0, 0.5f};

    bool operator==(const TextStyle&) const = default;
};
BOOST_DESCRIBE_STRUCT(TextStyle, (), (outline, outlineColor, shadow, shadowColor))

// The styles that content/text-styles.xml names. Captions and counts change theirs by name.
class TextStyles {
public:
    TextStyles();
    static TextStyles& Get();

    // The empty name is the plain style; so is an unknown one, with a log line.
    const TextStyle& Find(std::string_view name);
    void Set(std::string name, TextStyle style);

    // Reads the file anew.
    void Read(Mistakes& mistakes);
    const std::map<std::string, TextStyle, std::less<>>& All() const { return styles_; }

private:
    std::map<std::string, TextStyle, std::less<>> styles_;
};

}  // namespace hearth
