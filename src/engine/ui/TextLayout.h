#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/draw/Font.h"

namespace hearth {

// A text taken apart into letters and broken into lines. It knows nothing of where the lines are put.
class TextLayout {
public:
    struct Letter {
        char32_t character;
        const Font* font;
        float size;
        std::optional<Color> color;  // none: the text's own
    };
    struct Line {
        std::size_t first, end;
        float width;    // without blanks at its end
        float ascent;   // above the baseline
        float descent;  // below it
        float height;
    };

    // `bold` is for letters between <b> and </b>.
    void Read(std::string_view text, bool hasMarkup, const Font& plain, const Font& bold, float size);
    const std::vector<Letter>& Letters() const { return letters_; }

    // Lines of at most this width; a word that is wider is cut. Everything is so much smaller than it was read. A text
    // without letters has no lines.
    void Break(float width, float scale, std::vector<Line>& lines) const;
    Line EmptyLine(float scale) const;
    static Vector2 SizeOf(const std::vector<Line>& lines, float lineSpacing);

    // From the left to the right the letters of a line that is read from the right: words and numbers of those who
    // write from the left keep their direction.
    void OrderFromRight(const Line& line, std::vector<std::size_t>& order) const;

private:
    bool MayBreakBefore(std::size_t letter, std::size_t lineStart) const;

    std::vector<Letter> letters_;
    const Font* plain_ = nullptr;
    float size_ = 0;
};

}  // namespace hearth
