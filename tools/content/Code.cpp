#include <algorithm>
#include <set>

#include "engine/base/Files.h"
#include "engine/content/Mistakes.h"
#include "engine/draw/Sprites.h"
#include "engine/sound/SoundFolder.h"
#include "engine/system/Localization.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

// Groups and their variations; playlists and their pieces.
std::set<std::string> SoundNames(const char* folder) {
    std::set<std::string> names;
    for (const SoundFile& each : SoundFiles(folder))
        names.insert({each.place.filename().string(), each.place.parent_path().filename().string()});
    return names;
}
bool HasSound(const std::string& name) {
    static const std::set<std::string> names = SoundNames("effects");
    return names.contains(name);
}
bool HasPiece(const std::string& name) {
    static const std::set<std::string> names = SoundNames("music");
    return names.contains(name);
}
bool HasText(const std::string& term) {
    const Localization& texts = Localization::Get();
    return std::ranges::any_of(texts.Languages(), [&](const auto& language) { return texts.Has(term, language); });
}
bool HasPicture(const std::string& name) {
    return Sprites::Get().Has(name);
}

bool HasSettings(const std::string& name) {
    return std::filesystem::exists(ContentFolder() / "settings" / (name + ".xml"));
}

// How code asks for something by its name.
const struct {
    std::string_view call;
    bool (*isThere)(const std::string& name);
    const char* missing;
} calls[] = {
    {"Sounds::Get().Play(\"", HasSound, "sound"},
    {"ChangePiece(\"", HasPiece, "piece of music"},
    {"Localize(\"", HasText, "text"},
    {"GetSprite(\"", HasPicture, "picture"},
    {"LoadSettings<", HasSettings, "settings"},
};

}  // namespace

void CheckCode(Mistakes& mistakes) {
    std::error_code isElsewhere;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src", isElsewhere)) {
        if (file.path().extension() != ".cpp" && file.path().extension() != ".h") continue;
        const std::string code = ReadFile(file.path()).value_or("");
        for (const auto& [call, isThere, missing] : calls)
            for (std::size_t at = code.find(call); at != code.npos; at = code.find(call, at + 1)) {
                const std::size_t begin = at + call.size(), end = code.find_first_of("\">", begin);
                const std::string name = code.substr(begin, end - begin);
                if (code[end + 1] == '+' || code[end + 2] == '+' || isThere(name)) continue;  // only its beginning
                const auto line = 1 + std::count(code.begin(), code.begin() + static_cast<std::ptrdiff_t>(at), '\n');
                mistakes.Add(file.path().string(), static_cast<int>(line),
                             "the game asks for the " + std::string(missing) + " \"" + name + "\", which isn't there");
            }
    }
}

}  // namespace hearth
