#include <algorithm>
#include <cstdio>

#include "core/GameRegister.h"
#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/Templates.h"
#include "engine/frame/Engine.h"
#include "quests/rules/QuestPaths.h"
#include "server/core/MissingNames.h"
#include "story/screenplay/rules/ScreenplayCheck.h"

using namespace hearth;

// Somebody whose range of quests leads nowhere is never in the home.
static void CheckRangesOfQuests(const ConfigsPush& tables, Mistakes& mistakes) {
    QuestTable quests;
    for (const QuestConfigRecord& quest : *tables.quests) quests[quest.id] = MakeShared<QuestResource>(quest);
    for (const CharacterRangeRecord& row : *tables.rangeOfQuests)
        for (const std::string& range : {row.range, row.rangesDeniedWalking})
            if (!range.empty() && FindQuestPaths(CharacterWalkingRange::ParseIds(range), quests).empty())
                mistakes.Add("content/server/configs/rangeOfQuests.json", 0,
                             "for " + row.character + " there is no way through the quests " + range);
}

static void CheckScreenplays(const ConfigsPush& tables, Mistakes& mistakes) {
    ResourceManager& resources = GameRegister::Get<ResourceManager>();
    resources.RegisterQuests(*tables.quests);
    resources.RegisterDialogs(*tables.dialogs);
    const std::string file = "content/server/configs/screenplayActs.json", text = ReadFile(file).value_or("");
    for (const ActMistake& mistake : FindActMistakes(*tables.screenplayActs, *Templates::Get().Find("home"))) {
        const std::string row =
            Format("\"screenplayId\": {0}, \"actNumber\": {1},", mistake.screenplayId, mistake.actNumber);
        const std::size_t place = text.find(row);
        const auto lines = place == text.npos ? -1 : std::count(text.begin(), text.begin() + place, '\n');
        mistakes.Add(file, static_cast<int>(lines) + 1, mistake.what);
    }
}

// Reads everything in content/ and names every mistake as a compiler does, so that editors jump to it.
int main() {
    PrintLog(false);
    Engine engine;
    Mistakes mistakes;
    ContentCheck::RunAll(mistakes);
    try {
        const server::Content tables(ContentFolder() / "server");
        for (const server::MissingName& missing : server::FindMissingNames(tables, ContentFolder()))
            mistakes.Add("content/" + missing.file, missing.line, missing.what);
        CheckScreenplays(tables.Configs(), mistakes);
        CheckRangesOfQuests(tables.Configs(), mistakes);
    } catch (const Error& error) {
        mistakes.Add("content/server", 0, error.Message());
    }
    for (const Mistakes::Mistake& mistake : mistakes.All()) std::fprintf(stderr, "%s\n", mistake.ToText().c_str());
    return mistakes.IsEmpty() ? 0 : 1;
}
