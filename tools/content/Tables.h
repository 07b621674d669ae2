#pragma once

#include <set>
#include <string>
#include <vector>

#include "engine/base/ContentFolder.h"
#include "engine/content/Templates.h"
#include "engine/scene/SceneObject.h"
#include "server/core/Content.h"
#include "server/core/TableRows.h"

namespace hearth {

using server::Has;
using server::TablePlace;
using server::TableRow;

// The server's tables, to be compared with each other and with what the game has for them. It has read them too: its
// services know them.
//
//     for (const auto& gift : tables.Rows("gifts", tables.rules.gifts))
//         gift.Expect(!gift->awards.empty(), "it gives nothing");
class Tables {
public:
    // Throws TableError for those that nobody can play by.
    Tables() = default;

    const server::Content content{ContentFolder() / "server"};
    const ConfigsPush& configs = content.Configs();
    const server::GameRules& rules = content.Rules();
    std::vector<server::Slip> slips;

    template <class Record>
    std::vector<TableRow<Record>> Rows(std::string_view table, const std::vector<Record>& rows) {
        return TablePlace(slips).Rows(table, rows);
    }
    TablePlace In(std::string_view field) { return TablePlace(slips).In(field); }

    // For what would be told again and again: true the first time only.
    bool IsFirst(const std::string& what) { return told_.insert(what).second; }
    // Each name is missed once, where it is asked for first.
    void NeedText(const TablePlace& place, const std::string& term);
    // In a folder of content/sprites. Answers whether it is there.
    bool NeedPicture(const TablePlace& place, const std::string& folder, const std::string& name);
    // What begins with a level that nobody reaches never does.
    void NeedLevel(const TablePlace& place, int level) const;
    // Awards for which a window has no cell are given without being seen.
    void NeedRoom(const TablePlace& place, const std::string& awards, std::size_t room) const;

private:
    std::set<std::string> told_;
};

// In content/sounds/effects groups and their variations, in "music" playlists and their pieces.
std::set<std::string> SoundNames(const char* folder);
bool HasSound(const std::string& name);

inline int LineAt(std::string_view text, std::size_t place) {
    return 1 + static_cast<int>(std::ranges::count(text.substr(0, place), '\n'));
}

// The component in the layout of this name, to see what it has room for.
template <class Component>
const Component& InLayout(std::string_view layout) {
    return *Templates::Get().Find(layout)->GetBelow<Component>(true);
}

}  // namespace hearth
