/*
 * Reads the texts of each language and tells what can't be drawn and where the languages differ.
 * CheckTexts takes the languages in the order of their list; the first is the measure for the
 * rest. Each one is read into a map by term, looked at by itself, and then compared with the first
 * in both directions. One TextRules serves them all, since it remembers which stray terms it has
 * told.
 */
#include <algorithm>
#include <map>

#include "engine/base/Suggestion.h"
#include "engine/base/Text.h"
#include "engine/content/Mistakes.h"
#include "engine/system/TextFile.h"
#include "engine/ui/TextLayout.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

// Keeps where a text was written, so that a mistake found after all sheets are merged still points
// to its file and line.
struct Entry {
    std::string file;
    int line;
    std::string text;
};
using Texts = std::map<std::string, Entry, std::less<>>;

Texts ReadAll(const std::string& language) {
    Texts texts;
    // With an error code the iterator of a missing folder is simply at its end, and the language
    // comes back without texts instead of throwing.
    std::error_code missing;  // told when the game reads them
    for (const auto& sheet : std::filesystem::directory_iterator(ContentFolder() / "texts" / language, missing))
        if (sheet.path().extension() == ".txt")
            ReadTexts(sheet.path(), [&](std::string term, std::string text, int line) {
                // The first text of a term stays, even against a later sheet of the same language.
                // A repeated one isn't stored, and the false answers that to the reader.
                return texts.try_emplace(std::move(term), NameOfContent(sheet.path()), line, std::move(text)).second;
            });
    return texts;
}

// "{0}", "{count}", each once.
std::set<std::string> Gaps(std::string_view text) {
    // A set, because a translation may put the gaps in another order or repeat one: "{0} of {1}"
    // and "{1}: {0}, {0}" have the same gaps.
    std::set<std::string> gaps;
    for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1))
        gaps.emplace(text.substr(at, text.find('}', at) - at + 1));
    return gaps;
}

// An empty box is drawn for a letter that the font lacks, as it is for this one, which none has.
bool IsDrawn(const Font& font, char32_t letter) {
    constexpr char32_t nobodys = U'\U0010FFFF';
    const Box box = font.GlyphBox(letter, 1, 0), empty = font.GlyphBox(nobodys, 1, 0);
    return box.min != empty.min || box.size != empty.size;
}

class TextRules {
public:
    explicit TextRules(Mistakes& mistakes) : mistakes_(mistakes) {}

    void Look(const Texts& texts) {
        // The broken files must all be known before any letter is judged. The map is in order of
        // terms, not files, so a good text of a broken file may come before the one that betrays
        // it.
        std::set<std::string> broken;  // all of such a file is written so
        for (const auto& [term, entry] : texts)
            if (!IsUtf8(entry.text) && broken.insert(entry.file).second)
                mistakes_.Add(entry.file, 0, "it isn't saved as UTF-8");
        for (const auto& [term, entry] : texts)
            if (!broken.contains(entry.file)) LookAt(entry);
    }

    // One language is written first, and the others after it.
    void Compare(const std::string& first, const Texts& texts, const std::string& other, const Texts& others) {
        // The views point to keys of texts, which stays unchanged during the comparison.
        std::map<std::string, std::vector<std::string_view>> lacking;  // by file
        std::map<std::string, int> count;
        for (const auto& [term, entry] : texts) {
            // The file in which the translation is expected: ".../en/shop.txt" becomes
            // ".../de/shop.txt". The search itself goes through all files of the other language,
            // so a term that stands in another sheet isn't lacking.
            const std::string file = Replace(entry.file, "/" + first + "/", "/" + other + "/");
            ++count[file];
            const auto translated = others.find(term);
            if (translated == others.end())
                lacking[file].push_back(term);
            else if (Gaps(entry.text) != Gaps(translated->second.text))
                Add(translated->second, "in " + first + " it has " + Join(Gaps(entry.text)) + ", here " +
                                            Join(Gaps(translated->second.text)));
        }
        for (const auto& [term, entry] : others) {
            // Without the matching file in the first language each of its terms would be a stray,
            // so they are passed over.
            if (texts.contains(term) || !IsThere(Replace(entry.file, "/" + other + "/", "/" + first + "/"))) continue;
            std::vector<std::string_view>& known = lacking[entry.file];
            // A stray that resembles a lacking term of the same file is probably that term
            // misspelt.
            const auto meant =
                std::ranges::find_if(known, [&](std::string_view each) { return !Suggestion(term, {each}).empty(); });
            // What several others have is missing in the first one: once is enough.
            if (strays_.insert(term).second)
                Add(entry, first + " has no \"" + term + "\"" +
                               (meant == known.end() ? "" : ", but \"" + std::string(*meant) + "\""));
            // Then the term isn't told as lacking as well. This happens even when the stray was
            // told for an earlier language, and only after the message, because erasing ends the
            // use of meant.
            if (meant != known.end()) known.erase(meant);
        }
        for (const auto& [file, terms] : lacking) {
            if (!IsThere(file)) continue;
            // Five lacking terms are named one by one; six of 40 give the single line "it lacks 6
            // of 40 texts". Files whose list has become empty give nothing.
            if (terms.size() > MostNamed)
                mistakes_.Add(file, 0, Format("it lacks {0} of {1} texts", terms.size(), count[file]));
            else
                for (const std::string_view term : terms)
                    mistakes_.Add(file, 0, "there is no \"" + std::string(term) + "\", which " + first + " has");
        }
    }

private:
    static constexpr std::size_t MostNamed = 5;

    // A file that one language lacks is told already.
    static bool IsThere(const std::string& file) {
        // The names in entries begin with the content folder itself, so they are joined to its
        // parent.
        return std::filesystem::exists(ContentFolder().parent_path() / file);
    }

    void Add(const Entry& entry, const std::string& what) { mistakes_.Add(entry.file, entry.line, what); }
    static std::string Join(const std::set<std::string>& gaps) {
        std::string joined;
        for (const std::string& gap : gaps) joined += (joined.empty() ? "" : " ") + gap;
        return joined.empty() ? "nothing to fill in" : joined;
    }

    bool IsUtf8(const std::string& text) {
        layout_.Read(text, false, *font_, *font_, 1);
        // U+FFFD is the replacement character, which stands for bytes that can't be decoded.
        return std::ranges::find(layout_.Letters(), U'\uFFFD', &TextLayout::Letter::character) ==
               layout_.Letters().end();
    }

    // Ends at the first letter that is wrong, so a text in a script that the font lacks gives one
    // message and not one for each letter. Its marks are then not counted.
    void LookAt(const Entry& entry) {
        layout_.Read(entry.text, true, *font_, *font_, 1);
        for (const TextLayout::Letter& letter : layout_.Letters()) {
            // The marks that were understood are no longer among the letters, so a "<" that is
            // left began none of them.
            if (letter.character == U'<')
                return Add(entry, "\"<\" begins no mark that there is: <br>, <b>, <size=40>, <color=#ffcc00>");
            if (!IsDrawn(*font_, letter.character))
                return Add(entry, Format("the font has no letter U+{0:X4}", std::uint32_t{letter.character}));
        }
        for (const std::string mark : {"b", "size", "color"}) {
            const auto count = [&](const std::string& begin) {
                int found = 0;
                for (std::size_t at = entry.text.find(begin); at != entry.text.npos;
                     at = entry.text.find(begin, at + 1))
                    ++found;
                return found;
            };
            // Only <b> opens without a value; the others are counted by "<size=" and "<color=".
            // "<b>A</b> <b>B" has 2 opened and 1 closed, and is told.
            const int opened = mark == "b" ? count("<b>") : count("<" + mark + "=");
            if (opened != count("</" + mark + ">"))
                Add(entry, "<" + mark + "> without </" + mark + ">, or the other way");
        }
    }

    Mistakes& mistakes_;
    std::set<std::string> strays_;
    const Ref<Font> font_ = Font::Find();
    TextLayout layout_;
};

}  // namespace

void CheckTexts(Mistakes& mistakes) {
    std::vector<std::pair<std::string, int>> languages;
    const std::filesystem::path list = ContentFolder() / "texts/languages.txt";
    ReadTexts(list, [&](std::string language, const std::string&, int line) {
        // The line is kept for the message about the language's own name below.
        languages.emplace_back(std::move(language), line);
        return true;
    });
    TextRules rules(mistakes);
    // Being set is what counts, not having texts: a first language without any is still the one to
    // compare with.
    std::optional<Texts> first;
    for (const auto& [language, line] : languages) {
        Texts texts = ReadAll(language);
        rules.Look(texts);
        // This stands before first is set, so the first language isn't compared with itself. The
        // move after it must come last, as it takes texts away.
        if (first) rules.Compare(languages[0].first, *first, language, texts);
        if (!first) first = std::move(texts);
        // The names of languages are looked for in the first language only. For that one itself
        // this works because first has just been set.
        if (!first->contains(language))
            mistakes.Add(NameOfContent(list), line,
                         "no text \"" + language + "\" says what the language is called; each language needs one");
    }
}

}  // namespace hearth
