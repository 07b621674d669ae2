/*
 * Finds typefaces on disk, measures their letters and draws them into textures. FreeType gives the
 * outlines and fills them, HarfBuzz gives the kerning, and both read the same bytes in memory.
 * Measures are kept once per letter as shares of the text's size and multiplied at each call;
 * pictures are kept for each combination of letter and sizes. Letters that a typeface lacks become
 * empty boxes, so texts can be measured and drawn even when no font is found.
 */
#include "engine/draw/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <functional>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/draw/Renderer.h"
#include "engine/frame/Engine.h"

namespace hearth {

namespace {

constexpr const char* DefaultName = "Comfortaa-Bold";

// Some room around each letter, so that its soft edge is not cut: a share of the text's size.
constexpr float Margin = 0.05f;

// Made at the first call and kept until the program ends, so faces and outlines can still be freed
// late.
FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// Marks that steer other letters or the line, and are never seen themselves.
bool IsUnseen(char32_t letter) {
    return letter < 0x20 || (letter >= 0x7f && letter < 0xa0) || letter == 0xad ||
           (letter >= 0x200b && letter < 0x2010) || (letter >= 0x2028 && letter < 0x202f) ||
           (letter >= 0x2060 && letter < 0x2070) || (letter >= 0xfe00 && letter < 0xfe10) || letter == 0xfeff;
}
bool IsBlank(char32_t letter) {
    return letter == 0x20 || letter == 0xa0 || (letter >= 0x2000 && letter < 0x200b) || letter == 0x202f ||
           letter == 0x205f || letter == 0x3000;
}

// An outline of our own: the empty box for letters that a typeface lacks, in thousandths of the text's size.
struct EmptyBox {
    // 620 thousandths: the box reaches from 80 to 540, which leaves 80 free on either side.
    static constexpr float Advance = 0.62f;
    // The outer rectangle runs clockwise and the inner one against it. That is what makes the
    // inner one a hole and leaves a frame 60 thick.
    std::array<FT_Vector, 8> points{
        {{80, 0}, {80, 700}, {540, 700}, {540, 0}, {140, 60}, {480, 60}, {480, 640}, {140, 640}}};
    // Not every version of FreeType has the same types there.
    std::array<std::remove_pointer_t<decltype(FT_Outline::tags)>, 8> tags{1, 1, 1, 1, 1, 1, 1, 1};
    // The index of the last point of each rectangle, not the number of its points.
    std::array<std::remove_pointer_t<decltype(FT_Outline::contours)>, 2> contours{3, 7};
};

// A copy of an outline that can be moved and is freed by itself.
class Shape {
public:
    Shape(int points, int contours) { FT_Outline_New(Library(), static_cast<FT_UInt>(points), contours, &outline); }
    // FT_Outline_Copy wants a target with the same counts of points and contours, which the other
    // constructor has just made.
    explicit Shape(const FT_Outline& from) : Shape(from.n_points, from.n_contours) { FT_Outline_Copy(&from, &outline); }
    ~Shape() { FT_Outline_Done(Library(), &outline); }
    // Two shapes with the same arrays would free them twice.
    Shape(const Shape&) = delete;
    Shape& operator=(const Shape&) = delete;

    FT_Outline outline{};
};

// How much of each pixel a shape covers, the first row on top.
struct Coverage {
    // The shares start at zero, so a picture into which nothing is filled is empty.
    Coverage(int width, int height)
        : width(width), height(height), shares(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}

    int width, height;
    std::vector<std::uint8_t> shares;
};

// The size in pixels alone is not enough: a text of size 20 at fineness 2 and one of size 40 at
// fineness 1 need the same pixels, but the boxes kept with their pictures differ.
struct PictureKey {
    char32_t letter;
    int pixels;
    float size, outline;
    bool operator==(const PictureKey&) const = default;
};
struct PictureHash {
    std::size_t operator()(const PictureKey& key) const {
        std::size_t hash = key.letter * 31u + static_cast<std::size_t>(key.pixels);
        hash = hash * 1000003u + std::hash<float>()(key.size);
        return hash * 1000003u + std::hash<float>()(key.outline);
    }
};

// Sizes are made in eight steps between one size and its double, so that a growing text does not fill the memory.
int PictureSize(float pixels) {
    const float limited = std::clamp(pixels, 8.0f, 256.0f);
    // An eighth of the power of two below: for 100 that is 64 / 8 = 8. Then 100 / 8 = 12.5 is
    // rounded up to 13, which gives 104 pixels. The 0.01 keeps a tiny rounding error from lifting
    // an exact step to the next. Below 8 and above 256 the size stays at that limit.
    const float step = std::exp2(std::floor(std::log2(limited)) - 3);
    return static_cast<int>(std::ceil(limited / step - 0.01f) * step);
}

}  // namespace

// One typeface with all that was measured and drawn from it. Without a call of Open the defaults
// below stand, and each visible letter is an empty box.
struct Font::Face {
    struct Letter {
        std::uint32_t glyph = 0;
        bool isMissing = false;
        float advance = 0;
        Box box;              // without any outline or margin; shares of the text's size
        char32_t source = 0;  // whose glyph it is
        // How small that is drawn, and by how much of the text's size its lines are thicker then.
        float scale = 1, boldness = 0;
        bool IsSeen() const { return box.size.x > 0; }
    };

    // FreeType reads these bytes in place, so they have to stay for as long as `face` does.
    hb_blob_t* file = nullptr;
    hb_font_t* shaper = nullptr;
    // Used again for each measurement, so Width has to empty it first.
    hb_buffer_t* pair = nullptr;
    FT_Face face = nullptr;
    float unit = 1000;  // the typeface's own units for the text's size
    float ascent = 0.88f, descent = 0.23f, lineHeight = 1.115f;

    // Adding to an unordered_map does not move its elements. Of relies on that: it may add other
    // letters while it still holds a reference to one.
    std::unordered_map<char32_t, Letter> letters;
    // Shares of the text's size, with the left letter in the upper 32 bits of the key and the
    // right one in the lower.
    std::unordered_map<std::uint64_t, float> kernings;
    std::unordered_map<PictureKey, Glyph, PictureHash> pictures;
    int picturesOf = 0;  // the renderer's generation to which they belong

    Face() = default;
    ~Face() {
        // The face goes before the bytes it reads. The HarfBuzz functions accept null, as after an
        // Open that failed.
        if (face) FT_Done_Face(face);
        hb_buffer_destroy(pair);
        hb_font_destroy(shaper);
        hb_blob_destroy(file);
    }

    bool Open(const std::filesystem::path& path) {
        file = hb_blob_create_from_file(path.c_str());
        unsigned length = 0;
        const char* bytes = hb_blob_get_data(file, &length);
        // FreeType returns zero for success. A file that is empty, cannot be read or holds only
        // bitmaps is refused, since all drawing here starts from outlines.
        if (length == 0 || FT_New_Memory_Face(Library(), reinterpret_cast<const FT_Byte*>(bytes), length, 0, &face) ||
            !FT_IS_SCALABLE(face))
            return false;
        unit = face->units_per_EM;
        ascent = face->ascender / unit;
        // Typefaces give the descender as a negative number; here it is a positive depth below the
        // line.
        descent = -face->descender / unit;
        lineHeight = face->height / unit;
        hb_face_t* shapes = hb_face_create(file, 0);
        // A new HarfBuzz font measures in the typeface's own units, which is why Width divides by
        // `unit`.
        shaper = hb_font_create(shapes);
        // This only gives back our own reference; the font holds another.
        hb_face_destroy(shapes);
        pair = hb_buffer_create();
        return true;
    }

    // Measures a letter when it is first asked for. Unseen ones keep the defaults: no glyph, no
    // advance and no box.
    const Letter& Of(char32_t code) {
        const auto [place, isNew] = letters.try_emplace(code);
        Letter& letter = place->second;
        if (!isNew || IsUnseen(code)) return letter;
        letter.source = code;
        letter.glyph = face ? FT_Get_Char_Index(face, code) : 0;
        letter.isMissing = letter.glyph == 0;
        if (letter.isMissing) {
            letter.advance = IsBlank(code) ? 0.3f : EmptyBox::Advance;
            // The same box as the outer rectangle of EmptyBox: from 0.08 to 0.08 + 0.46 = 0.54,
            // and 0.7 high.
            if (!IsBlank(code)) letter.box = {{0.08f, 0}, {0.46f, 0.7f}};
        } else if (!FT_Load_Glyph(face, letter.glyph, FT_LOAD_NO_SCALE)) {
            letter.advance = static_cast<float>(face->glyph->metrics.horiAdvance) / unit;
            FT_BBox box;
            // This box encloses the curves' control points too. It may be a little larger than the
            // letter, but never cuts it.
            FT_Outline_Get_CBox(&face->glyph->outline, &box);
            letter.box.min = Vector2(box.xMin, box.yMin) / unit;
            letter.box.size = Vector2(box.xMax - box.xMin, box.yMax - box.yMin) / unit;
            if (code == U'д') PrintSmallD(letter);
        }
        return letter;
    }

    // Comfortaa has this letter only as it is written by hand, which is a "g": "Видео" would read "Bugeo". The printed
    // one is its own capital, as high as other small letters and with lines as thick as theirs.
    void PrintSmallD(Letter& letter) {
        // Only where both have boxes of the same size is the "д" taken for a "g"; other typefaces
        // keep their own.
        if (letter.box.size != Of(U'g').box.size) return;
        const float line = Of(U'I').box.size.x, height = Of(U'х').box.size.y;
        // This also copies the capital's glyph and source, so drawing and kerning use the capital
        // from here on.
        letter = Of(U'Д');
        // Shrinking makes the lines thinner, and the boldness that makes up for it adds to the
        // height, so both are solved together. With lines of 0.1, small letters 0.55 high and a
        // capital of 0.7, the scale is 0.45 / 0.6 = 0.75 and the boldness 0.1 * 0.25 = 0.025. The
        // height is then 0.7 * 0.75 + 0.025 = 0.55, and the lines are 0.075 + 0.025 = 0.1.
        letter.scale = (height - line) / (letter.box.Max().y - line);
        letter.boldness = line * (1 - letter.scale);
        letter.box.min = letter.box.min * letter.scale;
        letter.box.size = letter.box.size * letter.scale + Vector2{letter.boldness, letter.boldness};
        letter.advance = letter.advance * letter.scale + letter.boldness;
    }

    float KerningOf(const Letter& left, const Letter& right) const {
        // The foot of the small "д" stands where its neighbour would move.
        if (!left.glyph || !right.glyph || left.scale < 1) return 0;
        // Kerning is what the pair's width differs from both widths alone: 1.15 for the pair and
        // 0.6 for each give -0.05. If the right letter is a shrunken capital, its kerning shrinks
        // as well.
        const float together = Width({left.source, right.source});
        return (together - Width({left.source}) - Width({right.source})) * right.scale;
    }

    float Width(std::initializer_list<char32_t> letters) const {
        hb_buffer_clear_contents(pair);
        hb_buffer_add_codepoints(pair, reinterpret_cast<const hb_codepoint_t*>(letters.begin()),
                                 static_cast<int>(letters.size()), 0, -1);
        // Emptying the buffer also forgot the script and direction, and hb_shape needs them.
        hb_buffer_guess_segment_properties(pair);
        hb_shape(shaper, pair, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(pair, &count);
        int width = 0;
        for (unsigned i = 0; i < count; ++i) width += places[i].x_advance;
        return static_cast<float>(width) / unit;
    }

    // The letter's outline in pixels (times 64), its pen's place moved by `shift`.
    void Load(const Letter& letter, float pixels, Vector2 shift, const std::function<void(FT_Outline&)>& use) {
        // This only borrows its points, from `box` or from FreeType's slot, which the next
        // FT_Load_Glyph overwrites. The Shape below is the copy that may be changed.
        FT_Outline source{};
        EmptyBox box;
        float units = unit;
        if (letter.isMissing) {
            units = 1000;
            source.n_points = static_cast<decltype(source.n_points)>(box.points.size());
            source.n_contours = static_cast<decltype(source.n_contours)>(box.contours.size());
            source.points = box.points.data();
            source.tags = box.tags.data();
            source.contours = box.contours.data();
        } else {
            // On failure `use` is not called, and the picture stays empty.
            if (FT_Load_Glyph(face, letter.glyph, FT_LOAD_NO_SCALE)) return;
            source = face->glyph->outline;
        }
        Shape shape(source);
        // FreeType's matrix has 65536 for one, and its outlines 64 for a pixel. At 32 pixels and
        // 1000 units the factor is 32 * 64 / 1000 = 2.048, so a point at 700 comes to about 1434,
        // which is 22.4 pixels.
        const auto scale = static_cast<FT_Fixed>(letter.scale * pixels * 64 / units * 65536);
        const FT_Matrix grow{scale, 0, 0, scale};
        FT_Outline_Transform(&shape.outline, &grow);
        // Has to follow the scaling, since the strength is given in 64ths of a final pixel.
        if (letter.boldness > 0) FT_Outline_Embolden(&shape.outline, std::lround(letter.boldness * pixels * 64));
        FT_Outline_Translate(&shape.outline, std::lround(shift.x * 64), std::lround(shift.y * 64));
        use(shape.outline);
    }
};

namespace {

// Draws into a layer of its own and keeps the larger share for each pixel. Adding them up would
// make pixels that both the letter and its edge cover in part too solid.
void Fill(FT_Outline& outline, Coverage& picture) {
    Coverage layer(picture.width, picture.height);
    FT_Bitmap bitmap{};
    bitmap.width = static_cast<unsigned>(layer.width);
    bitmap.rows = static_cast<unsigned>(layer.height);
    // A positive pitch means that the first row is the top one, as Coverage wants it.
    bitmap.pitch = layer.width;
    bitmap.buffer = layer.shares.data();
    bitmap.num_grays = 256;
    bitmap.pixel_mode = FT_PIXEL_MODE_GRAY;
    FT_Outline_Get_Bitmap(Library(), &outline, &bitmap);
    std::transform(layer.shares.begin(), layer.shares.end(), picture.shares.begin(), picture.shares.begin(),
                   [](auto a, auto b) { return std::max(a, b); });
}

// Fills a band that reaches `width` to both sides of the outline, with round corners. If the
// stroker fails, the letter just stays without its edge.
void FillEdge(FT_Outline& outline, float width, Coverage& picture) {
    FT_Stroker stroker = nullptr;
    if (FT_Stroker_New(Library(), &stroker)) return;
    FT_Stroker_Set(stroker, std::lround(width * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
    FT_UInt points = 0, contours = 0;
    if (!FT_Stroker_ParseOutline(stroker, &outline, false) && !FT_Stroker_GetCounts(stroker, &points, &contours)) {
        Shape edge(static_cast<int>(points), static_cast<int>(contours));
        // FT_Stroker_Export appends behind the points already counted, so the counts go back to
        // zero while the room for them stays.
        edge.outline.n_points = edge.outline.n_contours = 0;
        FT_Stroker_Export(stroker, &edge.outline);
        Fill(edge.outline, picture);
    }
    FT_Stroker_Done(stroker);
}

}  // namespace

Font::Font(std::unique_ptr<Face> face) : face_(std::move(face)) {}
// Stands here because Face is complete only in this file, and unique_ptr needs that to delete it.
Font::~Font() = default;

Ref<Font> Font::Find(std::string_view name) {
    return Fonts::Get().Find(name);
}

float Font::Ascent(float size) const {
    return face_->ascent * size;
}
float Font::Descent(float size) const {
    return face_->descent * size;
}
float Font::LineHeight(float size) const {
    return face_->lineHeight * size;
}
float Font::Advance(char32_t letter, float size) const {
    return face_->Of(letter).advance * size;
}

float Font::Kerning(char32_t left, char32_t right, float size) const {
    // Without an opened typeface there is nothing to shape with.
    if (!face_->shaper) return 0;
    const auto [place, isNew] = face_->kernings.try_emplace(std::uint64_t{left} << 32 | right);
    if (isNew) place->second = face_->KerningOf(face_->Of(left), face_->Of(right));
    return place->second * size;
}

Box Font::GlyphBox(char32_t letter, float size, float outline) const {
    const Face::Letter& shape = face_->Of(letter);
    if (!shape.IsSeen()) return {};
    // The room is added on all four sides: size 100 with an outline of 2 gives 2 + 5 = 7, so the
    // box grows by 14 in width and height.
    const float room = outline + Margin * size;
    return {shape.box.min * size - Vector2{room, room}, shape.box.size * size + Vector2{2 * room, 2 * room}};
}

// The reference holds only until the pictures are cleared, which a later call or Clear may do; it
// is not meant to be kept.
const Font::Glyph& Font::Picture(char32_t letter, float size, float outline, float fineness) const {
    Renderer& renderer = Renderer::Get();
    // Pictures of an older generation point to textures that no longer count. The limit keeps
    // texts with ever new sizes from growing the map without end.
    if (face_->picturesOf != renderer.Generation() || face_->pictures.size() > 20'000) {
        face_->pictures.clear();
        face_->picturesOf = renderer.Generation();
    }
    const int pixels = PictureSize(size * fineness);
    const auto [place, isNew] = face_->pictures.try_emplace({letter, pixels, size, outline});
    Glyph& glyph = place->second;
    if (!isNew) return glyph;
    glyph.box = GlyphBox(letter, size, outline);
    // Blank letters stay in the map without a region, so they are not tried again.
    if (glyph.box.size.x <= 0 || size <= 0) return glyph;

    const float scale = static_cast<float>(pixels) / size;
    const Vector2 min = glyph.box.min * scale, max = glyph.box.Max() * scale;
    // Rounded outwards to whole pixels: from -1.3 to 20.2, the corner is -2 and the width 21 + 2 =
    // 23.
    const Vector2 corner{std::floor(min.x), std::floor(min.y)};
    const Vector2 whole{std::ceil(max.x) - corner.x, std::ceil(max.y) - corner.y};
    Coverage shares(static_cast<int>(whole.x), static_cast<int>(whole.y));
    // The shift brings the corner to the picture's origin; otherwise parts left of the pen or
    // below the line would be cut.
    face_->Load(face_->Of(letter), static_cast<float>(pixels), Vector2{} - corner, [&](FT_Outline& shape) {
        Fill(shape, shares);
        if (outline > 0) FillEdge(shape, outline * scale, shares);
    });
    hearth::Picture picture{shares.width, shares.height};
    // White, with the covered share in the top byte: 128 becomes 0x80ffffff.
    for (const std::uint8_t share : shares.shares) picture.pixels.push_back(std::uint32_t{share} << 24 | 0xffffff);
    const TextureRegion kept = renderer.Keep(std::move(picture));
    // The picture has whole pixels, the box has not: only its share of the picture is shown.
    const auto at = [&](float x, float y) {
        // Letters count upwards from the line, but the picture's first row is on top, hence the 1
        // - y. With the numbers above, the left edge lies at (-1.3 + 2) / 23, about 0.03 of the
        // width.
        return kept.topLeft +
               (kept.bottomRight - kept.topLeft) * Vector2{(x - corner.x) / whole.x, 1 - (y - corner.y) / whole.y};
    };
    glyph.region = {kept.texture, at(min.x, max.y), at(max.x, min.y)};
    return glyph;
}

// Letters are measured and drawn anew when next asked for. Glyph references given out before are
// no longer valid.
void Font::Clear() {
    face_->letters.clear();
    face_->kernings.clear();
    face_->pictures.clear();
}

// Counts the letters looked up so far, unseen ones included, not those that the typeface has.
int Font::LetterCount() const {
    return static_cast<int>(face_->letters.size());
}

Fonts::Fonts() : folders_{"/usr/share/fonts/truetype/comfortaa", "/usr/share/fonts", "/usr/local/share/fonts"} {}
Fonts::~Fonts() = default;

Fonts& Fonts::Get() {
    return Engine::Part<Fonts>();
}

// The names are searched again in the new folders, while fonts opened before stay in fonts_.
void Fonts::LookIn(std::vector<std::filesystem::path> folders) {
    folders_ = std::move(folders);
    byName_.clear();
}

Ref<Font> Fonts::Find(std::string_view name) {
    if (name.empty()) name = DefaultName;
    for (const auto& [known, font] : byName_)
        if (known == name) return font;
    Font& found = Open(std::string(name));
    // The name is kept even if another font stands in, so the folders are walked and the warning
    // is logged only once for it.
    byName_.emplace_back(name, &found);
    return &found;
}

// Tries the name in each folder in turn, then the default font, then any font met on the way, and
// at last a Face without a file. So there is always a font to return.
Font& Fonts::Open(const std::string& name) {
    std::filesystem::path any;
    const auto find = [&](const std::filesystem::path& folder) -> std::filesystem::path {
        std::error_code error;
        using Walk = std::filesystem::recursive_directory_iterator;
        // With an error code, a folder that does not exist ends the loop instead of throwing.
        for (Walk file(folder, std::filesystem::directory_options::skip_permission_denied, error), end;
             !error && file != end; file.increment(error)) {
            const std::filesystem::path& path = file->path();
            if (path.extension() != ".ttf" && path.extension() != ".otf") continue;
            if (path.stem() == name) return path;
            if (any.empty() || path < any) any = path;
        }
        return {};
    };
    const auto open = [&](const std::filesystem::path& path) -> Font* {
        auto face = std::make_unique<Font::Face>();
        // A file that has the right name but cannot be opened counts as not found, and the next
        // folder is tried.
        if (path.empty() || !face->Open(path)) return nullptr;
        fonts_.emplace_back(new Font(std::move(face)));
        return fonts_.back().get();
    };
    for (const std::filesystem::path& folder : folders_)
        if (Font* font = open(find(folder))) return *font;
    if (name != DefaultName) {
        LogWarning("There is no font " + name + "; " + DefaultName + " is used instead");
        // This comes back to Open at most once, since the name is then the default one.
        return *Find(DefaultName);
    }
    if (Font* font = open(any)) {
        LogError("The font " + name + " is not installed (package fonts-comfortaa); " + any.stem().string() +
                 " stands in");
        return *font;
    }
    LogError("No font is installed: texts are shown as boxes. Install the package fonts-comfortaa");
    fonts_.emplace_back(new Font(std::make_unique<Font::Face>()));
    return *fonts_.back();
}

}  // namespace hearth
