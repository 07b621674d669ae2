#pragma once

#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/draw/Skyline.h"
#include "engine/draw/Texture.h"

struct SDL_Renderer;
struct SDL_Surface;
struct SDL_Window;

namespace hearth {

// A picture in memory: red, green, blue and alpha of each pixel as 0xAARRGGBB, alpha not multiplied in, the first row
// on top.
struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint32_t> pixels;
};

// The same in somebody else's memory. `rowLength` counts pixels too.
struct PictureView {
    PictureView(int width, int height, std::uint32_t* pixels, int rowLength)
        : width(width), height(height), pixels(pixels), rowLength(rowLength) {}
    PictureView(Picture& picture) : PictureView(picture.width, picture.height, picture.pixels.data(), picture.width) {}

    int width, height;
    std::uint32_t* pixels;
    int rowLength;
};

// The painter on the graphics card. It draws the logical screen as large as the window allows, in the middle of it.
// Triangles that follow each other with one texture go to the card together; small pictures and letters share textures
// for that reason.
class Renderer final : public Painter {
public:
    // Draws into that window, or, without one, into memory of the given size. Throws when this machine can do neither.
    explicit Renderer(SDL_Window& window);
    explicit Renderer(int width, int height);
    ~Renderer() override;
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    // The one that draws now; throws when there is none.
    static Renderer& Get();
    // None when there is none.
    static Renderer* Find();

    void BeginFrame(Vector2 screen);
    // What was drawn since BeginFrame, as a PNG. Throws when it can't be written.
    void SavePicture(const std::filesystem::path& file);
    Picture ReadPicture();
    void EndFrame();
    // How many pieces the frame's triangles took so far.
    int PieceCount() const { return pieceCount_; }

    // Whether EndFrame takes until the display is ready for the next picture.
    bool WaitsForDisplay() const;

    // From pixels of the window, the first row on top, to the logical screen.
    Vector2 ToScreen(Vector2 windowPixel) const;

    // Puts a picture onto the card. It stays until the generation changes, as it does when the card loses everything;
    // then its owner makes it anew. The pixels are used up.
    TextureRegion Keep(PictureView picture);
    TextureRegion Keep(Picture&& picture) { return Keep(PictureView(picture)); }
    // Frees a large picture whose region nobody draws any more. Small ones share their texture and stay.
    void Release(const TextureRegion& region);
    int Generation() const override { return generation_; }
    void OnDeviceLost();

    void Triangles(const Texture* texture, std::span<const Vertex> corners, std::span<const int> indices,
                   Blend blend) override;
    void PushClip(const Box& pixels) override;
    void PopClip() override;
    float Fineness() const override { return scale_; }

private:
    // A texture that is filled with pictures.
    struct Page {
        std::unique_ptr<Texture> texture;
        Skyline room;
    };
    // In pixels of the window.
    struct Area {
        int left, top, right, bottom;
    };

    void Open();
    std::unique_ptr<Texture> MakeTexture(int width, int height);
    void Upload(const Texture& texture, int x, int y, const PictureView& picture);
    Page& AddPage();
    // None for a picture that had better have a texture of its own.
    std::optional<std::pair<const Texture*, Skyline::Place>> FindRoom(const PictureView& picture);
    // Of triangles whose corners begin there, and lie below and to the right of `start`.
    void AddPartsInside(std::size_t first, std::span<const int> indices, Vector2 start);
    float LargestPart() const;  // its longer side
    void AddShape(const std::vector<Vertex>& corners);
    void Flush();
    void UseClip();

    SDL_Surface* memory_ = nullptr;  // what is drawn on when there is neither window nor card
    SDL_Window* ownWindow_ = nullptr;
    bool hasVideo_ = false;
    SDL_Renderer* renderer_ = nullptr;
    bool isPremultiplied_ = true;  // the software renderer can't blend that way
    int largestTexture_ = 2048;
    int generation_ = 0;

    std::vector<Page> pages_;
    std::vector<std::unique_ptr<Texture>> ownTextures_;  // of pictures that are too large to share one

    Vector2 screen_{1, 1}, corner_;  // the logical screen and where its upper left lies in the window
    float scale_ = 1;

    std::vector<Area> clips_;
    const Texture* texture_ = nullptr;
    Blend blend_ = Blend::Normal;
    std::vector<Vertex> corners_;
    std::vector<int> indices_;
    int pieceCount_ = 0;
};

}  // namespace hearth
