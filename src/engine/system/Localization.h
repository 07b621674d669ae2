#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"

namespace hearth {

// What the player reads, in the player's language. The game speaks in terms such as "ConnectionLost"; each language has
// a folder of text files that say what a term reads like there:
//
//     # everything about the connection
//     ConnectionLost = The connection is gone\nWe keep trying
//
// `languages.txt` beside the folders names the languages that players can choose, in that order: "English = en".
// Until something is loaded every term reads as itself.
class Localization {
public:
    static Localization& Get();

    // Reads everything in the folder; the first language becomes the current one. A mistake in a file is logged with
    // its line, and the rest is read all the same.
    void Load(const std::filesystem::path& folder);

    // By their English names.
    const std::vector<std::string>& Languages() const { return names_; }
    bool Knows(std::string_view language) const { return languages_.contains(language); }
    const std::string& Current() const { return current_; }
    std::string CurrentCode() const;  // "en"
    // One that isn't known changes nothing.
    void SetCurrent(std::string_view language);
    // The current language is another one now.
    Event<> Changed;

    // The term itself when the language has no text for it. A value that isn't empty fills the text's "{0}". Without a
    // language the current one is meant.
    //
    // Labels draw from left to right; `fixRtl` puts the letters of a right-to-left language into that order and into
    // their joined forms. Leave it out for those who turn the text themselves.
    std::string Translate(std::string_view term, std::string_view value = {}, bool fixRtl = true,
                          std::string_view language = {}) const;
    bool Has(std::string_view term, std::string_view language = {}) const;
    // All that the language has a text for.
    std::vector<std::string> Terms(std::string_view language = {}) const;

private:
    struct Language {
        std::string code;
        std::map<std::string, std::string, std::less<>> texts;
    };

    const Language* Find(std::string_view language) const;

    std::vector<std::string> names_;
    std::map<std::string, Language, std::less<>> languages_;
    std::string current_;
    mutable std::set<std::string, std::less<>> malformed_;  // terms whose text was complained about
};

}  // namespace hearth
