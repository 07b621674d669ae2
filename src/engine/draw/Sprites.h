#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vector.h"
#include "engine/content/LoadOperation.h"
#include "engine/draw/Painter.h"
#include "engine/record/FunctionRef.h"

namespace hearth {

class DrawingThread;
class SvgPicture;

// A picture with a name. It comes from an SVG, or from several that lie above each other, and is drawn in the size that
// the screen needs. The same name always gives the same sprite, so sprites can be compared.
class Sprite : public Tracked {
public:
    const std::string& Name() const { return name_; }
    // In canvas units, as the picture was drawn.
    Vector2 Size() const { return size_; }

    // For pictures that are stretched in nine slices: the widths of the fixed edges.
    struct Edges {
        float left = 0, bottom = 0, right = 0, top = 0;
        bool IsNone() const { return left == 0 && bottom == 0 && right == 0 && top == 0; }
    };
    const Edges& NineSlice() const { return edges_; }

    // The picture in at least so many real pixels for a canvas unit. Asked while drawing only. What was not prepared
    // before is drawn now.
    const TextureRegion& Texture(float fineness) const;
    // Frees the memory of a large picture that is not needed for a while. It is drawn anew when it is asked for.
    void Unload();

private:
    friend class Sprites;

    // Of fineness, in quarters of a power of two.
    int LevelOf(float fineness) const;
    Vector2 SizeAt(int level) const;  // real pixels
    bool Has(int level) const;
    void Take(int level, const SvgPicture& picture) const;

    std::string name_;
    std::vector<std::filesystem::path> files_;  // later ones lie above earlier ones
    Vector2 size_;
    Edges edges_;
    float largest_ = 0;                                          // how many real pixels its longer side may take
    mutable std::map<int, TextureRegion> regions_;               // by level
    mutable int regionsOf_ = 0;                                  // the renderer's generation to which they belong
    std::map<int, std::vector<std::function<void()>>> awaited_;  // by level, what follows when it is drawn ahead
};

// A picture and how fine it is needed, in pixels of the logical screen for a unit.
struct SpriteWish {
    Ref<Sprite> sprite;
    float fineness;
};

// All sprites of content/sprites, by name: the file's name without its ending, whatever folder it lies in. The edges of
// those that are stretched stand in content/sprites/edges.txt, those that are put together from others in combined.txt,
// those without any sharp line in soft.txt.
class Sprites {
public:
    Sprites();
    ~Sprites();
    static Sprites& Get();

    // None for an empty name; none and one log line for an unknown or a broken one.
    Ref<Sprite> Find(std::string_view name);
    bool Has(std::string_view name) const;
    std::vector<std::string> Names() const;
    // Takes in another folder too. A name that is known already stays what it is.
    void Add(const std::filesystem::path& folder);

    // Draws pictures ahead, beside the game, so that no visible frame has to. Done at once where nothing is shown.
    LoadOperation<bool> Prepare(const std::vector<SpriteWish>& wishes);
    // The pictures that this work would draw with. It draws none.
    std::vector<SpriteWish> AskedFor(FunctionRef<void()> work);

private:
    struct Entry {
        std::vector<std::filesystem::path> files;
        Sprite::Edges edges;
        bool isSoft = false;
        std::unique_ptr<Sprite> sprite;
        bool isBroken = false;
    };
    void Combine(const std::filesystem::path& folder);
    void ReadEdges(const std::filesystem::path& folder);
    void ReadSoft(const std::filesystem::path& folder);

    std::map<std::string, Entry, std::less<>> all_;
    std::unique_ptr<DrawingThread> thread_;  // once something is prepared
};

}  // namespace hearth
