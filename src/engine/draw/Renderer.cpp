/*
 * Draws triangles through SDL in as few calls as it can. Keep packs pictures into shared pages or
 * gives them a texture of their own. Triangles turns logical places (y up) into window pixels (y
 * down) and collects them in corners_ and indices_; Flush sends these off when the texture, the
 * clip or, on some renderers, the blending changes. BeginFrame has to come first, since it sets
 * the scale, the margin and the lowest clip that all later calls use; EndFrame sends the rest and
 * shows the frame. Whether colours are multiplied by their alpha beforehand is settled when the
 * first page is made.
 */
#include "engine/draw/Renderer.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <string>

#include "engine/base/Error.h"
#include "engine/base/Log.h"

namespace hearth {

namespace {

// The renderer opened last. Its destructor clears this only if no later one has taken the place.
Renderer* current = nullptr;

// Mesa, which draws where there is no card, loses memory of its own: that would hide what the sanitizers look for.
#if __has_feature(address_sanitizer)
constexpr bool UsesCardInMemory = false;
#else
constexpr bool UsesCardInMemory = true;
#endif

// Nearly everything that is seen together lies in the first page, so that a frame goes to the card in a few pieces.
// Each takes time, and memory where the processor stands in for the card.
constexpr SDL_Point FirstPage{4096, 2048}, LaterPage{1024, 512};
constexpr int PixelsForEachOfScreen = 5;  // in the first page: on a finer screen all pictures are larger
constexpr int LargestShared = 800;        // pictures beyond this have a texture of their own
constexpr int LargestInNewPage = 256;     // those beyond this too, when no page has room: a new one may stay empty
constexpr int WhiteSize = 4;
// In pixels. Where there is no card, SDL multiplies a triangle's area with places in its texture, and that must not
// grow beyond what 32 bits hold.
constexpr float LargestTriangle = 10000, LargestWithoutCard = 350;

// The colours of textures hold their alpha already. Edges stay clean when a picture is shrunk or turned, and light that
// only adds needs no other blending: its alpha is 0.
SDL_BlendMode Premultiplied() {
    return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

// Rounds to the nearest: half transparent red 0x80ff0000 has alpha 128, its red becomes (255 * 128
// + 127) / 255 = 128, and the result is 0x80800000.
std::uint32_t Premultiply(std::uint32_t pixel) {
    const std::uint32_t alpha = pixel >> 24;
    const auto channel = [&](int shift) { return ((pixel >> shift & 0xff) * alpha + 127) / 255 << shift; };
    return alpha << 24 | channel(16) | channel(8) | channel(0);
}

Vertex Between(const Vertex& a, const Vertex& b, float share) {
    Vertex between{Lerp(a.position, b.position, share), a.color, Lerp(a.texture, b.texture, share)};
    for (std::uint8_t Color8::* const channel : {&Color8::r, &Color8::g, &Color8::b, &Color8::a})
        between.color.*channel = static_cast<std::uint8_t>(std::lerp(a.color.*channel, b.color.*channel, share) + 0.5f);
    return between;
}

// What of a shape without dents lies in this part of the window.
std::vector<Vertex> Cut(std::vector<Vertex> shape, Vector2 from, Vector2 to) {
    // Each side is a direction that points inwards and the place where the inside begins along it.
    // The right one asks for -x >= -to.x, which is x <= to.x.
    const struct {
        float x, y, start;
    } sides[] = {{1, 0, from.x}, {0, 1, from.y}, {-1, 0, -to.x}, {0, -1, -to.y}};
    for (const auto& side : sides) {
        const auto depth = [&](const Vertex& corner) {
            return corner.position.x * side.x + corner.position.y * side.y - side.start;
        };
        std::vector<Vertex> left;
        for (std::size_t i = 0; i < shape.size(); ++i) {
            const Vertex &corner = shape[i], &next = shape[(i + 1) % shape.size()];
            const float here = depth(corner), there = depth(next);
            if (here >= 0) left.push_back(corner);
            // The edge crosses the side here. With depths 3 and -1 the share is 3 / 4 of the way
            // to the next corner. A corner exactly on the side counts as inside; a shape wholly
            // outside ends up empty.
            if ((here < 0) != (there < 0)) left.push_back(Between(corner, next, here / (here - there)));
        }
        shape = std::move(left);
    }
    return shape;
}

}  // namespace

Renderer::Renderer(SDL_Window& window) {
    renderer_ = SDL_CreateRenderer(&window, -1, SDL_RENDERER_PRESENTVSYNC);
    if (!renderer_) throw Error(std::string("nothing can be drawn in this window: ") + SDL_GetError());
    Open();
}

Renderer::Renderer(int width, int height) {
    // The card (or what stands in for it) draws as in a window; without one the plain software renderer does.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // Remembers whether video was started here, because the destructor may only end what this has
    // begun. The hint above has to be set before SDL starts it.
    hasVideo_ = UsesCardInMemory && SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (hasVideo_) {
        ownWindow_ = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_HIDDEN);
        if (ownWindow_) renderer_ = SDL_CreateRenderer(ownWindow_, -1, SDL_RENDERER_ACCELERATED);
    }
    // Reached when video, the window or the accelerated renderer failed; what was already made
    // stays until the destructor.
    if (!renderer_) {
        memory_ = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
        if (memory_) renderer_ = SDL_CreateSoftwareRenderer(memory_);
    }
    if (!renderer_) throw Error(std::string("no picture can be drawn: ") + SDL_GetError());
    Open();
}

void Renderer::Open() {
    SDL_RendererInfo info;
    SDL_GetRendererInfo(renderer_, &info);
    // A renderer that names no limit reports 0, and then largestTexture_ keeps the value it had.
    // It must be known before OnDeviceLost, which makes the first page by it.
    if (info.max_texture_width > 0) largestTexture_ = std::min(info.max_texture_width, info.max_texture_height);
    current = this;
    OnDeviceLost();
}

Renderer::~Renderer() {
    if (current == this) current = nullptr;
    // The renderer goes first, as it still draws onto the surface or the window; video goes last,
    // as the window belongs to it.
    SDL_DestroyRenderer(renderer_);
    if (memory_) SDL_FreeSurface(memory_);
    if (ownWindow_) SDL_DestroyWindow(ownWindow_);
    if (hasVideo_) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

// Null while no renderer is open, for callers that can do without; Get throws instead.
Renderer* Renderer::Find() {
    return current;
}

Renderer& Renderer::Get() {
    if (!current) throw NullReferenceError("pictures exist only while something is drawn");
    return *current;
}

bool Renderer::WaitsForDisplay() const {
    SDL_RendererInfo info;
    // Asks the renderer what it really does, since the wish for vsync at its making may not have
    // been granted.
    return SDL_GetRendererInfo(renderer_, &info) == 0 && (info.flags & SDL_RENDERER_PRESENTVSYNC);
}

void Renderer::OnDeviceLost() {
    static int generations = 0;
    // The counter is shared by all renderers, so that texture places kept from an earlier one
    // don't pass for valid in a new one either.
    generation_ = ++generations;
    for (const Page& page : pages_) SDL_DestroyTexture(page.texture->handle_);
    for (const auto& texture : ownTextures_) SDL_DestroyTexture(texture->handle_);
    pages_.clear();
    ownTextures_.clear();
    // What was collected pointed into textures that are gone now. Null makes the next Triangles
    // choose its texture anew.
    texture_ = nullptr;
    corners_.clear();
    indices_.clear();
    AddPage();  // for plain colours; and from here on it is known how this card blends
}

std::unique_ptr<Texture> Renderer::MakeTexture(int width, int height) {
    auto texture = std::make_unique<Texture>();
    texture->handle_ = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, width, height);
    if (!texture->handle_) throw Error(std::string("no room for pictures: ") + SDL_GetError());
    texture->size_ = Vector2(static_cast<float>(width), static_cast<float>(height));
    SDL_SetTextureScaleMode(texture->handle_, SDL_ScaleModeLinear);
    // One refusal turns this off for good, and Flush then sets the blending itself. The first page
    // is made before any picture comes to Keep, so pictures and corner colours agree on it.
    isPremultiplied_ = isPremultiplied_ && SDL_SetTextureBlendMode(texture->handle_, Premultiplied()) == 0;
    return texture;
}

void Renderer::Upload(const Texture& texture, int x, int y, const PictureView& picture) {
    const SDL_Rect area{x, y, picture.width, picture.height};
    // SDL wants the length of a row in bytes, and rowLength counts pixels of 4 bytes. It may be
    // longer than the picture is wide, for a part of a larger one.
    SDL_UpdateTexture(texture.handle_, &area, picture.pixels, picture.rowLength * 4);
}

Renderer::Page& Renderer::AddPage() {
    SDL_Point wanted = LaterPage;
    if (pages_.empty()) {
        int width = 0, height = 0;
        SDL_GetRendererOutputSize(renderer_, &width, &height);
        // A window of 1920 by 1080 asks for 2073600 * 5 / 4096 = 2531 rows; a small one gets the
        // 2048 of FirstPage.
        wanted = {FirstPage.x, std::max(FirstPage.y, width * height * PixelsForEachOfScreen / FirstPage.x)};
    }
    const int width = std::min(wanted.x, largestTexture_), height = std::min(wanted.y, largestTexture_);
    Page page{MakeTexture(width, height), Skyline(width, height)};
    // Plain colours read this corner, so that they can go to the card together with the page's pictures.
    std::uint32_t white[WhiteSize * WhiteSize];
    std::fill(std::begin(white), std::end(white), ~0u);
    Upload(*page.texture, 0, 0, {WhiteSize, WhiteSize, white, WhiteSize});
    // The middle of the white square, 2 pixels from each edge: smoothing mixes in the neighbouring
    // pixels, and these are white too.
    page.texture->white_ = {WhiteSize / 2 / page.texture->size_.x, WhiteSize / 2 / page.texture->size_.y};
    // Has to be the first thing taken: the white was put at 0, 0 and the place that comes back is
    // not looked at.
    page.room.Take(WhiteSize, WhiteSize);
    // When pages_ grows, its pages move, so a Page& holds only until the next one is added. The
    // textures lie behind pointers of their own and stay put, which the regions given out rely on.
    return pages_.emplace_back(std::move(page));
}

std::optional<std::pair<const Texture*, Skyline::Place>> Renderer::FindRoom(const PictureView& picture) {
    // Two more on each side length, for the border of one pixel that Keep draws around the
    // picture.
    const int longest = std::max(picture.width, picture.height), width = picture.width + 2, height = picture.height + 2;
    if (longest > LargestShared) return std::nullopt;
    for (Page& page : pages_)
        if (const auto place = page.room.Take(width, height)) return {{page.texture.get(), *place}};
    // A picture of 300 by 40 takes a gap in a page that is there, but no page is made for it; the
    // caller then gives it its own texture.
    if (longest > LargestInNewPage) return std::nullopt;
    Page& page = AddPage();
    return {{page.texture.get(), page.room.Take(width, height).value()}};
}

TextureRegion Renderer::Keep(PictureView picture) {
    const auto region = [&](const Texture& texture, int x, int y) {
        const Vector2 size = texture.size_;
        const auto share = [size](int x, int y) {
            return Vector2{static_cast<float>(x) / size.x, static_cast<float>(y) / size.y};
        };
        return TextureRegion{&texture, share(x, y), share(x + picture.width, y + picture.height)};
    };
    if (picture.width > largestTexture_ || picture.height > largestTexture_)
        throw ArgumentError("a picture is too large for the graphics card");
    if (isPremultiplied_)
        for (int row = 0; row < picture.height; ++row) {
            // This changes the caller's pixels in place: the same buffer handed in twice would be
            // multiplied twice and come out too dark.
            std::uint32_t* const first = picture.pixels + row * picture.rowLength;
            std::transform(first, first + picture.width, first, Premultiply);
        }
    const auto room = FindRoom(picture);
    if (!room) {
        const Texture& own = *ownTextures_.emplace_back(MakeTexture(picture.width, picture.height));
        Upload(own, 0, 0, picture);
        return region(own, 0, 0);
    }
    const auto [texture, place] = *room;
    const int width = picture.width + 2, height = picture.height + 2;
    // Its edge is repeated around it, as the card does at the edge of a texture.
    std::vector<std::uint32_t> bordered;
    bordered.reserve(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    for (int row = -1; row <= picture.height; ++row) {
        // The clamp repeats the first and last row: a picture of 3 by 2 becomes 5 by 4, from rows
        // 0, 0, 1, 1. Without this border smoothing would mix in the neighbours on the page. It
        // needs a picture of at least one pixel.
        const std::uint32_t* first = picture.pixels + std::clamp(row, 0, picture.height - 1) * picture.rowLength;
        bordered.push_back(first[0]);
        bordered.insert(bordered.end(), first, first + picture.width);
        bordered.push_back(first[picture.width - 1]);
    }
    Upload(*texture, place.x, place.y, {width, height, bordered.data(), width});
    // Skips the border, so that the region covers just the picture.
    return region(*texture, place.x + 1, place.y + 1);
}

void Renderer::BeginFrame(Vector2 screen) {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer_, &width, &height);
    screen_ = screen;
    // The smaller scale lets the whole screen fit: 1280 by 720 in a window of 1920 by 1200 gets
    // 1.5, not 1.67, and corner_ becomes 0, 60, which leaves black bars above and below.
    scale_ = std::min(static_cast<float>(width) / screen.x, static_cast<float>(height) / screen.y);
    corner_ = (Vector2{static_cast<float>(width), static_cast<float>(height)} - screen * scale_) * 0.5f;
    pieceCount_ = 0;
    SDL_RenderSetClipRect(renderer_, nullptr);
    SDL_SetRenderDrawColor(renderer_, 0, 0, 0, 255);
    SDL_RenderClear(renderer_);
    // Begins the stack anew with the screen without its bars, whatever the last frame left on it.
    clips_ = {{static_cast<int>(std::lround(corner_.x)), static_cast<int>(std::lround(corner_.y)),
               static_cast<int>(std::lround(corner_.x + screen.x * scale_)),
               static_cast<int>(std::lround(corner_.y + screen.y * scale_))}};
    UseClip();
}

Vector2 Renderer::ToScreen(Vector2 windowPixel) const {
    // Undoes what Triangles does to places: with scale 1.5, corner_ 0, 60 and a height of 720, the
    // window pixel 0, 60 is 0, 720, the upper left of the screen.
    const Vector2 place = (windowPixel - corner_) / scale_;
    return {place.x, screen_.y - place.y};
}

void Renderer::Release(const TextureRegion& region) {
    // Collected triangles may still read this texture, so they go out first, and texture_ must not
    // keep pointing to it. A region on a shared page matches nothing below, and its room stays
    // taken.
    Flush();
    texture_ = nullptr;
    std::erase_if(ownTextures_, [&](const std::unique_ptr<Texture>& texture) {
        if (texture.get() != region.texture) return false;
        SDL_DestroyTexture(texture->handle_);
        return true;
    });
}

void Renderer::Triangles(const Texture* texture, std::span<const Vertex> corners, std::span<const int> indices,
                         Blend blend) {
    const Texture* wanted = texture;
    // Plain colours stay with the texture in use if it has a white corner, which saves a Flush;
    // white_.x is negative where there is none.
    if (!wanted) wanted = texture_ && texture_->white_.x >= 0 ? texture_ : pages_.front().texture.get();
    // With multiplied colours a change of blending needs no Flush, because each corner's alpha
    // says how it blends.
    if (wanted != texture_ || (blend != blend_ && !isPremultiplied_)) {
        Flush();
        texture_ = wanted;
        blend_ = blend;
    }
    const std::size_t first = corners_.size();
    const Area& clip = clips_.back();
    Vector2 min{1e9f, 1e9f}, max{-1e9f, -1e9f};
    for (const Vertex& corner : corners) {
        Vertex& seen = corners_.emplace_back(corner);
        seen.position = {corner_.x + corner.position.x * scale_, corner_.y + (screen_.y - corner.position.y) * scale_};
        min = {std::min(min.x, seen.position.x), std::min(min.y, seen.position.y)};
        max = {std::max(max.x, seen.position.x), std::max(max.y, seen.position.y)};
        if (!texture) seen.texture = texture_->white_;
        if (!isPremultiplied_) continue;
        Color8& color = seen.color;
        const auto multiplied = [a = color.a](int channel) {
            return static_cast<std::uint8_t>((channel * a + 127) / 255);
        };
        color.r = multiplied(color.r);
        color.g = multiplied(color.g);
        color.b = multiplied(color.b);
        // The card keeps 1 - alpha of what is behind; with 0 that is all of it, and the colour is
        // merely added.
        if (blend == Blend::Additive) color.a = 0;
    }
    // What nobody would see need not go to the card: the many rows of a list that lie outside its window, for example.
    if (!(max.x > clip.left && min.x < clip.right && max.y > clip.top && min.y < clip.bottom)) {
        // Takes back the corners just added, before an index names them. A call without corners
        // ends here too, since min then still lies beyond max.
        corners_.resize(first);
        return;
    }
    if (std::max(max.x - min.x, max.y - min.y) > LargestPart()) return AddPartsInside(first, indices, min);
    // The caller counts its corners from 0, here they begin at `first`.
    for (const int index : indices) indices_.push_back(static_cast<int>(first) + index);
}

float Renderer::LargestPart() const {
    return isPremultiplied_ ? LargestTriangle : LargestWithoutCard;
}

void Renderer::AddPartsInside(std::size_t first, std::span<const int> indices, Vector2 start) {
    const Area& clip = clips_.back();
    const float side = LargestPart();
    // All of them are cut along the same lines, else neighbours would not fit together any more.
    start = {std::max(std::floor(start.x), static_cast<float>(clip.left)),
             std::max(std::floor(start.y), static_cast<float>(clip.top))};
    const Vector2 end{static_cast<float>(clip.right), static_cast<float>(clip.bottom)};
    const auto lineBefore = [side](float place, float start) {
        // The last grid line at or before a place: with a side of 350 and a start of 0, 800 gives
        // 700. A place before the start gives the start, so no parts are cut where the clip hides
        // them.
        return start + std::max(std::floor((place - start) / side), 0.0f) * side;
    };
    for (std::size_t i = 0; i + 2 < indices.size(); i += 3) {
        const auto corner = [&](std::size_t next) {
            return corners_[first + static_cast<std::size_t>(indices[i + next])];
        };
        // Copies, because AddShape lengthens corners_ while the loops run. The corners added by
        // Triangles stay in there, but no index names them.
        const std::vector<Vertex> triangle{corner(0), corner(1), corner(2)};
        const auto [left, right] =
            std::minmax({triangle[0].position.x, triangle[1].position.x, triangle[2].position.x});
        const auto [top, bottom] =
            std::minmax({triangle[0].position.y, triangle[1].position.y, triangle[2].position.y});
        // A triangle from 0 to 800 with a side of 350 is cut at 350 and 700 into three columns.
        // Cells that it doesn't touch come back empty from Cut and add nothing.
        for (float y = lineBefore(top, start.y); y < std::min(bottom, end.y); y += side)
            for (float x = lineBefore(left, start.x); x < std::min(right, end.x); x += side)
                AddShape(Cut(triangle, {x, y}, {std::min(x + side, end.x), std::min(y + side, end.y)}));
    }
}

// A fan around the first corner, which only fits shapes without dents: 5 corners make 3 triangles
// with 9 corners of their own. Fewer than 3 corners add nothing.
void Renderer::AddShape(const std::vector<Vertex>& corners) {
    // No triangle shares a corner: without a card SDL would take some pairs for rectangles, and draw those too small.
    for (std::size_t next = 2; next < corners.size(); ++next)
        for (const std::size_t corner : {std::size_t{0}, next - 1, next}) {
            indices_.push_back(static_cast<int>(corners_.size()));
            corners_.push_back(corners[corner]);
        }
}

// Has to come before each change of texture, clip or blending, since the collected triangles would
// else be drawn with the new one. Indices exist only after Triangles has chosen a texture, so
// texture_ is not null here.
void Renderer::Flush() {
    if (!indices_.empty()) {
        if (!isPremultiplied_) {
            SDL_SetTextureBlendMode(texture_->handle_,
                                    blend_ == Blend::Additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
            // It cuts off what is behind the point: 349.9999 would leave a gap beside 350.
            for (Vertex& corner : corners_) corner.position += {0.01f, 0.01f};
        }
        static_assert(sizeof(Color8) == sizeof(SDL_Color));
        const Vertex& first = corners_.front();
        // SDL reads place, colour and texture place straight out of the vertices, stepping one
        // Vertex at a time; for that Color8 must lie in memory like SDL_Color.
        SDL_RenderGeometryRaw(renderer_, texture_->handle_, &first.position.x, sizeof(Vertex),
                              reinterpret_cast<const SDL_Color*>(&first.color), sizeof(Vertex), &first.texture.x,
                              sizeof(Vertex), static_cast<int>(corners_.size()), indices_.data(),
                              static_cast<int>(indices_.size()), sizeof(int));
        ++pieceCount_;
    }
    corners_.clear();
    indices_.clear();
}

void Renderer::PushClip(const Box& pixels) {
    Flush();
    const Area& outer = clips_.back();
    const auto x = [&](float place) { return static_cast<int>(std::lround(corner_.x + place * scale_)); };
    const auto y = [&](float place) { return static_cast<int>(std::lround(corner_.y + (screen_.y - place) * scale_)); };
    // The upper edge comes from Max().y, as y is turned over: with scale 1.5, corner_.y 60 and a
    // height of 720, a box from 100 to 200 reaches from 840 to 990. Cut with the outer area, an
    // inner clip can only get smaller.
    clips_.push_back({std::max(outer.left, x(pixels.min.x)), std::max(outer.top, y(pixels.Max().y)),
                      std::min(outer.right, x(pixels.Max().x)), std::min(outer.bottom, y(pixels.min.y))});
    UseClip();
}

void Renderer::PopClip() {
    // The area from BeginFrame always stays, because the others read clips_.back() without asking.
    if (clips_.size() <= 1) return;
    Flush();
    clips_.pop_back();
    UseClip();
}

void Renderer::UseClip() {
    const Area& clip = clips_.back();
    // Boxes that don't overlap leave the right edge before the left; a size of 0 then lets nothing
    // through.
    const SDL_Rect area{clip.left, clip.top, std::max(clip.right - clip.left, 0), std::max(clip.bottom - clip.top, 0)};
    SDL_RenderSetClipRect(renderer_, &area);
}

Picture Renderer::ReadPicture() {
    // To be called before EndFrame: what the renderer holds after it has been shown is undefined.
    Flush();
    Picture picture;
    SDL_GetRendererOutputSize(renderer_, &picture.width, &picture.height);
    picture.pixels.resize(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height));
    SDL_RenderSetClipRect(renderer_, nullptr);
    if (SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_ARGB8888, picture.pixels.data(), picture.width * 4))
        throw Error(std::string("the picture can't be read back: ") + SDL_GetError());
    UseClip();
    // Blending leaves all kinds of alpha behind; made opaque, the picture looks as it does in the
    // window.
    for (std::uint32_t& pixel : picture.pixels) pixel |= 0xff000000;
    return picture;
}

void Renderer::SavePicture(const std::filesystem::path& file) {
    Picture picture = ReadPicture();
    // The surface only borrows the pixels, so `picture` has to live until the file is written.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(picture.pixels.data(), picture.width, picture.height, 32,
                                                              picture.width * 4, SDL_PIXELFORMAT_ARGB8888);
    const bool isSaved = surface && IMG_SavePNG(surface, file.c_str()) == 0;
    SDL_FreeSurface(surface);
    if (!isSaved) throw Error("the picture " + file.string() + " can't be written: " + SDL_GetError());
}

void Renderer::EndFrame() {
    // The last triangles are still waiting here, as nothing after them called for a Flush.
    Flush();
    SDL_RenderPresent(renderer_);
}

}  // namespace hearth
