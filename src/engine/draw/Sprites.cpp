/*
 * Indexes SVG files by name and turns them into textures in the sizes that are asked for.
 * Sprites::Add gathers a folder's files, then lets three text files combine and adjust them; Find
 * makes a sprite at the first request for its name. Sprite::Texture rounds the fineness to a level
 * and draws a missing level on the spot, while Prepare has such levels drawn beforehand through a
 * DrawingThread. Both paths keep regions by level, and Has, which drops those of an older renderer
 * generation, has to come before Take.
 */
#include "engine/draw/Sprites.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <pugixml.hpp>

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/DrawingThread.h"
#include "engine/draw/Renderer.h"
#include "engine/frame/Engine.h"

namespace hearth {

namespace {

constexpr float LevelsPerDoubling = 4;
// Real pixels of the longer side. The first must not exceed the other two, since LevelOf clamps
// between them.
constexpr float SmallestPicture = 64, LargestPicture = 2048, LargestSoftPicture = 256;

// Commas count as spaces and words that aren't numbers are skipped, so "0,0 24 24" gives four
// numbers. Callers check how many came out.
std::vector<float> Numbers(std::string_view text) {
    std::vector<float> numbers;
    const std::string spaced = Replace(text, ",", " ");
    for (const std::string_view word : Split(spaced, ' '))
        if (const std::optional<float> number = ParseFloat(word)) numbers.push_back(*number);
    return numbers;
}

// Without a size the picture is broken.
Vector2 ReadSize(const std::filesystem::path& file) {
    pugi::xml_document document;
    if (!document.load_file(file.c_str())) return {};
    const pugi::xml_node svg = document.child("svg");
    const std::vector<float> box = Numbers(svg.attribute("viewBox").as_string());
    // A viewBox holds left, top, width and height, so the last two are the size.
    if (box.size() == 4) return {box[2], box[3]};
    return {ParseFloat(svg.attribute("width").as_string()).value_or(0),
            ParseFloat(svg.attribute("height").as_string()).value_or(0)};
}

// Lines that say something, without their comments. `take` answers what is wrong with one.
void EachLine(const std::filesystem::path& file, const std::function<std::string(std::string_view)>& take) {
    // A file that can't be opened yields no lines, which makes the lists read this way optional.
    std::ifstream lines(file);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        // Counted before empty lines are left out, so that the log gives the line's real place in
        // the file.
        ++number;
        const std::string_view text = Trim(std::string_view(line).substr(0, line.find('#')));
        const std::string mistake = text.empty() ? "" : take(text);
        if (!mistake.empty()) LogError(file.string() + ":" + std::to_string(number) + ": " + mistake);
    }
}

std::vector<SpriteWish>* asked = nullptr;  // while somebody wants to know what would be drawn

}  // namespace

// A picture is at most a fifth larger than it is shown, and a growing one is drawn anew a few times only.
int Sprite::LevelOf(float fineness) const {
    const float longest = std::max(size_.x, size_.y);
    // Keeps the longer side between 64 pixels and `largest_`: with a limit of 2048, a picture 100
    // units long stays between 0.64 and 20.48 pixels a unit.
    const float limited = std::clamp(fineness, SmallestPicture / longest, largest_ / longest);
    // Rounded up so that the picture is hardly ever smaller than asked: 1.5 gives 4 * 0.585 - 0.01
    // = 2.33, so level 3, which is 1.68 pixels a unit. The 0.01 keeps a fineness that lies right
    // on a level from slipping to the next by a rounding error.
    return static_cast<int>(std::ceil(LevelsPerDoubling * std::log2(limited) - 0.01f));
}

// The limit is applied again because rounding up can pass it: 20.48 becomes level 18, a scale of
// 22.6, and is cut back to 20.48.
Vector2 Sprite::SizeAt(int level) const {
    const float scale =
        std::min(std::exp2(static_cast<float>(level) / LevelsPerDoubling), largest_ / std::max(size_.x, size_.y));
    return {std::round(size_.x * scale), std::round(size_.y * scale)};
}

const TextureRegion& Sprite::Texture(float fineness) const {
    // While AskedFor runs, the wish is noted and an empty region answered before anything touches
    // the renderer.
    if (asked) {
        static const TextureRegion nothing;
        asked->push_back({const_cast<Sprite*>(this), fineness});
        return nothing;
    }
    const int level = LevelOf(fineness);
    if (!Has(level)) Take(level, SvgPicture(files_, SizeAt(level)));
    // The reference points into `regions_`: new levels leave it valid, Unload or a change of
    // generation ends it.
    return regions_.find(level)->second;
}

bool Sprite::Has(int level) const {
    const int generation = Renderer::Get().Generation();
    // Regions of an older generation no longer exist on the card, so the first question after a
    // change forgets them all.
    if (std::exchange(regionsOf_, generation) != generation) regions_.clear();
    return regions_.contains(level);
}

// Keep runs before try_emplace looks for the level, so a caller that skipped Has could fill
// texture room with a region nobody holds.
void Sprite::Take(int level, const SvgPicture& picture) const {
    regions_.try_emplace(level, Renderer::Get().Keep(picture.Pixels()));
}

void Sprite::Unload() {
    // Comes before Renderer::Get, which throws when there is no renderer.
    if (regions_.empty()) return;
    Renderer& renderer = Renderer::Get();
    // After a change of generation the regions mean nothing to the renderer and are only
    // forgotten.
    if (regionsOf_ == renderer.Generation())
        for (const auto& [level, region] : regions_) renderer.Release(region);
    regions_.clear();
}

Sprites::Sprites() {
    Add(ContentFolder() / "sprites");
}
// Defined here because destroying `thread_` needs the whole DrawingThread, which the header only
// declares. As the last member it goes before the entries and their sprites.
Sprites::~Sprites() = default;

Sprites& Sprites::Get() {
    return Engine::Part<Sprites>();
}

void Sprites::Add(const std::filesystem::path& folder) {
    std::error_code error;
    std::vector<std::filesystem::path> files;
    using Walk = std::filesystem::recursive_directory_iterator;
    for (Walk file(folder, error), end; !error && file != end; file.increment(error))
        if (file->path().extension() == ".svg") files.push_back(file->path());
    if (error) LogError("The pictures in " + folder.string() + " can't be read: " + error.message());
    // The walk has no fixed order. Sorted, the same file wins each time when two share a name.
    std::sort(files.begin(), files.end());
    for (const std::filesystem::path& file : files) {
        const auto [entry, isNew] = all_.try_emplace(file.stem().string());
        if (isNew)
            entry->second.files = {file};
        else
            LogError("Two pictures have one name: " + entry->second.files[0].string() + " and " + file.string());
    }
    // Combined pictures come first so that the other two lists can name them as well.
    Combine(folder);
    ReadEdges(folder);
    ReadSoft(folder);
}

// One picture a line: its name and a "=", then those that it is put together from, the lowest first.
void Sprites::Combine(const std::filesystem::path& folder) {
    EachLine(folder / "combined.txt", [&](std::string_view text) -> std::string {
        const std::size_t sign = text.find('=');
        const std::string name(Trim(text.substr(0, sign)));
        // Has to be asked before the parts are cut out: with no sign, `sign + 1` would wrap to 0
        // and take the whole line.
        if (sign == text.npos || name.empty()) return "it needs a name = and its parts";
        Entry combined;
        for (const std::string_view part : Split(Trim(text.substr(sign + 1)), ' ')) {
            if (part.empty()) continue;
            const auto entry = all_.find(part);
            if (entry == all_.end()) return "there is no picture " + std::string(part);
            // The part's files are copied, not its name, so a combined picture can itself be a
            // part if its line stands further up.
            combined.files.insert(combined.files.end(), entry->second.files.begin(), entry->second.files.end());
        }
        if (combined.files.empty()) return "it needs a name = and its parts";
        return all_.try_emplace(name, std::move(combined)).second ? "" : "there is a picture " + name + " already";
    });
}

// One picture a line: its name, then one width for all four edges, or left, bottom, right and top.
void Sprites::ReadEdges(const std::filesystem::path& folder) {
    EachLine(folder / "edges.txt", [&](std::string_view text) -> std::string {
        const auto entry = all_.find(text.substr(0, text.find(' ')));
        if (entry == all_.end()) return "there is no such picture";
        // The min turns a missing space into an empty rest, which then fails the count; substr
        // would throw beyond the end.
        const std::vector<float> widths = Numbers(text.substr(std::min(text.find(' '), text.size())));
        if (widths.size() != 1 && widths.size() != 4) return "one width is needed, or four";
        // With one width each index becomes 0, so "12" gives 12 on all edges; with four they stay
        // 0 to 3.
        entry->second.edges = {widths[0], widths[1 % widths.size()], widths[2 % widths.size()],
                               widths[3 % widths.size()]};
        return {};
    });
}

// One picture a line. Light and mist look the same when few pixels are stretched over the whole screen.
void Sprites::ReadSoft(const std::filesystem::path& folder) {
    EachLine(folder / "soft.txt", [&](std::string_view text) -> std::string {
        const auto entry = all_.find(text);
        if (entry == all_.end()) return "there is no such picture";
        entry->second.isSoft = true;
        return {};
    });
}

std::vector<SpriteWish> Sprites::AskedFor(FunctionRef<void()> work) {
    std::vector<SpriteWish> wishes;
    asked = &wishes;
    Guard(work, [] { return std::string("looking for pictures"); });
    // `wishes` is local, so the pointer must not outlive this call; from here on Texture draws
    // again.
    asked = nullptr;
    return wishes;
}

LoadOperation<bool> Sprites::Prepare(const std::vector<SpriteWish>& wishes) {
    const auto operation = LoadOperation<bool>::Begin();
    // Starts at 1 for this call itself, so the operation can't succeed while the loop still adds
    // pictures. The last countDown takes that one away, which also finishes it when nothing is
    // missing or there is no renderer.
    const auto missing = std::make_shared<std::size_t>(1);
    const auto countDown = [operation, missing] {
        if (--*missing == 0) operation.Succeed(true);
    };
    if (Renderer* const renderer = Renderer::Find()) {
        std::vector<SpriteWish> tallFirst = wishes;  // textures hold more that way
        std::ranges::sort(tallFirst, std::ranges::greater(), [renderer](const SpriteWish& wish) {
            return wish.sprite->SizeAt(wish.sprite->LevelOf(wish.fineness * renderer->Fineness())).y;
        });
        for (const auto& [sprite, fineness] : tallFirst) {
            const int level = sprite->LevelOf(fineness * renderer->Fineness());
            if (sprite->Has(level)) continue;
            if (!thread_) thread_ = std::make_unique<DrawingThread>();
            ++*missing;
            std::vector<std::function<void()>>& awaited = sprite->awaited_[level];
            awaited.push_back(countDown);
            if (awaited.size() > 1) continue;  // it is on its way
            // The list is taken out first, so a follower that prepares the same level again starts
            // a new one. Renderer and level are checked anew because either may have changed since
            // the wish, such as when Texture drew the level meanwhile. The followers run in any
            // case, or the operation would never end.
            thread_->Add({sprite->files_, sprite->SizeAt(level), [sprite, level](const SvgPicture& picture) {
                              const auto followers = std::exchange(sprite->awaited_[level], {});
                              if (Renderer::Find() && !sprite->Has(level)) sprite->Take(level, picture);
                              for (const auto& next : followers) next();
                          }});
        }
    }
    countDown();
    return operation;
}

Ref<Sprite> Sprites::Find(std::string_view name) {
    if (name.empty()) return nullptr;
    auto entry = all_.find(name);
    if (entry == all_.end()) {
        LogError("There is no picture " + std::string(name));
        // Entered as broken, an unknown name is logged once only; Has and Names leave it out.
        entry = all_.try_emplace(std::string(name)).first;
        entry->second.isBroken = true;
    }
    Entry& found = entry->second;
    if (found.isBroken || found.sprite) return found.sprite.get();
    // The lowest file alone decides the size of a combined picture.
    const Vector2 size = ReadSize(found.files[0]);
    if (size.x <= 0 || size.y <= 0) {
        found.isBroken = true;
        LogError("The picture " + found.files[0].string() + " is broken: it has no size");
        return nullptr;
    }
    found.sprite.reset(new Sprite);
    found.sprite->name_ = name;
    found.sprite->files_ = found.files;
    found.sprite->size_ = size;
    found.sprite->edges_ = found.edges;
    found.sprite->largest_ = found.isSoft ? LargestSoftPicture : LargestPicture;
    return found.sprite.get();
}

// A picture without a size still counts until Find has tried it and marked it broken.
bool Sprites::Has(std::string_view name) const {
    const auto entry = all_.find(name);
    return entry != all_.end() && !entry->second.isBroken;
}

std::vector<std::string> Sprites::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, entry] : all_)
        if (!entry.isBroken) names.push_back(name);
    return names;
}

}  // namespace hearth
