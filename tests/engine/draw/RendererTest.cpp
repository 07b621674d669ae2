/*
 * Draws into a Renderer, reads the frame back and compares single pixels with values worked out by
 * hand. Every RendererTest runs under two SDL video drivers, so the same numbers must come out of
 * both ways of drawing. Keep turns a picture into a region of some texture, BeginFrame sets the
 * size of the screen in its own units, Quad draws, and ReadPicture returns the result. Boxes are
 * given as lower left corner and size with y going up, while pixels count from the upper left.
 */
#include "engine/draw/Renderer.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/Error.h"
#include "engine/draw/Screen.h"

namespace hearth {
namespace {

constexpr Color Red{1, 0, 0}, Green{0, 1, 0}, Blue{0, 0, 1}, Gray{0.5f, 0.5f, 0.5f};

// All of it holds on the graphics card (or Mesa in its place) and for the software renderer, which blends differently.
class RendererTest : public testing::TestWithParam<const char*> {
protected:
    // SDL reads this when its video starts, so it must be set before a test makes its Renderer.
    void SetUp() override { setenv("SDL_VIDEODRIVER", GetParam(), 1); }
    // Environment variables belong to the process and would reach the tests that run later.
    void TearDown() override { unsetenv("SDL_VIDEODRIVER"); }

    static void Fill(Renderer& renderer, const TextureRegion& region, Box box, Color color,
                     Blend blend = Blend::Normal) {
        // The empty transform leaves the box where it is, so it is given directly in units of the
        // screen.
        renderer.Quad(region, {}, box, color, blend);
    }
    // Of the picture, counted from the upper left; within what rounding may do.
    static void ExpectPixel(const Picture& picture, int x, int y, int red, int green, int blue) {
        // Pixels are 0xAARRGGBB, rows from top to bottom. at() throws for a place beyond the
        // picture instead of reading past it.
        const std::uint32_t pixel = picture.pixels.at(static_cast<std::size_t>(y * picture.width + x));
        const int found[] = {static_cast<int>(pixel >> 16 & 255), static_cast<int>(pixel >> 8 & 255),
                             static_cast<int>(pixel & 255)};
        EXPECT_NEAR(red, found[0], 2) << "red at " << x << "," << y;
        EXPECT_NEAR(green, found[1], 2) << "green at " << x << "," << y;
        EXPECT_NEAR(blue, found[2], 2) << "blue at " << x << "," << y;
    }
    // The colour has its alpha in the top byte: 0xff00ff00 is full green, 0x80ff0000 half
    // transparent red.
    static Picture Plain(int size, std::uint32_t color) {
        return {size, size, std::vector<std::uint32_t>(static_cast<std::size_t>(size * size), color)};
    }
};

INSTANTIATE_TEST_SUITE_P(, RendererTest, testing::Values("offscreen", "dummy"),
                         [](const auto& info) { return std::string(info.param); });

TEST_P(RendererTest, DrawsInOrderAndTogetherWhatSharesATexture) {
    Renderer renderer(100, 100);
    renderer.BeginFrame({100, 100});
    const TextureRegion small = renderer.Keep(Plain(8, 0xff00ff00)), other = renderer.Keep(Plain(8, 0xff0000ff));
    const TextureRegion large = renderer.Keep(Plain(1100, 0xffff0000));  // too large to share
    // Each box starts 10 further right than the one before, so a strip of every layer stays
    // visible and the order can be read off from left to right.
    Fill(renderer, small, {{0, 0}, {100, 100}}, White);
    Fill(renderer, other, {{10, 0}, {90, 100}}, White);
    Fill(renderer, {}, {{20, 0}, {80, 100}}, Gray);
    Fill(renderer, large, {{30, 0}, {70, 100}}, White);
    Fill(renderer, small, {{40, 0}, {60, 100}}, White);
    Fill(renderer, small, {{400, 0}, {60, 100}}, White);  // nobody sees it
    const Picture picture = renderer.ReadPicture();
    // The two small pictures and the plain box go together, the large one needs its own piece, and
    // the small one after it a third. Drawing the small ones together out of order would save a
    // piece but cover the wrong things.
    EXPECT_EQ(3, renderer.PieceCount());
    ExpectPixel(picture, 5, 50, 0, 255, 0);
    ExpectPixel(picture, 15, 50, 0, 0, 255);
    ExpectPixel(picture, 25, 50, 128, 128, 128);
    ExpectPixel(picture, 35, 50, 255, 0, 0);
    ExpectPixel(picture, 45, 50, 0, 255, 0);
}

TEST_P(RendererTest, BlendsHalfTransparentAndAddedLight) {
    Renderer renderer(60, 20);
    renderer.BeginFrame({60, 20});
    const TextureRegion half = renderer.Keep(Plain(8, 0x80ff0000));
    Fill(renderer, {}, {{0, 0}, {60, 20}}, Gray);
    Fill(renderer, half, {{0, 0}, {20, 20}}, White);
    Fill(renderer, half, {{20, 0}, {20, 20}}, White, Blend::Additive);
    Fill(renderer, half, {{40, 0}, {20, 20}}, White.WithAlpha(0.5f));
    const Picture picture = renderer.ReadPicture();
    // Over a gray of 128, half of red gives 255 / 2 + 128 / 2 = 192 and leaves 64 of the others.
    // Added light keeps the gray whole: 128 + 128, cut off at 255. With the colour's alpha on top
    // a quarter is left: 64 + 96 = 160.
    ExpectPixel(picture, 10, 10, 192, 64, 64);
    ExpectPixel(picture, 30, 10, 255, 128, 128);
    ExpectPixel(picture, 50, 10, 160, 96, 96);
}

TEST_P(RendererTest, ClipsLieWithinEachOther) {
    Renderer renderer(200, 100);  // two real pixels for one of the screen
    renderer.BeginFrame({100, 50});
    // This clip spans 10 to 50 both ways, the next one 30 to 100 and 0 to 20. Both together leave
    // 30 to 50 across and 10 to 20 up, which is columns 60 to 99 and rows 60 to 79 of the picture.
    renderer.PushClip({{10, 10}, {40, 40}});
    renderer.PushClip({{30, 0}, {70, 20}});
    Fill(renderer, {}, {{0, 0}, {100, 50}}, Red);
    renderer.PushClip({{80, 0}, {10, 10}});  // nothing is left
    Fill(renderer, {}, {{0, 0}, {100, 50}}, Green);
    renderer.PopClip();
    renderer.PopClip();
    renderer.PopClip();
    renderer.PopClip();  // one too many does no harm
    // Reaches the corner only if no clip is left over.
    Fill(renderer, {}, {{90, 40}, {10, 10}}, Blue);
    const Picture picture = renderer.ReadPicture();
    ExpectPixel(picture, 61, 79, 255, 0, 0);  // the lower left corner of what both leave
    ExpectPixel(picture, 59, 79, 0, 0, 0);
    ExpectPixel(picture, 61, 81, 0, 0, 0);
    ExpectPixel(picture, 99, 61, 255, 0, 0);
    ExpectPixel(picture, 101, 61, 0, 0, 0);
    ExpectPixel(picture, 199, 0, 0, 0, 255);
}

TEST_P(RendererTest, APulledWindowKeepsTheScreenInItsMiddle) {
    Renderer renderer(300, 100);
    renderer.BeginFrame({50, 50});
    // The smaller of 300 / 50 and 100 / 50 counts, so the screen is 100 pixels wide and has 100 to
    // spare on each side.
    EXPECT_FLOAT_EQ(2, renderer.Fineness());
    // Window places count downwards and screen places upwards: the window's upper edge is at 50.
    EXPECT_EQ((Vector2{0, 50}), renderer.ToScreen({100, 0}));
    EXPECT_EQ((Vector2{50, 0}), renderer.ToScreen({200, 100}));
    // Larger than the screen on all sides, yet the strips beside it have to stay black.
    Fill(renderer, {}, {{-50, -50}, {500, 500}}, White);
    const Picture picture = renderer.ReadPicture();
    ExpectPixel(picture, 99, 50, 0, 0, 0);
    ExpectPixel(picture, 100, 50, 255, 255, 255);
    ExpectPixel(picture, 199, 50, 255, 255, 255);
    ExpectPixel(picture, 200, 50, 0, 0, 0);
}

// Such as the lawn around somebody whom one sees from near.
TEST_P(RendererTest, TheScreenMayBeATinyPartOfAPicture) {
    Renderer renderer(240, 400);
    renderer.BeginFrame({240, 400});
    const TextureRegion half = renderer.Keep([] {
        Picture picture = Plain(64, 0xffff0000);
        // The first 32 rows are the upper half, so green is above and red below.
        std::fill(picture.pixels.begin(), picture.pixels.begin() + 64 * 32, 0xff00ff00);
        return picture;
    }());
    Fill(renderer, {}, {{-20000, -20000}, {40000, 40000}}, Blue);
    // Reaches from -45000 to 15000 with its middle at -15000, so the whole screen lies in the
    // green half. It shows less than one row of the 64, which leaves coarse sums no room for
    // error.
    Fill(renderer, half, {{120, -45000}, {60000, 60000}}, White);
    const Picture picture = renderer.ReadPicture();
    for (const int y : {0, 399}) {
        ExpectPixel(picture, 0, y, 0, 0, 255);
        ExpectPixel(picture, 118, y, 0, 0, 255);
        ExpectPixel(picture, 121, y, 0, 255, 0);
        ExpectPixel(picture, 239, y, 0, 255, 0);
    }
}

// The software renderer's sums are too small for it, so it is put together there.
TEST_P(RendererTest, ALargePictureIsWholeAndHasNoSeams) {
    constexpr int size = 1200, half = size / 2;
    Renderer renderer(size, size);
    renderer.BeginFrame({size, size});
    const TextureRegion quarters = renderer.Keep([] {
        // Half transparent, so that a seam shows: over black it gives 128, drawn twice it would be
        // about 192, and left out 0.
        Picture picture = Plain(size, 0x80ff0000);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x)
                if ((x < half) != (y < half)) picture.pixels[static_cast<std::size_t>(y * size + x)] = 0x800000ff;
        return picture;
    }());
    Fill(renderer, quarters, {{0, 0}, {size, size}}, White);
    const Picture picture = renderer.ReadPicture();
    for (int y = 0; y < size; y += 3)
        for (int x = 0; x < size; ++x) {
            // Near the lines where the colours meet, neighbouring pixels may be mixed.
            if (std::abs(x - half) < 3 || std::abs(y - half) < 3) continue;
            const bool isBlue = (x < half) != (y < half);
            ExpectPixel(picture, x, y, isBlue ? 0 : 128, 0, isBlue ? 128 : 0);
            // Stops at the first wrong pixel; a broken picture would otherwise report hundreds of
            // thousands.
            if (HasFailure()) return;
        }
}

TEST_P(RendererTest, ALargePictureHasNoSeamsWhereverItLies) {
    constexpr int size = 900;
    Renderer renderer(size, size);
    const TextureRegion half = renderer.Keep(Plain(64, 0x80ffffff));
    for (int i = 0; i < 24; ++i) {
        // Three angles and widths from 1200 to about 1322, with odd fractions, so that inner
        // borders fall at ever different places between pixels.
        const float angle = static_cast<float>(i % 3) * 0.4f, width = 1200 + static_cast<float>(i) * 5.3f;
        // The same renderer is used for all rounds, so each frame has to start black again: what
        // is left of the last one would brighten the half transparent white.
        renderer.BeginFrame({size, size});
        const float cosine = std::cos(angle), sine = std::sin(angle);
        renderer.Quad(half, {cosine, sine, -sine, cosine, 450.3f, 450.7f}, {{-449.7f, -620}, {width, width * 0.85f}},
                      White);
        const Picture picture = renderer.ReadPicture();
        int seams = 0;
        for (int place = 0; place < size * size; ++place) {
            const int shade = static_cast<int>(picture.pixels[static_cast<std::size_t>(place)] & 255);
            // Only a circle around the middle is looked at, which the picture covers at every
            // angle. Anything but 128 is a gap or was drawn twice.
            if (std::hypot(place % size - 450, place / size - 450) < 350 && std::abs(shade - 128) > 2) ++seams;
        }
        EXPECT_EQ(0, seams) << width << " wide, turned by " << angle;
    }
}

TEST_P(RendererTest, PicturesBesideEachOtherDoNotBleed) {
    Renderer renderer(64, 64);
    renderer.BeginFrame({64, 64});
    // Kept right before and after the green one, so that red and blue may lie next to it in a
    // shared texture.
    renderer.Keep(Plain(8, 0xffff0000));
    const TextureRegion region = renderer.Keep(Plain(8, 0xff00ff00));
    renderer.Keep(Plain(8, 0xff0000ff));
    Fill(renderer, region, {{0, 0}, {64, 64}}, White);  // enlarged: the edge is looked up between two pixels
    const Picture picture = renderer.ReadPicture();
    // Eight times enlarged, the outermost pixel looks at 0.06 of the first picture pixel.
    // Smoothing takes in the neighbour for anything below a half, so without a border a foreign
    // colour would show.
    for (const int place : {0, 1, 62, 63}) ExpectPixel(picture, place, place, 0, 255, 0);
}

TEST_P(RendererTest, ALargePictureTakesNoMoreRoomThanItNeeds) {
    Renderer renderer(10, 10);
    const Texture* const page = renderer.Keep(Plain(4, 0xff00ff00)).texture;
    // Keeps adding until a picture no longer lands in the texture where the first one went.
    const Texture* texture = page;
    while (texture == page) texture = renderer.Keep(Plain(700, 0xff00ff00)).texture;
    // The new texture has exactly the size of the picture, not that of a shared page.
    EXPECT_EQ(Vector2(700, 700), texture->Size());
}

TEST_P(RendererTest, AfterTheCardLostEverythingPicturesAreMadeAnew) {
    Renderer renderer(10, 10);
    const int before = renderer.Generation();
    renderer.BeginFrame({10, 10});
    Fill(renderer, renderer.Keep(Plain(4, 0xff00ff00)), {{0, 0}, {10, 10}}, White);
    // The frame is finished first, so the loss falls between two frames.
    renderer.EndFrame();
    renderer.OnDeviceLost();
    // The changed number tells whoever holds a region that it is no longer valid. The picture is
    // therefore kept anew below instead of being drawn from the old region.
    EXPECT_NE(before, renderer.Generation());
    renderer.BeginFrame({10, 10});
    Fill(renderer, renderer.Keep(Plain(4, 0xff0000ff)), {{0, 0}, {10, 10}}, White);
    ExpectPixel(renderer.ReadPicture(), 5, 5, 0, 0, 255);
}

TEST(Screen, IsLengthenedOnOneSideToTheWindow) {
    // Same proportions as the canvas, so only the scale differs. A taller window adds height, a
    // wider one adds width: 1920 * 1280 / 720 is 3413.3, rounded to 3413.
    EXPECT_EQ((Vector2{1080, 1920}), Screen::SizeFor({540, 960}));
    EXPECT_EQ((Vector2{1080, 2400}), Screen::SizeFor({1080, 2400}));
    EXPECT_EQ((Vector2{3413, 1920}), Screen::SizeFor({1280, 720}));
    // A window without any size has no proportions to follow and gets the plain canvas.
    EXPECT_EQ(Screen::Canvas, Screen::SizeFor({0, 0}));
}

}  // namespace
}  // namespace hearth
