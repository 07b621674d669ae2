/*
 * Checks how a text breaks, measures, aligns and keeps its letters, mainly through the letter list
 * it hands out. The fixture puts one text under a canvas; a test sets its string, rectangle or
 * style and asks for the result straight away, mostly without running a frame, so the layout has
 * to be brought up to date on asking. Expected widths come from a second text measured by WidthOf,
 * which keeps the cases free of the font's own numbers.
 */
#include "engine/ui/Text.h"

#include <gtest/gtest.h>

#include "TestInterface.h"

namespace hearth {
namespace {

struct TextTest : testing::Test {
    // Members are built from top to bottom: the object needs the canvas made by test, and the text
    // needs the object.
    TestInterface test;
    SceneObject& object = Scene::Get().MakeRect("text", test.canvas);
    Text& text = object.Add<Text>();

    // Measures with a fresh text in its default style, so the result fits the fixture's text only
    // while that one keeps the same style and size.
    float WidthOf(std::string line) {
        SceneObject& other = Scene::Get().MakeRect("other", test.canvas);
        Text& measured = other.Add<Text>();
        measured.SetText(std::move(line));
        const float width = measured.PreferredWidth();
        other.Destroy();
        return width;
    }
    // The lines as they are shown, parted by bars. What is no ASCII is "_".
    std::string Lines() {
        std::string lines;
        int line = 0;
        for (const TextLetter& letter : text.Letters()) {
            for (; line < letter.line; ++line) lines += '|';
            lines += letter.character < 0x80 ? static_cast<char>(letter.character) : '_';
        }
        return lines;
    }
};

TEST_F(TextTest, BreaksLinesAtBlanksAndCutsWhatIsTooLong) {
    const float width = WidthOf("mmm mmm");
    struct Case {
        const char* text;
        float width;
        const char* lines;
    };
    // A line as wide as its rectangle still fits, and one unit less breaks it. The blanks at a
    // break vanish, a hyphen or dash stays at the end of its line, and a word too long for any
    // line is cut. Even at width 0 a line takes one letter.
    const Case cases[] = {
        {"mmm mmm", width, "mmmmmm"},
        {"mmm mmm", width - 1, "mmm|mmm"},
        {"mmm   mmm ", width - 1, "mmm|mmm"},
        {"mmm mmm mmm mmm", width, "mmmmmm|mmmmmm"},
        {"mmmmmmmmm m", WidthOf("mmm"), "mmm|mmm|mmm|m"},
        {"m<br>m\nm", width, "m|m|m"},
        {"m\n\nm", width, "m||m"},
        {"mm-mmm", WidthOf("mmmm"), "mm-|mmm"},
        {"mmm (mm)", WidthOf("mmm (mm"), "mmm|(mm)"},
        {"mm mm — mm", WidthOf("mm mm"), "mm|mm_|mm"},
        {"mm mm - mm", WidthOf("mm mm"), "mm|mm-|mm"},
        {"mm mm –", WidthOf("mm mm"), "mm|mm_"},
        {"mmm -50", WidthOf("mmm -5"), "mmm|-50"},  // a minus stays with its number
        {"m", 0, "m"},
        {"", width, ""},
    };
    for (const Case& c : cases) {
        text.SetText(c.text);
        text.Rect().SetSizeDelta({c.width, 100});
        EXPECT_EQ(Lines(), c.lines) << c.text;
        // There is one line more than there are bars, but an empty text has no line.
        const int expected = *c.text ? 1 + static_cast<int>(std::count(c.lines, c.lines + strlen(c.lines), '|')) : 0;
        EXPECT_EQ(text.LineCount(), expected) << c.text;
    }
}

TEST_F(TextTest, MeasuresRightAfterItWasSet) {
    text.Rect().SetSizeDelta({300, 10});
    text.SetText("one line");
    const float line = text.PreferredHeight();
    EXPECT_GT(line, 30);
    text.SetText("one line<br>and another");
    EXPECT_FLOAT_EQ(text.PreferredHeight(), 2 * line);
    EXPECT_FLOAT_EQ(text.PreferredWidth(), WidthOf("and another"));
    text.SetText("so many words that they need several lines of this width");
    // Wraps at the 400 given here and not at the rectangle's 300, so the height divided by that of
    // one line gives fewer lines than LineCount, which goes by the rectangle. The half rounds the
    // quotient.
    const Vector2 size = text.PreferredSize({400, 1000});
    EXPECT_LE(size.x, 400);
    EXPECT_GT(size.x, 200);
    EXPECT_GT(text.LineCount(), static_cast<int>(size.y / line + 0.5f)) << "its own rectangle is narrower";
    text.SetWraps(false);
    EXPECT_EQ(text.LineCount(), 1);
}

TEST_F(TextTest, MarkupChangesLettersAndUnknownMarksAreShown) {
    text.Rect().SetSizeDelta({1000, 100});
    text.SetText("a<size=200%>a</size><color=#ff0000>a</color><b>a</b>");
    EXPECT_EQ(Lines(), "aaaa");
    // Corners 0 and 1 are the lower and upper end of one side of the letter.
    const auto height = [&](std::size_t i) {
        const TextLetter& letter = text.Letters()[i];
        return letter.corners[1].y - letter.corners[0].y;
    };
    EXPECT_NEAR(height(1), 2 * height(0), 0.01f);
    // A "<" that opens no known mark is an ordinary letter.
    text.SetText("1<2 and <3>");
    EXPECT_EQ(Lines(), "1<2and<3>");
    text.SetMarkup(false);
    text.SetText("<b>a</b>");
    EXPECT_EQ(Lines(), "<b>a</b>");
}

TEST_F(TextTest, AlignsInItsRectangle) {
    text.SetText("m");
    text.Rect().SetSizeDelta({400, 400});
    const auto middle = [&](Alignment alignment) {
        text.SetAlignment(alignment);
        const TextLetter& letter = text.Letters()[0];
        return (letter.corners[0] + letter.corners[2]) * 0.5f;
    };
    // The rectangle reaches from -200 to 200 around its middle with y upwards, so beyond 150 means
    // within 50 of an edge.
    EXPECT_NEAR(middle(Alignment::MiddleCenter).x, 0, 2);
    EXPECT_LT(middle(Alignment::UpperLeft).x, -150);
    EXPECT_GT(middle(Alignment::UpperLeft).y, 150);
    EXPECT_GT(middle(Alignment::LowerRight).x, 150);
    EXPECT_LT(middle(Alignment::LowerRight).y, -150);
}

// There the player sees the cursor of an empty field.
TEST_F(TextTest, ThePenWaitsWhereTheFirstLetterWillStand) {
    text.Rect().SetSizeDelta({400, 100});
    for (const Alignment alignment : {Alignment::UpperLeft, Alignment::MiddleLeft, Alignment::LowerLeft}) {
        text.SetAlignment(alignment);
        text.SetText("");
        const Vector2 before = text.PenBefore(0);
        text.SetText("m");
        EXPECT_EQ(before, text.PenBefore(0));
    }
}

TEST_F(TextTest, KeepsBentLettersUntilTextStyleOrSizeChange) {
    text.SetText("bend");
    // A copy, because the next line overwrites the corner in the text's own list.
    const Vector2 straight = text.Letters()[1].corners[0];
    text.Letters()[1].corners[0] = {500, 500};
    // The same string again, a colour, a new position and a frame don't lay the text out anew, so
    // the bent corner survives them.
    text.SetText("bend");
    text.SetColor({1, 0, 0, 1});
    text.Rect().SetAnchoredPosition({30, 40});
    test.engine.RunFrame();
    EXPECT_EQ(text.Letters()[1].corners[0], (Vector2{500, 500}));
    text.Rect().SetSizeDelta({300, 100});
    EXPECT_EQ(text.Letters()[1].corners[0], straight) << "centred, it stands where it stood";
    text.Letters()[1].corners[0] = {500, 500};
    text.SetStyle("caption");
    EXPECT_EQ(text.Letters()[1].corners[0], straight);
    text.Letters()[1].corners[0] = {500, 500};
    // Nothing has changed here, so the letters are made anew just because it is asked for.
    text.RebuildLetters();
    EXPECT_EQ(text.Letters()[1].corners[0], straight);
}

TEST_F(TextTest, ShrinksUntilItFitsWithoutCuttingWords) {
    text.SetText("Schmetterling");
    text.SetFitsFont(true, 8);
    text.Rect().SetSizeDelta({100, 100});
    EXPECT_EQ(Lines(), "Schmetterling");
    // The rectangle ends at -50 and 50; the letters may stand out by 5.
    EXPECT_GE(text.Letters().front().corners[0].x, -55);
    EXPECT_LE(text.Letters().back().corners[3].x, 55);
    // With room enough the font grows back to its full size. The 8 allow for the gap between the
    // outermost corners and the measured width.
    text.Rect().SetSizeDelta({2000, 100});
    EXPECT_NEAR(text.Letters().back().corners[3].x - text.Letters().front().corners[0].x, WidthOf("Schmetterling"), 8);
}

TEST_F(TextTest, FromTheRightNumbersAndLatinWordsKeepTheirDirection) {
    text.SetRightToLeft(true);
    text.SetText("\u05D0\u05D1 12:30 \u05D2 abc");
    text.Rect().SetSizeDelta({1000, 100});
    std::u32string shown;
    // The letters come as they stand from left to right. The first word read is at the right end
    // with its letters turned round, while "12:30" and "abc" keep their own order.
    for (const TextLetter& letter : text.Letters()) shown += letter.character;
    EXPECT_TRUE(shown == U"abc\u05D212:30\u05D1\u05D0");
}

}  // namespace
}  // namespace hearth
