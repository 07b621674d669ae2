/*
 * Checks the whole content from the command line and prints the mistakes it finds, with their
 * files and lines. The general content checks run first, then the checks of the server's tables,
 * which compare them with templates, quests and window layouts. They all add to one list in main,
 * so a failure in the tables doesn't lose what was found before. The exit code tells a calling
 * script whether the list stayed empty.
 */
#include <algorithm>
#include <cstdio>

#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/QuestResource.h"
#include "data/sync/ApplyConfiguration.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/Templates.h"
#include "engine/frame/Engine.h"
#include "events/screen/marathon/GiftMarathonStepPanel.h"
#include "events/screen/pass/BattlePassSide.h"
#include "quests/rules/QuestPaths.h"
#include "quests/screen/level/LevelUpBox.h"
#include "server/core/MissingNames.h"
#include "story/screenplay/rules/ScreenplayCheck.h"
#include "ui/widgets/RewardsPanel.h"

using namespace hearth;

// Builds the path by which places_ finds a line again, such as "levels[3]". Calls can be nested:
// "gameBoardConfigs[0].levels" with 2 gives "gameBoardConfigs[0].levels[2]".
static std::string Row(const std::string& table, std::size_t index) {
    return table + "[" + std::to_string(index) + "]";
}

// Looks beyond the tables, at what the game has for them.
class TableChecks {
public:
    TableChecks(const std::filesystem::path& folder, Mistakes& mistakes)
        : tables_(folder), places_(folder), mistakes_(mistakes) {}

    void Run() {
        // These mistakes already know their file and line, relative to content/, so they don't go
        // through Add.
        for (const server::TableMistake& missing : server::FindMissingNames(tables_, ContentFolder()))
            mistakes_.Add("content/" + missing.file, missing.line, missing.what);
        ReadAsTheGame();
        CheckScreenplays();
        CheckRangesOfQuests();
        CheckRoom();
    }

private:
    // Turns a path of table and row into file and line. The file is relative to the server's
    // folder, hence the longer prefix.
    void Add(const std::string& place, const std::string& what) {
        const server::TableMistake mistake = places_.Mistake(place, what);
        mistakes_.Add("content/server/" + mistake.file, mistake.line, mistake.what);
    }

    // What the game can't read it asks for again at every start.
    void ReadAsTheGame() {
        // The listener has to live while the configuration is applied, since it catches what is
        // logged meanwhile. A log line doesn't tell which row it is about, so the line is given as
        // 0.
        const LogListener complaints([this](const LogLine& line) {
            if (line.kind != LogKind::Message) mistakes_.Add("content/server/configs", 0, line.message);
        });
        ApplyConfiguration(tables_.Configs());
    }

    void CheckScreenplays() {
        const std::vector<ScreenplayActRecord>& acts = *tables_.Configs().screenplayActs;
        for (const ActMistake& mistake : FindActMistakes(acts, *Templates::Get().Find("home"))) {
            // A mistake names its act by screenplay and number, but a place needs the index of the
            // row.
            const auto act = std::ranges::find_if(acts, [&](const ScreenplayActRecord& row) {
                return row.screenplayId == mistake.screenplayId && row.actNumber == mistake.actNumber;
            });
            Add(Row("screenplayActs", static_cast<std::size_t>(act - acts.begin())), mistake.what);
        }
    }

    // Somebody whose range of quests leads nowhere is never in the home.
    void CheckRangesOfQuests() {
        // All quests are gathered before any range is looked at, because a path may lead through
        // quests anywhere in the table.
        QuestTable quests;
        for (const QuestConfigRecord& quest : *tables_.Configs().quests)
            quests[quest.id] = MakeShared<QuestResource>(quest);
        const std::vector<CharacterRangeRecord>& rows = *tables_.Configs().rangeOfQuests;
        // Both the range and the denied range of a row are checked. An empty one is allowed and
        // skipped.
        for (std::size_t i = 0; i < rows.size(); ++i)
            for (const std::string& range : {rows[i].range, rows[i].rangesDeniedWalking})
                if (!range.empty() && FindQuestPaths(CharacterWalkingRange::ParseIds(range), quests).empty())
                    Add(Row("rangeOfQuests", i),
                        "for " + rows[i].character + " there is no way through the quests " + range);
    }

    // Awards for which a window has no cell are given without being seen.
    void CheckRoom() {
        // As many awards as cells is still fine: with 3 cells, 3 awards pass and 4 are reported.
        const auto look = [&](const std::string& place, const std::string& awards, std::size_t room) {
            if (const std::size_t count = tables_.Awards(awards).size(); count > room)
                Add(place, Format("{0} awards, and the window shows {1}", count, room));
        };
        // The room is counted in the layouts themselves, so a cell added to a template is taken
        // into account without a change here.
        const std::size_t levelRoom = InLayout<LevelUpBox>("level_up_box").elements.size();
        const std::size_t passRoom = InLayout<BattlePassSide>("pass_side").rewards.size();
        const std::size_t stepRoom = InLayout<GiftMarathonStepPanel>("marathon_step").rewardsPanel->ShownCells().size();
        const std::vector<LevelConfigRecord>& levels = *tables_.Configs().levels;
        for (std::size_t i = 0; i < levels.size(); ++i) look(Row("levels", i), levels[i].rewards, levelRoom);
        const std::vector<GameBoardConfigRecord>& boards = *tables_.Configs().gameBoardConfigs;
        // Each level has two lists of awards, ordinary and expensive. They are held separately
        // against the same room, so their counts aren't added up.
        for (std::size_t i = 0; i < boards.size(); ++i)
            for (std::size_t level = 0; level < boards[i].levels.size(); ++level)
                for (const std::string& awards :
                     {boards[i].levels[level].rewards, boards[i].levels[level].expensiveRewards})
                    look(Row(Row("gameBoardConfigs", i) + ".levels", level), awards, passRoom);
        const std::vector<server::Marathon>& marathons = tables_.Rules().marathons;
        for (std::size_t i = 0; i < marathons.size(); ++i)
            for (std::size_t step = 0; step < marathons[i].steps.size(); ++step)
                look(Row(Row("marathons", i) + ".steps", step), marathons[i].steps[step].awards, stepRoom);
    }

    template <class Window>
    static const Window& InLayout(const std::string& name) {
        // The layout must exist and have a Window in it, as both are followed directly.
        return *Templates::Get().Find(name)->GetBelow<Window>(true);
    }

    const server::Content tables_;
    const server::TablePlaces places_;
    // Belongs to main, so it keeps what was added even if the checks end with an exception.
    Mistakes& mistakes_;
};

// Reads everything in content/ and names every mistake as a compiler does, so that editors jump to it.
int main() {
    PrintLog(false);
    Engine engine;
    Mistakes mistakes;
    ContentCheck::RunAll(mistakes);
    // Reading the tables may already throw, so the construction stands inside the try as well. The
    // error brings its own list of mistakes, which joins the others; the remaining table checks
    // are skipped.
    try {
        TableChecks(ContentFolder() / "server", mistakes).Run();
    } catch (const server::TableError& error) {
        for (const server::TableMistake& mistake : error.mistakes)
            mistakes.Add("content/server/" + mistake.file, mistake.line, mistake.what);
    }
    for (const Mistakes::Mistake& mistake : mistakes.All()) std::fprintf(stderr, "%s\n", mistake.ToText().c_str());
    // Any mistake makes the exit code 1, so a build step can stop on it.
    return mistakes.IsEmpty() ? 0 : 1;
}
