#include "server/core/TablePlaces.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/record/JsonMembers.h"
#include "protocol/message/ConfigsPush.h"
#include "server/core/ContentRecords.h"

namespace hearth::server {

namespace {

constexpr std::size_t MostTold = 5;

std::string TextOf(const std::filesystem::path& tables, const std::vector<TableMistake>& mistakes) {
    std::string text = "the tables in " + tables.string() + " can't be played by:";
    for (std::size_t i = 0; i < std::min(mistakes.size(), MostTold); ++i)
        text += "\n" + mistakes[i].file + ", line " + std::to_string(mistakes[i].line) + ": " + mistakes[i].what;
    if (mistakes.size() > MostTold) text += "\nand " + std::to_string(mistakes.size() - MostTold) + " more";
    return text;
}

}  // namespace

TableError::TableError(const std::filesystem::path& tables, std::vector<TableMistake> mistakes,
                       std::source_location where)
    : Error("TableError", TextOf(tables, mistakes), where), mistakes(std::move(mistakes)) {}

std::string ReadTables(const std::filesystem::path& tables, const std::string& folder, const RecordType& type,
                       void* record, const FieldListener& listener) {
    std::error_code missing;
    for (const auto& entry : std::filesystem::directory_iterator(tables / folder, missing)) {
        std::size_t next = 0;
        if (entry.path().extension() == ".json" && !type.Find(entry.path().stem().string(), next))
            throw TableError(tables,
                             {{folder + "/" + entry.path().filename().string(), 1, "there is no table of this name"}});
    }
    std::string all;
    for (const RecordType::Field& field : type.fields) {
        const DataType::Kind kind = field.Type().kind;
        if (kind == DataType::Kind::Whole || kind == DataType::Kind::Text) continue;  // of the message, not a table
        const std::string name(field.name), file = folder + "/" + name + ".json";
        const std::optional<std::string> json = ReadFile(tables / file);
        if (!json) throw TableError(tables, {{file, 1, "it is missing; a table without rows says []"}});
        const std::string text = "{\"" + name + "\": " + *json + "}";
        const char* last = text.data();
        int line = 1;
        JsonMemberListener onMember;
        if (listener)
            onMember = [&](const std::string& place, const char* member, bool isKnown) {
                if (member >= last && member < text.data() + text.size()) {
                    line += static_cast<int>(std::count(last, member, '\n'));
                    last = member;
                }
                listener(file, line, place.substr(type.name.size() + 1), isKnown);
            };
        try {
            ReadJson(text, type, record, onMember);
        } catch (const FormatError& error) {
            const char* const hint = error.Message().find("malformed JSON") != std::string::npos
                                         ? ": is a comma missing, or one too many?"
                                         : "";
            if (listener) throw TableError(tables, {{file, line, error.Message() + hint}});
            return ReadTables(tables, folder, type, record, [](auto&&...) {});  // once more, to know the line
        }
        all += *json;
    }
    return all;
}

TablePlaces::TablePlaces(const std::filesystem::path& tables) {
    const auto listen = [this](const std::string& file, int line, const std::string& place, bool isKnown) {
        places_.emplace(place, TableMistake{file, line});
        if (!isKnown) unknown_.push_back({file, line, place + ": no table has such a field"});
    };
    ConfigsPush configs;
    ReadTables(tables, "configs", RecordTypeOf<ConfigsPush>(), &configs, listen);
    GameRules rules;
    ReadTables(tables, "rules", RecordTypeOf<GameRules>(), &rules, listen);
}

TableMistake TablePlaces::Mistake(const std::string& place, const std::string& what) const {
    TableMistake mistake{.what = what};
    for (std::string known = place;; known.resize(known.find_last_of(".["))) {
        // A row has no line of its own: that of its first field counts.
        for (auto at = places_.lower_bound(known); at != places_.end() && at->first.starts_with(known); ++at)
            if (mistake.line == 0 || at->second.line < mistake.line) {
                mistake.file = at->second.file;
                mistake.line = at->second.line;
            }
        if (mistake.line || known.find_last_of(".[") == known.npos) return mistake;
    }
}

}  // namespace hearth::server
