/*
 * Small SVG pictures and text lists are written into a folder, which is then handed to Sprites.
 * The checks look at what Find returns, at the lines that reach the log, or at pixels that a
 * Renderer drew and gave back. The tests that write files do it before Add, and two others use the
 * game's own pictures instead.
 */
#include "engine/draw/Sprites.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Renderer.h"
#include "tests/engine/frame/TestEngine.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

// The order of the members counts. folder_ refers into place_, and listener_ comes after log_
// because its lambda writes there, so it is also gone before log_ is. As it is made after the
// engine, messages from the engine's start are not counted.
class SpritesTest : public testing::Test {
protected:
    SpritesTest() { std::filesystem::create_directories(folder_ / "deep"); }

    // The stream is a temporary, so the file is closed and complete when the statement ends. A
    // folder that doesn't exist makes the stream fail silently and nothing is written; that is why
    // the constructor makes "deep" beforehand.
    void Write(const char* name, std::string_view text) { std::ofstream(folder_ / name) << text; }

    TestFolder place_;
    TestEngine engine_;
    const std::filesystem::path& folder_ = place_.path;
    std::vector<std::string> log_;
    LogListener listener_{[this](const LogLine& line) { log_.push_back(line.message); }};
};

TEST_F(SpritesTest, MissingAndBrokenOnesAreNoneAndToldOnce) {
    Write("test_half.svg", "<svg viewBox='0 0 10 10'><path d='M0 0");
    Write("test_sizeless.svg", "<svg><rect width='10' height='10'/></svg>");
    Write("test_empty.svg", "");
    Write("deep/test_half.svg", "<svg");
    Sprites& sprites = Sprites::Get();
    sprites.Add(folder_);
    // The clash shows that folders below are searched too and that a picture's name leaves out its
    // folder. The broken contents are not told yet, only when Find asks for them.
    EXPECT_EQ(1u, log_.size());  // two of one name
    for (const char* name : {"test_half", "test_sizeless", "test_empty", "test_gone"}) {
        log_.clear();
        // Three requests but one line in the log: a failure is told at the first request and the
        // later ones are quiet. This holds for unreadable files as well as for test_gone, which
        // has no file.
        for (int i = 0; i < 3; ++i) EXPECT_FALSE(sprites.Find(name)) << name;
        EXPECT_EQ(1u, log_.size()) << name;
    }
    log_.clear();
    EXPECT_FALSE(sprites.Find(""));
    EXPECT_TRUE(log_.empty());
}

TEST_F(SpritesTest, TheSameNameIsTheSameSpriteWithItsSizeAndEdges) {
    Write("deep/test_panel.svg", "<svg viewBox='0 0 192 112'/>");
    Write("test_frame.svg", "<svg viewBox='5,5,40,40'/>");
    Write("edges.txt", "# edges\n\ntest_panel 1 2 3 4.5\ntest_frame 12 # all\nnobody 3\ntest_frame 1 2\n");
    Sprites& sprites = Sprites::Get();
    sprites.Add(folder_);
    const Ref<Sprite> panel = sprites.Find("test_panel");
    EXPECT_EQ(panel, sprites.Find("test_panel"));
    EXPECT_EQ((Vector2{192, 112}), panel->Size());
    EXPECT_EQ(2, panel->NineSlice().bottom);
    EXPECT_EQ(4.5f, panel->NineSlice().top);
    EXPECT_EQ(12, sprites.Find("test_frame")->NineSlice().right);
    ASSERT_EQ(2u, log_.size());
    EXPECT_TRUE(log_[0].ends_with("edges.txt:5: there is no such picture")) << log_[0];
    EXPECT_TRUE(log_[1].ends_with("edges.txt:6: one width is needed, or four")) << log_[1];
}

TEST_F(SpritesTest, APictureLiesWhereItWasDrawn) {
    // Green with a red lower right quarter, and not square: nothing may be moved or squeezed.
    Write("test_map.svg",
          "<svg viewBox='0 0 30 50' width='30' height='50'><rect width='30' height='50' fill='#00ff00'/>"
          "<rect x='15' y='25' width='15' height='25' fill='#ff0000'/></svg>");
    Sprites::Get().Add(folder_);
    const Ref<Sprite> sprite = Sprites::Get().Find("test_map");
    for (const float fineness : {0.3f, 1.0f, 3.3f, 12.0f}) {
        Renderer renderer(static_cast<int>(30 * fineness), static_cast<int>(50 * fineness));
        renderer.BeginFrame({30, 50});
        renderer.Quad(sprite->Texture(fineness), {}, {{}, sprite->Size()}, White);
        const Picture picture = renderer.ReadPicture();
        int wrong = 0;
        for (int y = 0; y < picture.height; ++y)
            for (int x = 0; x < picture.width; ++x) {
                // Takes the middle of the pixel as a share of the whole, so one rule fits every
                // size. Row 0 is the top, as in the SVG.
                const float right = (static_cast<float>(x) + 0.5f) / static_cast<float>(picture.width);
                const float down = (static_cast<float>(y) + 0.5f) / static_cast<float>(picture.height);
                const std::uint32_t wanted = right > 0.5f && down > 0.5f ? 0xffff0000 : 0xff00ff00;
                // Pixels near the color change may be blended and are left out. At fineness 0.3
                // the picture is 9 wide; columns 3 to 5 lie at most 1 pixel from the middle and
                // are skipped, column 2 is 2 away and is checked.
                const bool isBorder =
                    std::abs(right - 0.5f) * picture.width < 1.5f || std::abs(down - 0.5f) * picture.height < 1.5f;
                const std::uint32_t found = picture.pixels[static_cast<std::size_t>(y * picture.width + x)];
                // The mask keeps the two highest bits of each color, so 192 to 255 passes for full
                // and 0 to 63 for none. Alpha is not compared.
                if (!isBorder && (found & 0xc0c0c0) != (wanted & 0xc0c0c0)) ++wrong;
            }
        EXPECT_EQ(0, wrong) << "of " << picture.width * picture.height << " at " << fineness;
    }
}

TEST_F(SpritesTest, PicturesArePutTogetherFromOthers) {
    const auto svg = [](const char* color) {
        return Format("<svg viewBox='0 0 10 10'><rect width='10' height='10' {0}/></svg>", color);
    };
    Write("test_ground.svg", svg("fill='#ff0000'"));
    Write("test_veil.svg", svg("fill='#0000ff' fill-opacity='0.5'"));
    Write("test_hole.svg", "<svg viewBox='0 0 10 10'/>");
    Write("combined.txt", R"(test_half = test_ground test_veil
test_most = test_half test_veil test_hole  # one from above
test_lost = test_gone
test_veil = test_hole
test_light = test_hole test_veil
)");
    Sprites::Get().Add(folder_);
    ASSERT_EQ(2u, log_.size());
    EXPECT_TRUE(log_[0].ends_with("combined.txt:3: there is no picture test_gone")) << log_[0];
    EXPECT_TRUE(log_[1].ends_with("combined.txt:4: there is a picture test_veil already")) << log_[1];
    Renderer renderer(10, 10);
    // Half blue over red 255 leaves red 127 and adds blue 128, which is 0x7f0080. A second veil
    // halves that again and adds 128: red 63, blue 192, which is 0x3f00c0. The hole changes
    // nothing.
    const std::pair<const char*, std::uint32_t> pictures[] = {
        {"test_half", 0x7f0080}, {"test_most", 0x3f00c0}, {"test_light", 0x000080}};
    for (const auto& [name, wanted] : pictures) {
        renderer.BeginFrame({10, 10});
        renderer.Quad(Sprites::Get().Find(name)->Texture(1), {}, {{}, {10, 10}}, White);
        // Column 5 of row 5 in a picture 10 wide, well inside the edges.
        const std::uint32_t found = renderer.ReadPicture().pixels[55];
        for (const int shift : {0, 8, 16})
            EXPECT_NEAR(static_cast<int>(found >> shift & 0xff), static_cast<int>(wanted >> shift & 0xff), 3) << name;
    }
}

TEST_F(SpritesTest, OnlyPicturesWithSharpLinesGrowWithTheScreen) {
    Write("test_glow.svg", "<svg viewBox='0 0 100 50'/>");
    Write("test_leaf.svg", "<svg viewBox='0 0 100 50'/>");
    Write("soft.txt", "test_glow\n");
    Sprites::Get().Add(folder_);
    Renderer renderer(10, 10);
    const auto pixels = [](const char* name) {
        // The region may be just a part of a larger texture, so its share is multiplied by the
        // texture's size to get pixels. At fineness 7, a width of 100 asks for 700; the picture
        // named in soft.txt stays at about 256.
        const TextureRegion& region = Sprites::Get().Find(name)->Texture(7);
        return ((region.bottomRight - region.topLeft) * region.texture->Size()).x;
    };
    EXPECT_NEAR(256, pixels("test_glow"), 1);
    EXPECT_LE(700, pixels("test_leaf"));
}

TEST_F(SpritesTest, WhatWasDrawnAheadIsThereWhenItIsSeen) {
    Write("test_green.svg", "<svg viewBox='0 0 64 64'><rect width='64' height='64' fill='#00ff00'/></svg>");
    Sprites& sprites = Sprites::Get();
    sprites.Add(folder_);
    Renderer renderer(64, 64);
    renderer.BeginFrame({64, 64});
    const Ref<Sprite> green = sprites.Find("test_green");
    // The lambda asks for the texture just as drawing would, and Prepare makes what was asked for.
    // It isn't done when the call returns: the engine has to run first.
    const LoadOperation<bool> ready = sprites.Prepare(sprites.AskedFor([&] { green->Texture(1); }));
    EXPECT_FALSE(ready.IsDone());
    engine_.engine.RunFor(1);
    ASSERT_TRUE(ready.IsDone());

    std::filesystem::remove(folder_ / "test_green.svg");  // whoever draws it only now fails
    renderer.Quad(green->Texture(1), {}, {{}, {64, 64}}, White);
    EXPECT_EQ(renderer.ReadPicture().pixels[2000], 0xff00ff00);
}

TEST_F(SpritesTest, ALargePictureLeavesTheCardInTheMiddleOfAFrameAndComesBack) {
    Renderer renderer(100, 100);
    Sprite& sprite = *Sprites::Get().Find("curtain_background");
    // Starts without the texture, whatever was drawn before, so that the first draw has to load
    // it.
    sprite.Unload();
    renderer.BeginFrame({100, 100});
    // Asks for the texture anew at each draw, since the one from before an Unload can't be counted
    // on.
    const auto draw = [&] { renderer.Quad(sprite.Texture(1), {}, {{0, 0}, {100, 100}}, White, Blend::Normal); };
    draw();
    sprite.Unload();
    const std::vector<std::uint32_t> before = renderer.ReadPicture().pixels;
    // Covers the whole frame in white. Otherwise the pixels of the first draw would still be there
    // and the comparison would hold even if the second draw did nothing.
    renderer.Quad({}, {}, {{0, 0}, {100, 100}}, White, Blend::Normal);
    draw();
    EXPECT_EQ(renderer.ReadPicture().pixels, before);
}

TEST_F(SpritesTest, AllPicturesOfTheGameCanBeDrawn) {
    Renderer renderer(64, 64);
    renderer.BeginFrame({64, 64});
    Sprites& sprites = Sprites::Get();
    // Guards the loop below, which would pass with an empty list.
    EXPECT_LT(100u, sprites.Names().size());
    for (const std::string& name : sprites.Names()) {
        const Ref<Sprite> sprite = sprites.Find(name);
        ASSERT_TRUE(sprite) << name;
        // A low fineness keeps the textures small while each picture still has to be read and
        // drawn.
        sprite->Texture(0.1f);
        const Sprite::Edges& edges = sprite->NineSlice();
        // Opposite edges must fit beside each other in the picture, or the middle of the nine
        // parts would have a negative size.
        EXPECT_LE(edges.left + edges.right, sprite->Size().x) << name;
        EXPECT_LE(edges.bottom + edges.top, sprite->Size().y) << name;
    }
    // Compared with an empty list instead of asking for empty(), so that a failure prints the
    // messages.
    EXPECT_EQ(std::vector<std::string>(), log_);
}

}  // namespace
}  // namespace hearth
