/*
 * Checks the measures of letters and the pictures drawn from them, and that the two agree.
 * Measures come from the Font alone, while pictures go through a Renderer whose frame is read back
 * and searched for lit pixels. Letters are placed from a base line with y going up, but rows of a
 * read picture count from the top, so the tests turn one into the other. Replacement fonts are
 * checked by their measures and by what they log.
 */
#include "engine/draw/Font.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

struct FontTest : testing::Test {
    TestEngine engine;
    std::vector<std::string> log;
    // Declared after log, which it writes to: members are destroyed in reverse order, so the
    // listener is gone before the list.
    LogListener listener{[this](const LogLine& line) { log.push_back(line.message); }};
};

TEST_F(FontTest, MeasuresWithoutAWindowAndInProportion) {
    const Ref<Font> font = Font::Find();
    for (const char32_t letter : U"Aж5 \u20ac") {
        // A range over a string literal includes its closing zero, which is no letter.
        if (!letter) continue;
        EXPECT_GT(font->Advance(letter, 36), 0);
        // Sizes are not rounded to whole pixels: ten times the advance at 13.7 has to be the
        // advance at 137.
        EXPECT_FLOAT_EQ(10 * font->Advance(letter, 13.7f), font->Advance(letter, 137));
    }
    EXPECT_LT(font->Kerning('T', 'o', 100), -5);  // closer together
    EXPECT_EQ(0, font->Kerning('o', 'o', 100));
    EXPECT_GT(font->LineHeight(36), 36);
    // A zero width space moves nothing along, and a blank has no box even with an outline, which
    // otherwise adds its width on both sides.
    EXPECT_EQ(0, font->Advance(U'\u200b', 36));
    EXPECT_EQ(0, font->GlyphBox(' ', 36, 4).size.x);
    const Box plain = font->GlyphBox('g', 40, 0), outlined = font->GlyphBox('g', 40, 5);
    EXPECT_LT(plain.min.y, -3);  // it reaches below the line
    EXPECT_FLOAT_EQ(plain.size.x + 10, outlined.size.x);
}

TEST_F(FontTest, ALetterThatIsMissingIsABox) {
    const Ref<Font> font = Font::Find();
    Renderer renderer(100, 100);
    renderer.BeginFrame({100, 100});
    // The letter is not in the font, so a hollow frame is drawn in its place.
    const Font::Glyph& glyph = font->Picture(U'\u4e2d', 100, 0, 1);
    EXPECT_GT(font->Advance(U'\u4e2d', 100), glyph.box.Center().x);
    // The last two numbers move the letter: its base line lies 10 above the lower edge.
    renderer.Quad(glyph.region, {1, 0, 0, 1, 0, 10}, glyph.box, White);
    const Picture picture = renderer.ReadPicture();
    const auto isLit = [&](int x, int up) {
        // White has the same value in each channel, so the lowest byte is enough. Row 99 is the
        // bottom one, hence 99 - up.
        return (picture.pixels[static_cast<std::size_t>((99 - up) * 100 + x)] & 255) > 200;
    };
    EXPECT_TRUE(isLit(11, 45));   // the left side, 60 wide
    EXPECT_FALSE(isLit(31, 45));  // empty inside
    // Only 2 above the base line, so this is the lower side of the frame.
    EXPECT_TRUE(isLit(31, 12));
    EXPECT_TRUE(log.empty());
}

// Comfortaa's own is a "g".
TEST_F(FontTest, TheSmallCyrillicDIsPrinted) {
    for (const char* const name : {"Comfortaa-Regular", "Comfortaa-Bold"}) {
        const Ref<Font> font = Font::Find(name);
        constexpr float size = 200;
        // In its printed form the letter is as high as its neighbour and has feet that reach below
        // the line, though less far than a descender.
        const Box box = font->GlyphBox(U'д', size, 0), neighbour = font->GlyphBox(U'н', size, 0);
        EXPECT_NEAR(neighbour.Max().y, box.Max().y, 1) << name;
        EXPECT_GT(box.min.y, font->GlyphBox(U'р', size, 0).min.y) << "its feet are short";
        EXPECT_LT(font->Kerning(U'Г', U'д', size), -10) << name;

        Renderer renderer(200, 200);
        renderer.BeginFrame({200, 200});
        const Font::Glyph& glyph = font->Picture(U'д', size, 0, 1);
        // Lifted by 50, so that the feet are still within the picture.
        renderer.Quad(glyph.region, {1, 0, 0, 1, 0, 50}, glyph.box, White);
        const Picture picture = renderer.ReadPicture();
        // Adding up the shares of one column gives the thickness of the line in pixels, including
        // partly covered ones. Rows 120 to 199 reach from about 30 above the base line down to the
        // lower edge.
        float lit = 0;  // in the middle, where only the line between its feet is
        for (int y = 120; y < 200; ++y)
            lit += static_cast<float>(picture.pixels[static_cast<std::size_t>(y * 200) + 60] & 255) / 255;
        // The hyphen serves as the measure of a stroke. Its box has an empty margin of 0.05 of the
        // size on each side, so 2 * 10 = 20 is taken off at size 200.
        EXPECT_NEAR(font->GlyphBox(U'-', size, 0).size.y - size * 0.1f, lit, 2) << name;
    }
}

// The picture must cover exactly its box, else letters shift against the lines that were measured.
TEST_F(FontTest, PicturesLieInTheirBoxes) {
    const Ref<Font> font = Font::Find();
    const std::pair<char32_t, float> cases[] = {{'l', 9},  {'l', 33.3f},  {'l', 90},  {'l', 400},
                                                {U'д', 9}, {U'д', 33.3f}, {U'д', 90}, {U'д', 400}};
    for (const auto& [letter, size] : cases) {
        const int side = static_cast<int>(size * 1.5f);
        const auto extent = static_cast<float>(side);
        Renderer renderer(side, side);
        renderer.BeginFrame({extent, extent});
        // Equal to the margin around a letter, so the two cancel out below and the outlined letter
        // has to fill the box measured without an outline.
        const float outline = size / 20;
        const Font::Glyph& glyph = font->Picture(letter, size, outline, 1);
        renderer.Quad(glyph.region, {1, 0, 0, 1, size * 0.5f, size * 0.3f}, glyph.box, White);
        const Picture picture = renderer.ReadPicture();
        // The edges start at the far end and can only shrink, so a picture without a lit pixel
        // fails as well.
        float left = extent, top = extent, lit = 0;
        for (int i = 0; i < side * side; ++i) {
            const float share = static_cast<float>(picture.pixels[static_cast<std::size_t>(i)] & 255) / 255;
            lit += share;
            // A pixel counts as edge from half covered on; fainter ones only add to the sum.
            if (share < 0.5f) continue;
            left = std::min(left, static_cast<float>(i % side));
            top = std::min(top, static_cast<float>(i / side));
        }
        const Box box = font->GlyphBox(letter, size, 0);
        const float room = size * 0.05f;  // around each letter
        EXPECT_NEAR(size * 0.5f + box.min.x + room - outline, left, 1.1f) << size;
        EXPECT_NEAR(extent - (size * 0.3f + box.Max().y - room + outline), top, 1.1f) << size;
        EXPECT_GT(lit, size * size * 0.1f);
    }
}

TEST_F(FontTest, WithoutItsFileAnotherStandsInAndSaysSo) {
    EXPECT_EQ(Font::Find(), Font::Find("Nobody-Bold"));
    // Asked for again, the missing font is not reported a second time.
    EXPECT_EQ(Font::Find(), Font::Find("Nobody-Bold"));
    EXPECT_EQ(1u, log.size());

    log.clear();
    const TestFolder folder;
    // The temporary stream is closed at the end of the statement, so the file is complete before
    // the folder is searched. It has a font's name but no font in it, and the second folder does
    // not exist.
    std::ofstream(folder.path / "Comfortaa-Bold.ttf") << "this is no font";
    Fonts::Get().LookIn({folder.path, "/no/such/folder"});
    const Ref<Font> boxes = Font::Find();
    EXPECT_GT(boxes->Advance('A', 36), 0);
    EXPECT_GT(boxes->Advance(' ', 36), 0);
    EXPECT_GT(boxes->LineHeight(36), 0);
    EXPECT_EQ(0, boxes->Kerning('A', 'V', 36));
    // Stops here if there is no message, since log[0] is read next.
    ASSERT_EQ(1u, log.size());
    EXPECT_EQ("No font is installed: texts are shown as boxes. Install the package fonts-comfortaa", log[0]);
}

}  // namespace
}  // namespace hearth
