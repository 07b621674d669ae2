/*
 * Compares what a table names with what the game has: sounds, texts, pictures, levels and cells.
 * The methods for texts and pictures look for the name first and ask IsFirst only when it is
 * lacking, so a name that is there is never put down as told. Levels and room are told at each
 * place that breaks them.
 */
#include "tools/content/Tables.h"

#include <algorithm>

#include "engine/base/Suggestion.h"
#include "engine/draw/Sprites.h"
#include "engine/sound/SoundFolder.h"
#include "engine/system/Localization.h"

namespace hearth {

std::set<std::string> SoundNames(const char* folder) {
    std::set<std::string> names;
    // Both the file's name and that of the folder around it count: a place that ends in "coin/a"
    // gives "a" and "coin". So a table may name a group or one of its variations.
    for (const SoundFile& each : SoundFiles(folder))
        names.insert({each.place.filename().string(), each.place.parent_path().filename().string()});
    return names;
}

bool HasSound(const std::string& name) {
    // The folder is read at the first call and kept, so sounds added later in the same run aren't
    // seen.
    static const std::set<std::string> names = SoundNames("effects");
    return names.contains(name);
}

void Tables::NeedText(const TablePlace& place, const std::string& term) {
    const Localization& texts = Localization::Get();
    // What only some languages lack is told with the texts.
    const auto has = [&](const std::string& language) { return texts.Has(term, language); };
    // One language that has the term is enough here.
    if (std::ranges::any_of(texts.Languages(), has) || !IsFirst(term)) return;
    const std::vector<std::string> terms = texts.Terms();
    place.Add("there is no text \"" + term + "\"" + Suggestion(term, {terms.begin(), terms.end()}));
}

bool Tables::NeedPicture(const TablePlace& place, const std::string& folder, const std::string& name) {
    if (Sprites::Get().Has(name)) return true;
    // A repeated miss is silent but still answers false, so the caller learns the truth each time.
    // The search goes by name alone; the folder serves the message and this key.
    if (!IsFirst(folder + "/" + name)) return false;
    const std::vector<std::string> names = Sprites::Get().Names();
    place.Add("there is no picture sprites/" + folder + "/" + name + ".svg" +
              Suggestion(name, {names.begin(), names.end()}));
    return false;
}

void Tables::NeedLevel(const TablePlace& place, int level) const {
    // The last row is taken for the highest level, so the table must be in rising order and not
    // empty. If it ends with 50, level 50 passes and 51 is told.
    place.Expect(level <= configs.levels->back().level, "nobody ever reaches level {0}", level);
}

void Tables::NeedRoom(const TablePlace& place, const std::string& awards, std::size_t room) const {
    const std::size_t count = content.Awards(awards).size();
    place.Expect(count <= room, "{0} awards, and the window shows {1}", count, room);
}

}  // namespace hearth
