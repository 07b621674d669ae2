/*
 * Turns a string with markup into lines, placed letters and finally textured triangles. Each stage
 * is worked out when asked for and kept in worked_: Read parses the text, Lines wraps it, Walk
 * moves a pen along the lines, BuildLetters makes corners from that, and BuildMesh makes layers of
 * quads from the corners. A setter merely clears isRead; the next Read then voids what was
 * derived, so a stage must go through Read before it relies on a kept result. Draw keeps the mesh
 * in drawing_ and rebuilds it when something that it was made from differs.
 */
#include "engine/ui/Text.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "engine/ui/Outline.h"
#include "engine/ui/Shadow.h"
#include "engine/ui/TextStyle.h"

namespace hearth {

namespace {

constexpr float Endless = std::numeric_limits<float>::max();

// True only when the value differed, so that setting the same value again keeps the layout and the
// corners that code wrote.
template <class Value>
bool Replace(Value& value, Value with) {
    if (value == with) return false;
    value = std::move(with);
    return true;
}

}  // namespace

void Text::SetText(std::string text) {
    if (Replace(text_, std::move(text))) Changed();
}
void Text::SetFontSize(float size) {
    if (Replace(fontSize_, size)) Changed();
}
void Text::SetAlignment(Alignment alignment) {
    if (Replace(alignment_, alignment)) Changed();
}
void Text::SetWraps(bool wraps) {
    if (Replace(wraps_, wraps)) Changed();
}
void Text::SetMarkup(bool hasMarkup) {
    if (Replace(hasMarkup_, hasMarkup)) Changed();
}
void Text::SetRightToLeft(bool isRightToLeft) {
    if (Replace(isRightToLeft_, isRightToLeft)) Changed();
}
void Text::SetFitsFont(bool fits, float minSize) {
    fitsFont_ = fits;
    minFontSize_ = minSize;
    Changed();
}
void Text::SetStyle(std::string name) {
    if (Replace(style_, std::move(name))) Changed();
}

const TextLayout& Text::Read() const {
    if (!worked_.isRead) {
        const Ref<Font> plain = font_ ? font_ : Font::Find();
        const Ref<Font> bold = boldFont_ ? boldFont_ : font_ ? font_ : Font::Find("Comfortaa-Bold");
        worked_.layout.Read(text_, hasMarkup_, *plain, *bold, fontSize_);
        worked_.isRead = true;
        // Here -1 means unknown and makes Lines and PreferredWidth work theirs out again; without
        // letteredIn the next Letters builds new corners.
        worked_.preferredWidth = worked_.wrappedAt = -1;
        worked_.letteredIn.reset();
    }
    return worked_.layout;
}

const std::vector<TextLayout::Line>& Text::Lines(float width) const {
    const TextLayout& layout = Read();
    // Read has to come first, as it resets wrappedAt. One width is remembered at a time, so the
    // returned lines change when another is asked for.
    if (worked_.wrappedAt != width) {
        layout.Break(wraps_ ? width : Endless, 1, worked_.lines);
        worked_.wrappedAt = width;
    }
    return worked_.lines;
}

int Text::LineCount() const {
    return static_cast<int>(Lines(Rect().Width()).size());
}

float Text::PreferredWidth() const {
    const TextLayout& layout = Read();
    if (worked_.preferredWidth < 0) {
        std::vector<TextLayout::Line> lines;
        layout.Break(Endless, 1, lines);
        worked_.preferredWidth = TextLayout::SizeOf(lines, lineSpacing_).x;
    }
    return worked_.preferredWidth;
}

float Text::PreferredHeight() const {
    return TextLayout::SizeOf(Lines(Rect().Width()), lineSpacing_).y;
}

Vector2 Text::PreferredSize(Vector2 room) const {
    // A list of its own, so that asking about another room leaves the lines for the present width
    // in place.
    std::vector<TextLayout::Line> lines;
    Read().Break(wraps_ ? room.x : Endless, 1, lines);
    return TextLayout::SizeOf(lines, lineSpacing_);
}

LayoutWish Text::WishFor(Axis axis) const {
    // Rounded up, so that the text still fits when its rectangle gets this width.
    if (axis == Axis::Horizontal) return {0, std::ceil(PreferredWidth()), 0};
    return {0, PreferredHeight(), 0};
}

// The largest whole font size, up to the text's own, with which it stays inside.
float Text::FittingScale(Vector2 room) const {
    std::vector<TextLayout::Line> lines;
    const auto fits = [&](float size) {
        Read().Break(wraps_ ? room.x : Endless, size / fontSize_, lines);
        const Vector2 needed = TextLayout::SizeOf(lines, lineSpacing_);
        if (needed.x > room.x + 0.01f || needed.y > room.y + 0.01f) return false;
        // A word that had to be cut did not fit either.
        return std::none_of(lines.begin(), lines.end(), [&](const TextLayout::Line& line) {
            // A line ends inside a word when visible letters stand on both sides of the break.
            // After a hyphen, or before a letter from 0x2E80 up, a break does not count as a cut.
            const auto& letters = Read().Letters();
            const auto isLetter = [&](std::size_t i) { return letters[i].character > U' '; };
            return wraps_ && line.end < letters.size() && line.end > line.first && isLetter(line.end) &&
                   isLetter(line.end - 1) && letters[line.end].character < 0x2E80 &&
                   letters[line.end - 1].character != U'-';
        });
    };
    if (fontSize_ <= 0 || fits(fontSize_)) return 1;
    // From here low is taken as fitting and high as not. With 36 and a minimum of 10, where 27 is
    // the largest that fits, the middles are 23, 29, 26, 27 and 28, and the result is 27 / 36 =
    // 0.75. The minimum itself is not tried: text too large even for it gets it and reaches
    // outside.
    int low = std::max(static_cast<int>(minFontSize_), 1), high = static_cast<int>(std::ceil(fontSize_));
    while (high - low > 1) {
        const int middle = (low + high) / 2;
        (fits(static_cast<float>(middle)) ? low : high) = middle;
    }
    return static_cast<float>(low) / fontSize_;
}

// Tells of each letter, from the left to the right of each line, where the pen stands before it on the baseline; then
// where it stands at the line's end. Without letters that is where the first one will stand.
void Text::Walk(const Box& box, const Visitor& visit) const {
    const TextLayout& layout = Read();
    // Kept for BuildLetters and BuildMesh, which must use the size at which the lines were broken.
    worked_.scale = fitsFont_ ? FittingScale(box.size) : 1;
    std::vector<TextLayout::Line> own;
    if (layout.Letters().empty())
        own.push_back(layout.EmptyLine(worked_.scale));
    else if (worked_.scale != 1)
        layout.Break(wraps_ ? box.size.x : Endless, worked_.scale, own);
    const std::vector<TextLayout::Line>& lines = own.empty() ? Lines(box.size.x) : own;

    const Vector2 before = RoomBefore(alignment_);
    // The free height is shared out by before.y. In a box 100 high, with 60 of text and a share of
    // 0.5, the first line begins 20 below the upper edge.
    float top = box.Max().y - (box.size.y - TextLayout::SizeOf(lines, lineSpacing_).y) * before.y;
    std::vector<std::size_t> order;
    for (std::size_t row = 0; row < lines.size(); ++row) {
        const TextLayout::Line& line = lines[row];
        if (isRightToLeft_) {
            layout.OrderFromRight(line, order);
        } else {
            order.resize(line.end - line.first);
            std::iota(order.begin(), order.end(), line.first);
        }
        // The letters stand in the middle of their line.
        const float baseline = top - (line.height - line.ascent - line.descent) / 2 - line.ascent;
        Vector2 pen{box.min.x + (box.size.x - line.width) * before.x, baseline};
        const TextLayout::Letter* last = nullptr;
        for (const std::size_t index : order) {
            const TextLayout::Letter& letter = layout.Letters()[index];
            const float size = letter.size * worked_.scale;
            // Kerning needs two neighbours of one font and size in left-to-right order; last
            // starts empty in each line, so none reaches across a break.
            if (last && !isRightToLeft_ && last->font == letter.font && last->size == letter.size)
                pen.x += letter.font->Kerning(last->character, letter.character, size);
            visit(index, pen, static_cast<int>(row), false);
            pen.x += letter.font->Advance(letter.character, size);
            last = &letter;
        }
        visit(line.end, pen, static_cast<int>(row), true);
        top -= line.height * lineSpacing_;
    }
}

void Text::BuildLetters(const Box& box) const {
    worked_.letters.clear();
    worked_.sources.clear();
    Walk(box, [this](std::size_t index, Vector2 pen, int line, bool isEnd) {
        if (isEnd) return;
        const TextLayout::Letter& letter = worked_.layout.Letters()[index];
        const Box shape = letter.font->GlyphBox(letter.character, letter.size * worked_.scale, 0);
        // A letter without width gets no quad. If the blank in "a b" is one, two letters remain,
        // with sources 0 and 2, which lead back to font, size and colour in the layout.
        if (shape.size.x <= 0) return;
        const Vector2 min = shape.min + pen, max = min + shape.size;
        worked_.letters.push_back({letter.character, {min, {min.x, max.y}, max, {max.x, min.y}}, pen.y, line});
        worked_.sources.push_back(index);
    });
    worked_.letteredIn = box;
}

Vector2 Text::PenBefore(int letter) const {
    Vector2 found;
    // The end of one line can have the same number as the first letter of the next. The later
    // visit wins, so a wrapped letter is found where it stands and not at the end of the line
    // above.
    Walk(Rect().LocalBox(), [&](std::size_t index, Vector2 pen, int, bool) {
        if (static_cast<int>(index) == letter) found = pen;
    });
    return found;
}

std::span<TextLetter> Text::Letters() {
    const Box box = Rect().LocalBox();
    Read();
    if (!worked_.letteredIn || worked_.letteredIn->min != box.min || worked_.letteredIn->size != box.size)
        BuildLetters(box);
    // The caller may write into the corners unseen, so the kept mesh counts as outdated whenever
    // they were handed out.
    drawing_.fineness = 0;
    return worked_.letters;
}

void Text::RebuildLetters() {
    BuildLetters(Rect().LocalBox());
    drawing_.fineness = 0;
}

// Worked out anew at each call, because a change in Outline or Shadow does not reach Changed; Draw
// finds it by comparing looks. An effect that is switched off leaves the style's values.
TextStyle Text::CurrentLook() const {
    TextStyle look = TextStyles::Get().Find(style_);
    if (const Ref<Outline> outline = Object().Get<Outline>(); outline && outline->IsEnabled()) {
        look.outline = outline->width;
        look.outlineColor = outline->color;
    }
    if (const Ref<Shadow> shadow = Object().Get<Shadow>(); shadow && shadow->IsEnabled()) {
        look.shadow = shadow->offset;
        look.shadowColor = shadow->color;
    }
    return look;
}

// Letters may stand outside of the rectangle; how far their outline and shadow reach is guessed generously.
Box Text::Bounds() const {
    if (text_.empty()) return {};
    const std::span<TextLetter> letters = const_cast<Text*>(this)->Letters();
    Vector2 low{Endless, Endless}, high{-Endless, -Endless};
    for (const TextLetter& letter : letters) {
        for (const Vector2 corner : letter.corners) {
            low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
            high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
        }
    }
    // Text without visible letters gets here, and low and high would still hold their starting
    // extremes.
    if (letters.empty()) return {};
    const Vector2 room{fontSize_ / 2, fontSize_ / 2};
    return {low - room, high - low + room * 2};
}

void Text::BuildMesh(Mesh& mesh, float fineness) {
    const std::span<TextLetter> letters = Letters();
    const TextStyle look = CurrentLook();
    // Each layer lies under all letters of the next, so that no edge covers a neighbour.
    const auto layer = [&](float outline, Vector2 moved, const Color* color) {
        for (std::size_t i = 0; i < letters.size(); ++i) {
            const TextLetter& letter = letters[i];
            const TextLayout::Letter& source = worked_.layout.Letters()[worked_.sources[i]];
            const float size = source.size * worked_.scale;
            const Font::Glyph& glyph = source.font->Picture(letter.character, size, outline * size, fineness);
            Color shown = color ? *color : source.color.value_or(GetColor());
            // Shadow, outline and marked-up colours fade with the text: an alpha of 0.5 in a text
            // at 0.5 becomes 0.25. The text's own colour already has that share and is not
            // multiplied again.
            if (color || source.color) shown.a *= GetColor().a;

            // The letter may have been bent: what lies around it bends with it.
            const Box plain = source.font->GlyphBox(letter.character, size, 0);
            // The letter's own axes per unit, (1, 0) and (0, 1) as long as it is not bent. The
            // width cannot be 0, as BuildLetters left such letters out.
            const Vector2 right = (letter.corners[3] - letter.corners[0]) / plain.size.x;
            const Vector2 up = (letter.corners[1] - letter.corners[0]) / plain.size.y;
            const Vector2 begin = glyph.box.min - plain.min;
            // Three corners decide the quad, which stays a parallelogram; the upper right one,
            // corners[2], has no say here.
            const Vector2 corner =
                letter.corners[0] + right * (begin.x + moved.x * size) + up * (begin.y + moved.y * size);
            const Vector2 width = right * glyph.box.size.x, height = up * glyph.box.size.y;

            const TextureRegion& region = glyph.region;
            mesh.Use(region.texture);
            const int first = mesh.Corner(corner, shown, {region.topLeft.x, region.bottomRight.y});
            mesh.Corner(corner + height, shown, region.topLeft);
            mesh.Corner(corner + height + width, shown, {region.bottomRight.x, region.topLeft.y});
            mesh.Corner(corner + width, shown, region.bottomRight);
            mesh.Triangle(first, first + 1, first + 2);
            mesh.Triangle(first, first + 2, first + 3);
        }
    };
    // The shadow is as wide as the outlined letter. An offset of zero stands for no shadow.
    if (look.shadow != Vector2{} && look.shadowColor.a > 0) layer(look.outline, look.shadow, &look.shadowColor);
    if (look.outline > 0 && look.outlineColor.a > 0) layer(look.outline, {}, &look.outlineColor);
    layer(0, {}, nullptr);
}

void Text::Draw(Painter& painter, const DrawPlace& place) {
    if (text_.empty()) return;
    const Box box = Rect().LocalBox();
    // Asked without Letters, which would clear fineness and so force a rebuild in every frame.
    const bool areLettersRight = worked_.isRead && worked_.letteredIn && worked_.letteredIn->min == box.min &&
                                 worked_.letteredIn->size == box.size;
    const TextStyle look = CurrentLook();
    Drawing& d = drawing_;
    if (!areLettersRight || d.fineness != place.fineness || d.generation != painter.Generation() || d.look != look ||
        d.color != GetColor()) {
        d.bounds = Bounds();
        if (!place.Shows(d.bounds)) return;
        d.mesh.Clear();
        BuildMesh(d.mesh, place.fineness);
        d.look = look;
        d.color = GetColor();
        // Set after BuildMesh, since that calls Letters, which puts it back to 0. When the text
        // was out of sight it stays 0, and the next frame tries again.
        d.fineness = place.fineness;
        d.generation = painter.Generation();
    }
    if (place.Shows(d.bounds)) Show(d.mesh, painter, place);
}

}  // namespace hearth
