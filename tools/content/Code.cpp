/*
 * Looks through the C++ sources under src for names in quotes that calls ask for, and tells of
 * those the content lacks. CheckCode reads the .cpp files one by one: calls listed in the table
 * are checked at once, while AddUses gathers quoted first arguments under the name of the function
 * they are given to. Only when all files are read can it judge which functions take the name of a
 * text, as that depends on the majority of their uses. Both ways share one set of names already
 * told.
 */
#include <algorithm>
#include <cctype>
#include <map>

#include "engine/base/Files.h"
#include "engine/base/Text.h"
#include "engine/content/Mistakes.h"
#include "engine/draw/Sprites.h"
#include "engine/system/Localization.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

// Playlists and their pieces.
bool HasPiece(const std::string& name) {
    // Asked for once, at the first call, and kept for the rest of the run.
    static const std::set<std::string> names = SoundNames("music");
    return names.contains(name);
}
// One language is enough: a term that is translated only in part still counts as there.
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
    // The text up to where the arguments begin. If it ends with '<', NamesIn takes the type
    // between the angle brackets instead of strings.
    std::string_view call;
    bool (*isThere)(const std::string& name);
    const char* missing;
} calls[] = {
    {"Sounds::Get().Play(", HasSound, "sound"},
    {"ChangePiece(", HasPiece, "piece of music"},
    {"GetSprite(", HasPicture, "picture"},
    {"LoadSettings<", HasSettings, "settings"},
};

// The first argument of a call, as far as it has no call with arguments itself.
std::string_view FirstArgument(std::string_view arguments) {
    // An empty pair of brackets is stepped over: in "a.Name() + x, 3" the argument ends at the
    // comma. In "Format(x, y)" it ends at the bracket, so only "Format" is left and no name is
    // found. Without an end, all the rest is taken.
    std::size_t end = arguments.find_first_of("(),");
    while (end != arguments.npos && arguments.substr(end, 2) == "()") end = arguments.find_first_of("(),", end + 2);
    return arguments.substr(0, end);
}

// The names in it, but for those that are put together from several pieces.
std::vector<std::string> NamesIn(std::string_view arguments, std::string_view call) {
    // LoadSettings<Shop> gives "Shop", so HasSettings looks for Shop.xml.
    if (call.ends_with('<')) return {std::string(arguments.substr(0, arguments.find('>')))};
    std::vector<std::string> names;
    const std::vector<std::string_view> pieces = Split(FirstArgument(arguments), '"');
    // Between quotes lie the odd pieces: b ? "x" : "y" is split into five, and pieces 1 and 3 are
    // the names. A quote that is never closed has no piece after it and is left out.
    for (std::size_t i = 1; i + 1 < pieces.size(); i += 2) {
        const std::string_view before = Trim(pieces[i - 1]), after = Trim(pieces[i + 1]);
        // "marathon_" + id is only the beginning of a name, and braces are places for Format to
        // fill.
        const bool isWhole = !before.ends_with('+') && !after.starts_with('+') && pieces[i].find('{') == pieces[i].npos;
        // In kind == "big" ? "x" : "y" the first is compared, not asked for, so only x and y are
        // names.
        if (isWhole && !before.ends_with("==")) names.emplace_back(pieces[i]);
    }
    return names;
}

// A name that stands in a call.
struct Use {
    std::string name, file;
    int line;
};
using UsesByFunction = std::map<std::string, std::vector<Use>>;

// Takes the word right before each bracket as the function, without its object or class. With a
// space between, as in "if (", the word is empty, and CheckCode passes over those.
void AddUses(const std::string& file, std::string_view code, UsesByFunction& uses) {
    for (std::size_t at = code.find('('); at != code.npos; at = code.find('(', at + 1)) {
        const std::string_view before = code.substr(0, at);
        const auto isLetter = [](char c) { return std::isalnum(static_cast<unsigned char>(c)) || c == '_'; };
        const auto begin = std::find_if_not(before.rbegin(), before.rend(), isLetter).base();
        for (std::string& name : NamesIn(code.substr(at + 1), "("))
            uses[std::string(begin, before.end())].push_back({std::move(name), file, LineAt(code, at)});
    }
}

}  // namespace

void CheckCode(Mistakes& mistakes) {
    // By name alone, so a name is told at the first place that lacks it and not again.
    std::set<std::string> told;
    const auto tell = [&](const std::string& name, const char* missing, const std::string& file, int line) {
        if (told.insert(name).second)
            mistakes.Add(file, line, Format("the game asks for the {0} \"{1}\", which isn't there", missing, name));
    };
    UsesByFunction uses;
    // With this, a missing src folder gives an empty walk instead of an exception.
    std::error_code isElsewhere;
    for (const auto& file : std::filesystem::recursive_directory_iterator("src", isElsewhere)) {
        if (file.path().extension() != ".cpp") continue;
        const std::string code = ReadFile(file.path()).value_or("");
        AddUses(file.path().string(), code, uses);
        for (const auto& [call, isThere, missing] : calls)
            for (std::size_t at = code.find(call); at != code.npos; at = code.find(call, at + 1))
                for (const std::string& name : NamesIn(std::string_view(code).substr(at + call.size()), call))
                    if (!isThere(name)) tell(name, missing, file.path().string(), LineAt(code, at));
    }
    // Many functions take the name of a text: those that mostly are given one.
    for (const auto& [function, all] : uses) {
        // More than half must be texts. With 3 of 5 the function counts and the other two are
        // told; with 2 of 4 it doesn't.
        const auto texts = std::ranges::count_if(all, HasText, &Use::name);
        if (function.empty() || 2 * texts <= std::ssize(all)) continue;
        for (const Use& use : all)
            if (!HasText(use.name)) tell(use.name, "text", use.file, use.line);
    }
}

}  // namespace hearth
