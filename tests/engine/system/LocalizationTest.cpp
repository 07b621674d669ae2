/*
 * Writes small language folders to disk, loads them into a Localization and compares what it
 * translates and what it logs. The fixture silences log printing for the length of a test, while
 * its listener gathers every message into complaints, so a test can count mistakes and check their
 * order. Files have to be written before Load, which reads them from the folder.
 */
#include "engine/system/Localization.h"

#include <gtest/gtest.h>

#include <fstream>

#include "TestFolder.h"
#include "engine/base/Log.h"

namespace hearth {
namespace {

class LocalizationTest : public testing::Test {
protected:
    void SetUp() override { PrintLog(false); }
    void TearDown() override { PrintLog(true); }
    void Write(const std::string& name, const std::string& text) {
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / name) << text;
    }

    const TestFolder place;
    const std::filesystem::path& folder = place.path;
    Localization localization;
    std::vector<std::string> complaints;
    // Declared after complaints, so it is destroyed first and can't push into a vector that is
    // gone.
    LogListener listener{[this](const LogLine& line) { complaints.push_back(line.message); }};
};

TEST_F(LocalizationTest, SpeaksTheCurrentLanguageAndFallsBackToTheTerm) {
    EXPECT_EQ(localization.Translate("Level"), "Level");
    Write("languages.txt", "English = en\r\nRussian = ru\n");
    // The byte order mark, the comment and the empty line must cause no complaint. The doubled
    // backslash puts a literal \n into the file, which Translate gives back as a line break.
    Write("English/a.txt", "\xEF\xBB\xBF# comment\n\nLost = Gone\\nfor {0} s\nLoose = {0} of {x}\nHint = a = b\n");
    Write("Russian/a.txt", "Lost = Пропало\n");
    localization.Load(folder);
    EXPECT_EQ(complaints, std::vector<std::string>());
    EXPECT_EQ(localization.Languages(), (std::vector<std::string>{"English", "Russian"}));
    EXPECT_EQ(localization.Translate("Lost"), "Gone\nfor {0} s");
    EXPECT_EQ(localization.Translate("Lost", "5"), "Gone\nfor 5 s");
    EXPECT_EQ(localization.Translate("Hint"), "a = b");
    EXPECT_EQ(localization.Translate("Lost", {}, true, "Russian"), "Пропало");

    // {x} is no numbered place, so the text comes back unfilled. Three calls add one complaint,
    // not three.
    for (int i = 0; i < 3; ++i) EXPECT_EQ(localization.Translate("Loose", "5"), "{0} of {x}");
    EXPECT_EQ(complaints.size(), 1u);

    int changes = 0;
    localization.Changed.Add([&changes] { ++changes; });
    // An unknown language changes nothing and raises no Changed, hence one change after two calls.
    localization.SetCurrent("Klingon");
    localization.SetCurrent("Russian");
    EXPECT_EQ(localization.CurrentCode(), "ru");
    // Russian has no Hint, and the answer is the term itself, not the English text.
    EXPECT_EQ(localization.Translate("Hint"), "Hint");
    EXPECT_EQ(changes, 1);
}

TEST_F(LocalizationTest, NamesTheLineOfEveryMistakeAndReadsTheRest) {
    Write("languages.txt", "English = en\nLatin = la\nGerman = de\n");
    Write("English/a.txt", "A = 1\nno sign\n= 2\nB =\nA = 3\nC = 4\n");
    Write("English/b.txt", "C = 5\n");
    Write("German/b.txt", "C = 5\n");
    localization.Load(folder);
    // The first value of a repeated term wins, also across files: A stays 1 and C stays 4, which
    // joined make "14".
    EXPECT_EQ(localization.Translate("A") + localization.Translate("C"), "14");
    ASSERT_EQ(complaints.size(), 7u);
    const std::string file = (folder / "English/a.txt").string();
    EXPECT_EQ(complaints[0], file + ":2: no \"=\"");
    EXPECT_EQ(complaints[3], file + ":5: \"A\" is there twice");
    EXPECT_TRUE(complaints[5].starts_with((folder / "Latin").string()));
    EXPECT_TRUE(complaints[6].starts_with((folder / "German/a.txt").string()));
}

TEST_F(LocalizationTest, PutsRightToLeftTextsIntoDrawingOrder) {
    Write("languages.txt", "Hebrew = he\nArabic = ar\n");
    Write("Hebrew/a.txt", "Level = שלב {0}\\nאב\n");
    Write("Arabic/a.txt", "Yes = بب\n");
    localization.Load(folder);
    // Each line is turned round on its own, and the digits of 12 keep their order.
    EXPECT_EQ(localization.Translate("Level", "12"), "12 בלש\nבא");
    EXPECT_EQ(localization.Translate("Level", "12", false), "שלב 12\nאב");
    // The first and the last letter of a word have forms of their own.
    EXPECT_EQ(localization.Translate("Yes", {}, true, "Arabic"), "\uFE90\uFE91");
}

}  // namespace
}  // namespace hearth
