#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/draw/Painter.h"

namespace hearth {

// A typeface. Lengths are in canvas units for a text of the given size, from the baseline and y up; they do not depend
// on the screen, so that texts break the same way everywhere, also without a window. A letter that the typeface lacks
// is an empty box.
class Font : public Tracked {
public:
    ~Font() override;
    // "Comfortaa-Bold" and its like; an unknown name gives the default font and logs once.
    static Ref<Font> Find(std::string_view name = {});

    float Ascent(float size) const;
    float Descent(float size) const;  // below the baseline, positive
    float LineHeight(float size) const;
    float Advance(char32_t letter, float size) const;
    float Kerning(char32_t left, char32_t right, float size) const;

    struct Glyph {
        Box box;  // where the picture lies, from the pen's place on the baseline; empty for blanks
        TextureRegion region;
    };
    // The letter's picture, white, with an outline of so many units around it. Asked while drawing only; good until the
    // next one is asked for.
    const Glyph& Picture(char32_t letter, float size, float outline, float fineness) const;
    // Forgets all letters and their pictures. The textures that the pictures share stay as they are.
    void Clear();
    int LetterCount() const;  // that it remembers
    // Where that picture will lie, for those who bend letters; needs no window.
    Box GlyphBox(char32_t letter, float size, float outline) const;

private:
    friend class Fonts;
    struct Face;
    explicit Font(std::unique_ptr<Face> face);
    std::unique_ptr<Face> face_;
};

// The typefaces that this machine has.
class Fonts {
public:
    Fonts();
    ~Fonts();
    static Fonts& Get();

    Ref<Font> Find(std::string_view name);
    // Forgets what it knows and looks in these folders and below instead of in the system's.
    void LookIn(std::vector<std::filesystem::path> folders);

private:
    Font& Open(const std::string& name);

    std::vector<std::filesystem::path> folders_;
    std::vector<std::pair<std::string, Font*>> byName_;
    std::vector<std::unique_ptr<Font>> fonts_;
};

}  // namespace hearth
