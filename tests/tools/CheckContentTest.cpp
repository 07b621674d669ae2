/*
 * Spoils a copy of the game's content in many places, runs the program check_content on it and
 * compares what it says with what is expected. A Slip describes one change and the words it should
 * cause; WhatIsToldOf applies all of them in turn, completes the expected words with file and
 * line, and returns the program's error output. The program runs once for a whole list, so the
 * slips of a list share their files and can build on one another. The folder of the real content
 * is only read.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>

#include "engine/base/ContentFolder.h"
#include "engine/base/Text.h"
#include "tests/engine/system/TestFolder.h"

namespace hearth {
namespace {

namespace fs = std::filesystem;

// The first `from` in a file of content/ became `to`, which `told` says. What begins with a colon is told of that line.
struct Slip {
    // `file` is relative to content/, and `from` has to occur in it. `told` is a piece of the
    // message and not all of it. It has to be long enough to fit no other message, since a second
    // match counts as a failure.
    std::string file, from, to, told;
};

// The list isn't const because `told` is completed in place. Callers have to compare after this
// call: before it, words that begin with a colon still lack their file and line.
std::string WhatIsToldOf(std::vector<Slip>& slips) {
    const TestFolder folder;
    const fs::path content = folder.path / "content", said = folder.path / "said";
    // The slips are written to this copy, which lies in a folder of the test's own.
    fs::copy(ContentFolder(), content, fs::copy_options::recursive);
    // Slips work one after another, and each reads the file as the former ones left it. A row put
    // in at "[" therefore stands before the rows put in earlier.
    for (Slip& slip : slips) {
        std::string text = *ReadFile(content / slip.file);
        const std::size_t at = text.find(slip.from);
        // A slip that finds nothing to change fails the test, but the others are still tried. An
        // ASSERT couldn't be used here, as it needs a function that returns nothing.
        EXPECT_NE(at, text.npos) << slip.file << " has no " << slip.from;
        if (at == text.npos) continue;
        if (slip.told.starts_with(':')) {
            // Lines count from 1: with two line breaks before the place, ": it unlocks itself"
            // becomes "content/server/configs/quests.json:3: it unlocks itself". The number is
            // fixed here, so a later slip that adds a line break further up in the same file would
            // make it wrong.
            const auto line = 1 + std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(at), '\n');
            slip.told = "content/" + slip.file + ":" + std::to_string(line) + slip.told;
        }
        ReplaceFile(content / slip.file, text.replace(at, slip.from.size(), slip.to));
    }
    // The program is looked for beside the running test, through a link that Linux keeps for each
    // process. So it doesn't matter from which directory the tests are started.
    const fs::path program = fs::read_symlink("/proc/self/exe").parent_path() / "check_content";
    // Set in front of the command, the variable holds for this one run of the program and leaves
    // the environment of the tests alone.
    const std::string command = "HEARTHFOLD_CONTENT=" + content.string() + " \"" + program.string() + '"';
    // The messages come on the error stream, which goes into a file to be read back. With slips in
    // the content the program also has to end with a code other than 0.
    EXPECT_NE(std::system((command + " 2>" + said.string()).c_str()), 0);
    return *ReadFile(said);
}

// Acts of a scene that nothing plays, each with what is told of it.
std::vector<Slip> SlipsInActs() {
    // The columns follow the fields of an act. Most rows have one thing wrong and the rest in
    // order, so that the message can be put down to it. "32O" ends with a letter and not with a
    // zero.
    const struct {
        const char *type, *subjects, *params, *flags, *told;
    } acts[] = {
        {"Fly", "", "", "", "there is no such kind of act"},
        {"Delay", "", "soon", "", "no number of seconds: 'soon'"},
        {"Delay", "", "1", "3", "there is no flag 3"},
        {"Delay", "AUTO", "1", "", "nobody is called AUTO"},
        {"Dialog", "", "7", "", "Invalid dialog line id 7"},
        {"Dialog", "Katy,Santa", "AUTO COMPLETE", "", "nobody is called Santa"},
        {"WorldAnimation", "", "", "Slowly", "there is no flag Slowly"},
        {"CharPrepare", "Katy,Emmy", ";-p Moon", "", "the home has no point Moon"},
        {"CharPrepare", "Katy,Emmy", "-track", "", "The number of character not equals the number of group of params"},
        {"CharAction", "Katy", "Work", "", "Work never ends"},
        {"CharAction", "Corgi", "Think", "", "Corgi can't Think"},
        {"CharMove", "Katy", "-points GardenGate -a Wave", "", "Wave ends too early"},
        {"CharMove", "Katy", "-points GardenGate -a Dance", "",
         "Dance can't be done while walking: none of its markers says notIgnoreMove and startMoving"},
        {"CharMove", "Rose", "-points GardenGate -a Carry", "", "Carry can't be done while walking"},  // see rose.xml
        {"CameraZoom", "", "-zom 320", "", "there is no -zom for CameraZoom, did you mean \"-zoom\"?"},
        {"CameraZoom", "", "-zoom 32O", "", "-zoom needs a number"},
        {"CameraFocus", "", "-q 7", "", "there is no quest 7"},
        {"Sound", "", "Silence", "", "there is no sound Silence"},
    };
    std::vector<Slip> slips;
    // The size of the list before the push serves as act number, so the acts of scene 1 are
    // numbered 0, 1, 2 and so on, and none repeats another. The doubled braces are how Format
    // writes a single one. No row holds a line break, so the line numbers of other slips in this
    // file stay right.
    for (const auto& [type, subjects, params, flags, told] : acts)
        slips.push_back({"server/configs/screenplayActs.json", "[",
                         Format(R"([{{"screenplayId": 1, "actNumber": {0}, "actType": "{1}", "subjects": "{2}",)"
                                R"( "actParams": "{3}", "flags": "{4}"}},)",
                                slips.size(), type, subjects, params, flags),
                         told});
    return slips;
}

// All at once: each is told with its file and line, and none hides another. Rows of their own: designers change all
// others.
TEST(CheckContent, NamesEachSlipOnce) {
    // Order matters in this list. Where `from` and `to` are the same, nothing is changed: the slip
    // expects one more message about an earlier one, as the missing picture tools_99.svg belongs
    // to the row with id 3999. Others need an earlier row, such as the order for CLAY_1, which
    // only the added TOOL_BOX_99 gives. Some put a character in front of a value that is there:
    // `"targetId": 9` turns 1001 into 91001. Levels such as 97 and 99 keep the added rows apart
    // from those of the designers.
    std::vector<Slip> slips = {
        // Tables
        {"server/configs/levels.json", R"("rewards")", R"("rewardz")",
         ": levels[0].rewardz: no table has such a field"},
        {"server/configs/items.json", "[", R"([{"id": 3999, "family": "TOOLS", "level": 99, "sellPrice": 1},)",
         ": numbers below 4000 are for gifts"},
        {"server/configs/items.json", "[",
         R"([{"id": 12999, "family": "TOOLS", "level": 97, "generatedItemsStr": "TOOLS_1", "dropsPerRecharge": 9, "maxStoredItems": 9, "sellPrice": 1},)",
         ": without rechargeTimeArray"},
        {"server/configs/items.json", "[", "[", ": there is no picture sprites/items/tools_99.svg"},
        {"server/configs/benchRecipes.json", "[",
         R"([{"id": 999, "requireItemsStr": "TOOLS_1:2", "resultItemsStr": "TOOLS_3"},)", ": it needs the same twice"},
        {"server/rules/orders.json", R"("later": [)",
         R"("later": [{"fromLevel": 2, "complexity": 0, "items": "TOOLS_2", "awards": "STARS:3"},)",
         ": it is never asked for: fromLevel 2, toLevel 0"},
        {"server/rules/orders.json", R"("later": [)",
         R"("later": [{"fromLevel": 2, "toLevel": 2, "complexity": 0, "items": "TOOLS_97", "awards": "STARS:3"},)",
         ": nobody can make TOOLS_97 by then"},
        {"server/configs/items.json", "[",
         R"([{"id": 12998, "family": "CLAY", "level": 1}, {"id": 12997, "family": "TOOL_BOX", "level": 99, "generatedItemsStr": "CLAY_1"},)",
         "there is no picture sprites/items/clay_1.svg"},
        {"server/configs/items.json", "[", R"([{"id": 12996, "family": "BOX", "level": 1, "sellPrice": 1},)",
         ": nothing gives BOX_1"},
        {"server/rules/orders.json", R"("later": [)",
         R"("later": [{"fromLevel": 2, "toLevel": 2, "complexity": 0, "items": "CLAY_1", "awards": "STARS:3"},)",
         ": nobody can make CLAY_1 by then: it takes TOOL_BOX_99"},
        {"server/configs/items.json", "[",
         R"([{"id": 3998, "family": "CLAY_BOX", "level": 1, "guaranteedItemsStr": "EXP_1, PURSE_1", "disposable": true},)",
         ": whoever is at level"},
        {"server/configs/items.json", "[",
         R"([{"id": 5999, "family": "PURSE", "level": 1, "guaranteedItemsStr": "PURSE_1:1", "disposable": true},)",
         ": numbers from 5000 are for currencies, which give one balance"},
        {"server/rules/orders.json", R"("later": [)",
         R"("later": [{"fromLevel": 2, "toLevel": 2, "complexity": 0, "items": "TOOLS_2", "awards": "STARS:3, EXP_1"},)"
         R"( {"fromLevel": 2, "toLevel": 999, "complexity": 0, "items": "TOOLS_3", "awards": "STARS:3, EXP_1, CLAY_BOX_1"},)",
         ": whoever is at level"},
        {"server/configs/fortuneWheelsConfig.json", R"("reward": ")", R"("reward": "STARS:1, )",
         ": a sector can show one award or three, not 2"},
        {"server/rules/marathons.json", R"("steps": [)",
         R"("steps": [{"stepType": "EPIK", "awards": "ENERGY:20", "paymentId": "hearthfold.piggy.bank.1"},
                     {"stepType": "RARE", "awards": "ENERGY:20", "paymentId": "hearthfold.piggy.bank.1"},)",
         ": stepType must be RARE"},
        {"server/rules/marathons.json", R"("steps": [)", R"("steps": [)",
         "another step is sold as hearthfold.piggy.bank.1 too"},
        {"server/rules/events.json", R"("titleKey": "e)", R"("titleKey": "ev)", ": there is no text \"evvent."},
        {"server/rules/gifts.json", "[", R"([{"duringEvent": 9, "awards": "ENERGY_2", "messageLocKey": "gift.woof"},)",
         ": there is no event 9"},
        {"server/rules/gifts.json", "[", R"([{"daily": true, "afterRepair": 9, "awards": "ENERGY_2"},)",
         ": there is no quest 9"},
        {"server/rules/gifts.json", "[", "[", ": a daily one waits for nothing"},
        {"server/rules/gifts.json", "[", "[", ": it has no words"},
        {"server/rules/gifts.json", R"({"duringEvent": 1)",
         R"({"awards": "ENERGY_2", "messageLocKey": "gift.today"}, {"duringEvent": 1)",
         ": other letters stand before it"},
        {"server/configs/parameters.json", "RateAppPopupLevel", "RateAppPopuplevel",
         ": nothing heeds a parameter of this name, did you mean \"RateAppPopupLevel\"?"},
        {"server/rules/shop.json", R"("products": [)",
         R"("products": [{"section": 6, "type": 55, "name": "hearthfold.piggy.bank.1", "content": "ENERGY:1", "prices": "CASH", "days": 1, "meta": "{\"namKey\": \"offer.energy.name\"}"},)",
         ": meta has no field namKey, did you mean \"nameKey\"?"},
        {"server/rules/shop.json", R"("products": [)", R"("products": [)", ": without a limit it is never for sale"},
        {"server/rules/shop.json", R"("products": [)",
         R"("products": [{"section": 2, "name": "clay", "content": "ENERGY:1", "prices": "STARS:0", "limit": 1},)",
         ": a price of 0 STARS"},
        // The home and its story
        {"layouts/home/home.xml", R"(<Object template="quest_1002"/>)", "", "home.xml has no Quest_1002"},
        {"layouts/home/home.xml", R"(<Object template="quest_1004")",
         R"(<Object template="quest_1004" Center.corner="0,0,0" KatyPlace.corner="11,9.4,0")",
         "Quest_1004 has no Center.corner"},
        {"layouts/home/home.xml", R"(<Object template="quest_1004")", R"(<Object template="quest_1004")",
         "KatyPlace is inside of something"},
        {"layouts/home/points.xml", "<LocationWaypoints ",
         R"(<LocationWaypoints location="Bathroom" unlockingQuestId="1004" waypoints="#InTheClock">
                <IsoObject name="InTheClock" corner="11,9,0"/>
            </LocationWaypoints>
            <LocationWaypoints )",
         "people wander to InTheClock, where Katy stands"},
        {"layouts/home/points.xml", "<LocationWaypoints ",
         R"(<LocationWaypoints location="Bathroom" unlockingQuestId="1005" waypoints="#OnThePerch">
                <IsoObject name="OnThePerch" corner="0.4,3,0"/>
            </LocationWaypoints>
            <LocationWaypoints )",
         "people wander to OnThePerch, where Parrot stands"},
        {"server/configs/quests.json", R"("requiredStars": )", R"("requiredStars": 9)",
         ": the first two orders pay too little for it"},
        {"server/configs/diaryRecords.json", R"("targetId": )", R"("targetId": 9)", ": there is no quest 91001"},
        {"server/configs/screenplayActs.json", "[",
         R"([{"screenplayId": 10010, "actNumber": 901, "actType": "Sound", "subjects": "Rita", "actParams": "Click"},)",
         ": Rita isn't there"},
        {"layouts/people/rose.xml", R"(moveMarker.notIgnoreMove="yes" )", "", "Carry can't be done while walking"},
        {"server/configs/rangeOfQuests.json", "[", R"([{"character": "Karoline", "range": "1020,1020"},)",
         "no CharPrepare of this scene names Karoline"},
        {"server/configs/screenplayActs.json", "[",
         R"([{"screenplayId": 10200, "actNumber": 901, "actType": "Sound", "subjects": "Karoline", "actParams": "Click"},)",
         "no CharPrepare of this scene names Karoline"},
        {"server/configs/screenplayActs.json", "[",
         R"([{"screenplayId": 10200, "actNumber": 902, "actType": "RemoveItemFrom", "actParams": "-item Karoline"},)",
         "no CharPrepare of this scene names Karoline"},
        // What is read and seen
        {"texts/English/board.txt", "NoSpaceBesideWarning", "NoRoomBesideWarning",
         "the game asks for the text \"NoSpaceBesideWarning\", which isn't there"},
        {"texts/Russian/board.txt", "NoSpaceBesideWarning", "NoRoomBesideWarning",
         "src/board/rules/BoardGenerators.cpp:"},
        {"texts/English/board.txt", "LevelUpHighest", "LevelUpHigh", "the game asks for the text \"LevelUpHighest\""},
        {"texts/Russian/board.txt", "LevelUpHighest", "LevelUpHigh", "src/board/screen/level/LevelUpBox.cpp:"},
        {"texts/Russian/bank.txt", "{1}", "{2}", ": in English it has {0} {1}, here {0} {2}"},
        {"texts/Russian/gifts.txt", "MarathonHelp", "MarathonHlp",
         ": English has no \"MarathonHlp\", but \"MarathonHelp\""},
        {"texts/English/gifts.txt", "MarathonHelp = ", "MarathonHelp = <bold>", ": \"<\" begins no mark that there is"},
        {"texts/languages.txt", "English = en", "English = en\nGerman = de",
         "content/texts/German: No such file or directory"},
        {"sprites/items/tools_4.svg", "</svg>", "<text>4</text></svg>", ": <text> isn't drawn"},
        {"layouts/popups/captcha_popup.xml", "<Text ", "<Textt ",
         ": there is no component \"Textt\", did you mean \"Text\"?"},
    };
    // The acts come last, and go into the same file as the scene slips above. They share one run
    // of the program with them, which shows that neither kind hides the other.
    std::ranges::move(SlipsInActs(), std::back_inserter(slips));
    const std::string told = WhatIsToldOf(slips);
    for (const Slip& slip : slips) {
        const std::size_t at = told.find(slip.told);
        EXPECT_NE(at, told.npos) << slip.told;
        // Searching on from the next character finds a repetition anywhere behind the first match.
        // The guard keeps a message that is missing altogether from being searched for again.
        if (at != told.npos) EXPECT_EQ(told.find(slip.told, at + 1), told.npos) << slip.told << " is told twice";
    }
    // The failures above name just the expected words. The whole output shows what was said
    // instead, for instance when a message has only been worded differently.
    if (HasFailure()) std::fputs(told.c_str(), stderr);
}

// All that follows it in the story is in order.
TEST(CheckContent, ARepairThatUnlocksItselfStandsAlone) {
    // Quest 1001 now names itself where it named 1002. That cuts the chain at its first link, so a
    // careless check would complain about each quest behind it as well.
    std::vector<Slip> slips = {{"server/configs/quests.json", R"("unlockQuests": "1002")", R"("unlockQuests": "1001")",
                                ": it unlocks itself"}};
    const std::string told = WhatIsToldOf(slips);
    // By now `told` has its file and line, so this also checks the place.
    EXPECT_NE(told.find(slips[0].told), told.npos);
    // Counts line breaks, so each message has to be one line. Two are right: one for the slip and
    // one for the quest that lost what unlocked it. A third would mean that the quests further on
    // are reported too.
    EXPECT_EQ(std::ranges::count(told, '\n'), 2) << told;  // the other one says that nothing unlocks the next
}

}  // namespace
}  // namespace hearth
