/*
 * Keeps the texts of all languages in memory and looks them up by term. Load fills languages_ from
 * one folder per language and makes the first one current; lookups go through Find, where an empty
 * language means the current one. Translate then fills in a value and, for right-to-left
 * languages, puts the letters into drawing order with FriBidi. A term that has no text comes back
 * as itself, so a gap shows up on screen but stops nothing.
 */
#include "engine/system/Localization.h"

#include <fribidi.h>

#include <algorithm>
#include <set>

#include "engine/base/Error.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/TextFile.h"

namespace hearth {

namespace {

bool IsRightToLeft(std::string_view code) {
    // Compared whole: "ar" matches, a code with a region such as "ar-EG" doesn't.
    constexpr std::string_view codes[] = {"ar", "fa", "he", "ur"};
    return std::ranges::find(codes, code) != std::end(codes);
}

std::string LeftToRightOrder(std::string_view line) {
    // A line never has more letters than bytes, so its size is room enough, with one more for an
    // end mark.
    std::vector<FriBidiChar> letters(line.size() + 1), ordered(line.size() + 1);
    FriBidiStrIndex count = fribidi_charset_to_unicode(FRIBIDI_CHAR_SET_UTF8, line.data(),
                                                       static_cast<FriBidiStrIndex>(line.size()), letters.data());
    // The line as a whole runs from the right even if it begins with a Latin word or a number.
    FriBidiParType direction = FRIBIDI_PAR_RTL;
    if (!fribidi_log2vis(letters.data(), count, &direction, ordered.data(), nullptr, nullptr, nullptr))
        return std::string(line);
    count = fribidi_remove_bidi_marks(ordered.data(), count, nullptr, nullptr, nullptr);
    // A letter takes at most four bytes in UTF-8, and one byte is for the closing zero: 10 letters
    // get 41 bytes, then the text is cut to its real length.
    std::string result(static_cast<std::size_t>(count) * 4 + 1, '\0');
    result.resize(static_cast<std::size_t>(
        fribidi_unicode_to_charset(FRIBIDI_CHAR_SET_UTF8, ordered.data(), count, result.data())));
    return result;
}

}  // namespace

Localization& Localization::Get() {
    static Localization localization;
    return localization;
}

void Localization::Load(const std::filesystem::path& folder) {
    // Everything goes first, so a second Load replaces the texts instead of mixing them.
    names_.clear();
    languages_.clear();
    malformed_.clear();
    ReadTexts(folder / "languages.txt", [&](std::string name, std::string code, int) {
        names_.push_back(name);
        return languages_.try_emplace(std::move(name), Language{std::move(code), {}}).second;
    });
    std::set<std::filesystem::path> sheets;  // of all languages: each should have them all
    for (auto& [name, language] : languages_) {
        std::error_code missing;
        std::vector<std::filesystem::path> files;
        // With the error code a missing folder gives an empty range instead of an exception; it is
        // logged below and the other languages are still read.
        for (const auto& entry : std::filesystem::directory_iterator(folder / name, missing))
            if (entry.path().extension() == ".txt") files.push_back(entry.path());
        if (missing) LogError((folder / name).string() + ": " + missing.message());
        for (const auto& file : files) sheets.insert(file.filename());
        std::ranges::sort(files);  // so that of a term in two files always the same text wins
        for (const auto& file : files)
            ReadTexts(file, [&texts = language.texts](std::string term, std::string text, int) {
                // The first text of a term stays: if a.txt and b.txt both have it, the one from
                // a.txt counts.
                return texts.try_emplace(std::move(term), std::move(text)).second;
            });
    }
    // Compares each language with the sheets of all. A language without a folder is left out, as
    // that was logged above.
    for (const std::string& name : names_)
        for (const auto& sheet : sheets)
            if (exists(folder / name) && !exists(folder / name / sheet))
                LogError((folder / name / sheet).string() + ": there is no such file, but another language has it");
    if (names_.empty())
        LogError((folder / "languages.txt").string() + ": no language, so texts are shown by their names");
    // Changed isn't raised here, only by SetCurrent.
    current_ = names_.empty() ? std::string() : names_.front();
}

// The pointer is good until the next Load, which clears the map.
const Localization::Language* Localization::Find(std::string_view language) const {
    const auto found = languages_.find(language.empty() ? std::string_view(current_) : language);
    return found == languages_.end() ? nullptr : &found->second;
}

std::string Localization::CurrentCode() const {
    const Language* language = Find({});
    return language ? language->code : std::string();
}

void Localization::SetCurrent(std::string_view language) {
    if (language == current_ || !Knows(language)) return;
    current_ = language;
    // Raised after the change, so that listeners who translate right away get the new language.
    Changed.Raise();
}

bool Localization::Has(std::string_view term, std::string_view language) const {
    const Language* spoken = Find(language);
    return spoken && spoken->texts.contains(term);
}

std::vector<std::string> Localization::Terms(std::string_view language) const {
    std::vector<std::string> terms;
    if (const Language* spoken = Find(language))
        for (const auto& [term, text] : spoken->texts) terms.push_back(term);
    return terms;
}

std::string Localization::Translate(std::string_view term, std::string_view value, bool fixRtl,
                                    std::string_view language) const {
    const Language* spoken = Find(language);
    if (!spoken) return std::string(term);
    const auto found = spoken->texts.find(term);
    if (found == spoken->texts.end()) return std::string(term);

    std::string text = found->second;
    // A text without "{0}" isn't formatted at all, so other braces in it stay as they are.
    if (!value.empty() && text.find("{0}") != std::string::npos) {
        try {
            text = Format(text, value);
        } catch (const FormatError& error) {
            // Each term is complained about once until the next Load, not at every drawing. The
            // text stays unfilled.
            if (malformed_.emplace(term).second)
                LogWarning("The text of \"" + std::string(term) + "\" has " + error.what());
        }
    }
    if (!fixRtl || !IsRightToLeft(spoken->code)) return text;
    std::string ordered;
    // Each line is turned by itself, so the lines keep their order from top to bottom.
    for (const std::string_view line : Split(text, '\n'))
        ordered += (ordered.empty() ? "" : "\n") + LeftToRightOrder(line);
    return ordered;
}

}  // namespace hearth
