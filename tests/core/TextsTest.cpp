/*
 * The game's real text files are loaded and every language is compared with English: the same
 * terms, and the same gaps for the code to fill. A translator's slip then shows up here instead of
 * on the screen.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <regex>

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/system/Localization.h"

namespace hearth {
namespace {

// What the code fills in: "{0}", "{count}".
std::vector<std::string> Gaps(const std::string& text) {
    static const std::regex gap("\\{[^}]*\\}");
    std::vector<std::string> gaps;
    for (std::sregex_iterator it(text.begin(), text.end(), gap), end; it != end; ++it) gaps.push_back(it->str());
    // Languages may put the gaps in another order, so the lists are sorted before they are
    // compared.
    std::ranges::sort(gaps);
    return gaps;
}

TEST(Texts, AreWholeInEveryLanguage) {
    std::string mistakes;
    Localization texts;
    {
        // The listener lives just for this block and gathers what loading logs, so that one
        // comparison shows all the complaints.
        LogListener listener([&mistakes](const LogLine& line) { mistakes += line.message + "\n"; });
        texts.Load(ContentFolder() / "texts");
    }
    EXPECT_EQ(mistakes, "");
    // The comparisons below name no language for their expected side and so rest on English being
    // the current one.
    ASSERT_EQ(texts.Current(), "English");
    for (const std::string& language : texts.Languages()) {
        EXPECT_EQ(texts.Terms(language), texts.Terms()) << language;
        for (const std::string& term : texts.Terms())
            EXPECT_EQ(Gaps(texts.Translate(term, {}, false, language)), Gaps(texts.Translate(term))) << term;
        // The message box cuts this out when it has no number to show.
        EXPECT_NE(texts.Translate("ServerProblemTryAgainLater", {}, false, language).find("({0})"), std::string::npos);
    }
}

}  // namespace
}  // namespace hearth
