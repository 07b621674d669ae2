#include "tools/content/Tables.h"

#include <algorithm>

#include "engine/base/Suggestion.h"
#include "engine/draw/Sprites.h"
#include "engine/system/Localization.h"

namespace hearth {

void Tables::NeedText(const TablePlace& place, const std::string& term) {
    const Localization& texts = Localization::Get();
    // What only some languages lack is told with the texts.
    const auto has = [&](const std::string& language) { return texts.Has(term, language); };
    if (std::ranges::any_of(texts.Languages(), has) || !missed_.insert(term).second) return;
    const std::vector<std::string> terms = texts.Terms();
    place.Add("there is no text \"" + term + "\"" + Suggestion(term, {terms.begin(), terms.end()}));
}

void Tables::NeedPicture(const TablePlace& place, const std::string& folder, const std::string& name) {
    if (Sprites::Get().Has(name) || !missed_.insert(folder + "/" + name).second) return;
    const std::vector<std::string> names = Sprites::Get().Names();
    place.Add("there is no picture sprites/" + folder + "/" + name + ".svg" +
              Suggestion(name, {names.begin(), names.end()}));
}

void Tables::NeedRoom(const TablePlace& place, const std::string& awards, std::size_t room) const {
    const std::size_t count = content.Awards(awards).size();
    place.Expect(count <= room, "{0} awards, and the window shows {1}", count, room);
}

}  // namespace hearth
