#pragma once

#include <functional>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/draw/Font.h"
#include "engine/ui/Alignment.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutWish.h"
#include "engine/ui/TextLayout.h"
#include "engine/ui/TextStyle.h"

namespace hearth {

// One visible letter of a text as it will be drawn, in the text's own units.
struct TextLetter {
    char32_t character = 0;
    Vector2 corners[4];  // lower left, upper left, upper right, lower right
    float baseline = 0;
    int line = 0;
};

// Words in a rectangle. Number of lines and sizes are right as soon as it is set.
//
// "\n" and "<br>" break the line. With markup, <b>, <size=40>, <size=120%>, <color=#ffcc00> hold until </b>, </size>,
// </color>; anything else in angle brackets is shown as it stands. Switch markup off for what players typed.
class Text : public Graphic, public ILayoutWish {
    BOOST_DESCRIBE_CLASS(Text, (Graphic), (), (),
                         (text_, font_, boldFont_, fontSize_, alignment_, wraps_, lineSpacing_, hasMarkup_,
                          isRightToLeft_, fitsFont_, minFontSize_, style_))

public:
    Text() { isPointerTarget_ = false; }

    const std::string& GetText() const { return text_; }
    void SetText(std::string text);

    float FontSize() const { return fontSize_; }
    void SetFontSize(float size);
    void SetAlignment(Alignment alignment);
    void SetWraps(bool wraps);
    void SetMarkup(bool hasMarkup);
    // The letters run from the right; numbers and Latin words in between keep their direction.
    void SetRightToLeft(bool isRightToLeft);
    // Lets the letters shrink from the font size down to `minSize` until everything fits into the rectangle.
    void SetFitsFont(bool fits, float minSize);
    // One of TextStyles. Outline and Shadow on the same object go before it.
    const std::string& Style() const { return style_; }
    void SetStyle(std::string name);

    // After wrapping at its own width.
    int LineCount() const;
    // Of the longest line when only the text itself breaks lines.
    float PreferredWidth() const;
    // At its own width.
    float PreferredHeight() const;
    // Wrapped within this width; the height of the room does not cut it.
    Vector2 PreferredSize(Vector2 room) const;

    // The visible letters, built when read. What code writes into their corners at once stays until text, style or size
    // change, or until RebuildLetters.
    std::span<TextLetter> Letters();
    void RebuildLetters();

    // Where the letter of this number would begin on its baseline, blanks and all counted; past the last one, where the
    // text ends.
    Vector2 PenBefore(int letter) const;

    LayoutWish WishFor(Axis axis) const override;

    Box Bounds() const override;
    void BuildMesh(Mesh& mesh, float fineness) override;
    void Draw(Painter& painter, const DrawPlace& place) override;

private:
    // What was worked out, until something that it came from changes.
    struct Worked {
        bool isRead = false;
        TextLayout layout;
        float preferredWidth = -1;
        float wrappedAt = -1;  // the width for which these lines stand
        std::vector<TextLayout::Line> lines;
        std::optional<Box> letteredIn;  // the rectangle for which the letters stand
        float scale = 1;                // by which they shrank to fit
        std::vector<TextLetter> letters;
        std::vector<std::size_t> sources;  // which letters of the layout they are
    };
    // The triangles of the last frame, and for what they hold.
    struct Drawing {
        Mesh mesh;
        Box bounds;
        TextStyle look;
        Color color;
        float fineness = 0;  // 0: for nothing
        int generation = 0;
    };

    void Changed() { worked_.isRead = false; }
    const TextLayout& Read() const;
    const std::vector<TextLayout::Line>& Lines(float width) const;
    float FittingScale(Vector2 room) const;
    using Visitor = std::function<void(std::size_t letter, Vector2 pen, int line, bool isEnd)>;
    void Walk(const Box& box, const Visitor& visit) const;
    void BuildLetters(const Box& box) const;
    // The style with what the effects on this object say.
    TextStyle CurrentLook() const;

    std::string text_;
    Ref<Font> font_, boldFont_;  // none: the usual ones
    float fontSize_ = 36;
    Alignment alignment_ = Alignment::MiddleCenter;
    bool wraps_ = true;
    float lineSpacing_ = 1;
    bool hasMarkup_ = true;
    bool isRightToLeft_ = false;
    bool fitsFont_ = false;
    float minFontSize_ = 10;
    std::string style_;

    mutable Worked worked_;
    Drawing drawing_;
};

}  // namespace hearth
