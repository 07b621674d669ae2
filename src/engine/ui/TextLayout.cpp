/*
 * Turns a text into letters that each carry their font, size and colour, then measures them into
 * lines. Read has to come first; lines are index ranges into its letters, so they mean nothing
 * after the next Read. Break takes the scale as an argument and leaves the letters as they are, so
 * one reading can be broken again at other widths and scales. Letters point to the fonts given to
 * Read, which must outlive their use here.
 */
#include "engine/ui/TextLayout.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/content/FieldTypes.h"

namespace hearth {

namespace {

// Takes the next letter off the text. What is no UTF-8 becomes the mark for that.
char32_t Next(std::string_view& text) {
    // The text must not be empty, as the first byte is read at once.
    const auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byte(0);
    // The first byte tells the length; 0 marks one that can't begin a letter. For 0xC3 0xA9 the
    // length is 2, the first byte leaves 3, and 3 << 6 | 0x29 is 0xE9, é.
    const std::size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t letter = length == 1 ? first : first & (0x7f >> length);
    std::size_t used = 1;
    // Stops at a byte that doesn't continue the letter, so a broken sequence doesn't swallow the
    // next one. At least one byte is used up, which keeps the loop in Read going forward.
    for (; used < length && used < text.size() && byte(used) >> 6 == 2; ++used)
        letter = letter << 6 | (byte(used) & 0x3f);
    text.remove_prefix(used);
    return used == length ? letter : U'\uFFFD';
}

bool IsBlank(char32_t letter) {
    // The no-break space is left out on purpose of the rule: it counts towards the width and gives
    // no place to break.
    return letter == U' ' || letter == U'\t' || letter == U'\u3000';
}

// Scripts without blanks between words may be broken after every letter.
bool IsWordByItself(char32_t letter) {
    return (letter >= 0x2E80 && letter < 0xA000) || (letter >= 0xAC00 && letter < 0xD7A4) ||
           (letter >= 0xFF00 && letter < 0xFFF0);
}

// Closing marks stay with the letter before them.
bool MayBeginLine(char32_t letter) {
    constexpr std::u32string_view never = U",.!?:;)]}%»”’、。，．！？：；）」』】〉》ー…";
    return never.find(letter) == never.npos;
}

bool IsDash(char32_t letter) {
    return letter == U'-' || letter == U'–' || letter == U'—';
}

bool RunsFromRight(char32_t letter) {
    return (letter >= 0x590 && letter < 0x900) || (letter >= 0xFB1D && letter < 0xFE00) ||
           (letter >= 0xFE70 && letter < 0xFEFF);
}

bool RunsFromLeft(char32_t letter) {
    return (letter >= U'0' && letter <= U'9') || (letter >= U'A' && letter <= U'Z') ||
           (letter >= U'a' && letter <= U'z') || (letter >= 0xC0 && letter < 0x590);
}

}  // namespace

void TextLayout::Read(std::string_view text, bool hasMarkup, const Font& plain, const Font& bold, float size) {
    letters_.clear();
    plain_ = &plain;
    size_ = size;
    // A count, so that bold inside of bold ends with the outer mark. The stacks below keep the
    // text's own size and colour at the bottom, so back() is valid even after surplus closing
    // marks.
    int boldness = 0;
    std::vector<float> sizes{size};
    std::vector<std::optional<Color>> colors{std::nullopt};

    // False means that this is no mark; the caller then reads the bracket as an ordinary letter
    // and the whole of it stays visible.
    const auto takeMark = [&](std::string_view mark) {
        const std::size_t equals = mark.find('=');
        const std::string_view name = mark.substr(0, equals);
        std::string_view value = equals == mark.npos ? std::string_view() : mark.substr(equals + 1);
        // A lone quote is both front and back; without the size check the length would wrap
        // around.
        if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
        if (mark == "br" || mark == "br/") {
            letters_.push_back({U'\n', &plain, sizes.back(), {}});
        } else if (mark == "b") {
            ++boldness;
        } else if (mark == "/b") {
            boldness = std::max(boldness - 1, 0);
        } else if (mark == "/size") {
            if (sizes.size() > 1) sizes.pop_back();
        } else if (mark == "/color") {
            if (colors.size() > 1) colors.pop_back();
        } else if (name == "size") {
            const bool isShare = value.ends_with('%');
            if (isShare) value.remove_suffix(1);
            const std::optional<float> number = ParseFloat(value);
            if (!number || *number <= 0) return false;
            // A share is of the text's own size, not of the enclosing mark's: 50% in a text of
            // size 40 is 20, even inside of a mark that set 80.
            sizes.push_back(isShare ? size * *number / 100 : *number);
        } else if (name == "color") {
            Color color;
            if (!ReadValue(value, color)) return false;
            colors.push_back(color);
        } else {
            return false;
        }
        return true;
    };

    while (!text.empty()) {
        if (hasMarkup && text.front() == '<') {
            const std::size_t end = text.find('>');
            if (end != text.npos && takeMark(text.substr(1, end - 1))) {
                text.remove_prefix(end + 1);
                continue;
            }
        }
        const char32_t letter = Next(text);
        // Dropping the carriage return makes one line break of a CR LF pair.
        if (letter != U'\r') letters_.push_back({letter, boldness > 0 ? &bold : &plain, sizes.back(), colors.back()});
    }
}

TextLayout::Line TextLayout::EmptyLine(float scale) const {
    const float size = size_ * scale;
    return {0, 0, 0, plain_->Ascent(size), plain_->Descent(size), plain_->LineHeight(size)};
}

// Needs a letter before i in the same line. Break asks just for letters that are no blanks.
bool TextLayout::MayBreakBefore(std::size_t i, std::size_t lineStart) const {
    const char32_t letter = letters_[i].character, before = letters_[i - 1].character;
    // A dash stays with the word before it. One that touches what follows is a minus, and stays with that.
    const char32_t next = i + 1 < letters_.size() ? letters_[i + 1].character : U'\n';
    if (!MayBeginLine(letter) || (IsDash(letter) && (IsBlank(next) || next == U'\n'))) return false;
    // "well-known" may be broken after the hyphen. In " -3" a blank precedes it, and at the start
    // of a line nothing does, so there it stays with the number.
    const bool isAfterHyphen = before == U'-' && i > lineStart + 1 && !IsBlank(letters_[i - 2].character);
    return IsBlank(before) || isAfterHyphen || IsWordByItself(before) || IsWordByItself(letter);
}

void TextLayout::Break(float width, float scale, std::vector<Line>& lines) const {
    lines.clear();
    if (letters_.empty()) return;
    const auto add = [&](std::size_t first, std::size_t end, float lineWidth) {
        // A line without letters, as between two line breaks, takes the plain font's measures and
        // so still has a height.
        Line line = first == end ? EmptyLine(scale) : Line{};
        line.first = first;
        line.end = end;
        line.width = lineWidth;
        for (std::size_t i = first; i < end; ++i) {
            const Font& font = *letters_[i].font;
            const float size = letters_[i].size * scale;
            line.ascent = std::max(line.ascent, font.Ascent(size));
            line.descent = std::max(line.descent, font.Descent(size));
            line.height = std::max(line.height, font.LineHeight(size));
        }
        lines.push_back(line);
    };

    std::size_t first = 0;
    float pen = 0;        // after the last letter
    float seen = 0;       // after the last one that is no blank
    std::size_t cut = 0;  // where the line may be broken; 0: nowhere yet
    float widthAtCut = 0;
    for (std::size_t i = 0; i < letters_.size(); ++i) {
        const Letter& letter = letters_[i];
        if (letter.character == U'\n') {
            add(first, i, seen);
            first = i + 1;
            pen = seen = 0;
            cut = 0;
            continue;
        }
        const bool isBlank = IsBlank(letter.character);
        if (i > first) {
            const Letter& before = letters_[i - 1];
            if (before.font == letter.font && before.size == letter.size)
                pen += letter.font->Kerning(before.character, letter.character, letter.size * scale);
            // Noted before this letter is added, so the width is that of the words before, without
            // the blanks between.
            if (!isBlank && MayBreakBefore(i, first)) cut = i, widthAtCut = seen;
        }
        pen += letter.font->Advance(letter.character, letter.size * scale);
        // Blanks move the pen but can't overflow; at the end of a line they hang over the edge.
        if (isBlank) continue;
        // The first letter is taken even if it is too wide. Otherwise the line would end where it
        // began and the loop would not move on. The 0.01 forgives rounding.
        if (pen <= width + 0.01f || i == first) {
            seen = pen;
            continue;
        }
        // Letters of 10 each, "aa bb" in a width of 45: the second b reaches 50, the cut is at 3,
        // so the line holds letters 0 to 2 with width 20 and the next begins at the first b.
        // Without a cut the word is split before the letter that overflowed.
        const std::size_t end = cut > first ? cut : i;
        add(first, end, cut > first ? widthAtCut : seen);
        first = end;
        pen = seen = 0;
        cut = 0;
        i = end - 1;  // measure the begun word again, in its new line
    }
    // After a final line break this adds an empty line, so "a" and a break make two.
    add(first, letters_.size(), seen);
}

Vector2 TextLayout::SizeOf(const std::vector<Line>& lines, float lineSpacing) {
    Vector2 size;
    for (const Line& line : lines) {
        size.x = std::max(size.x, line.width);
        size.y += line.height * lineSpacing;
    }
    // The spacing counts between lines, not after the last: two of height 20 at 1.5 make 30 + 30 -
    // 10 = 50.
    if (!lines.empty()) size.y -= lines.back().height * (lineSpacing - 1);
    return size;
}

void TextLayout::OrderFromRight(const Line& line, std::vector<std::size_t>& order) const {
    order.clear();
    for (std::size_t i = line.end; i-- > line.first;) order.push_back(i);
    // Turn the runs from the left back, with the marks and blanks inside of them.
    const auto letterAt = [&](std::size_t place) { return letters_[order[place]].character; };
    for (std::size_t i = 0; i < order.size(); ++i) {
        if (!RunsFromLeft(letterAt(i))) continue;
        std::size_t end = i + 1;
        // The end moves only on a letter that runs from the left. The reversed "5.3" is turned
        // back whole into "3.5", while blanks and marks after the run stay outside of it.
        for (std::size_t next = end; next < order.size() && !RunsFromRight(letterAt(next)); ++next)
            if (RunsFromLeft(letterAt(next))) end = next + 1;
        std::reverse(order.begin() + static_cast<long>(i), order.begin() + static_cast<long>(end));
        i = end - 1;
    }
}

}  // namespace hearth
