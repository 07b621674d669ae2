/*
 * Checks the story: the quests, their diary photos, who is in the home meanwhile, and the dialogs.
 * CheckRepairs leads through it and starts from the quests that can be reached from those unlocked
 * by default. Rows to complain about come from the tables, while the links between quests come
 * from the ResourceManager, so the configuration has to be applied before. Who lives in the home
 * is looked at only when IsStoryWhole says that each quest is reached.
 */
#include <algorithm>
#include <ranges>

#include "core/GameRegister.h"
#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Suggestion.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprites.h"
#include "engine/record/Enum.h"
#include "quests/rules/QuestPaths.h"
#include "quests/scene/QuestObjects.h"
#include "quests/screen/box/StarsQuestBox.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

using Quest = TableRow<QuestConfigRecord>;

// The last row only says that the story goes on some day.
bool IsPlaceholder(const Tables& tables, const QuestConfigRecord& quest) {
    // Both must hold: with 30 as the last level, it unlocks nothing and requires 31 or more.
    return quest.unlockQuests.empty() && quest.requiredLevel > tables.configs.levels->back().level;
}

// The quest, and all that follow it.
void Reach(int id, const QuestTable& quests, std::set<int>& reached) {
    // A quest that is in already ends the walk, so quests that unlock each other in a circle don't
    // go on forever.
    if (!reached.insert(id).second) return;
    for (const int next : quests.at(id)->UnlockQuestsId()) Reach(next, quests, reached);
}

// What the player can get to.
std::set<int> ReachedQuests(const QuestTable& quests) {
    std::set<int> reached;
    for (const auto& [id, quest] : quests)
        if (quest->unlockedByDefault) Reach(id, quests, reached);
    return reached;
}

void CheckRepair(Tables& tables, const Quest& quest) {
    const SceneObject& home = *Templates::Get().Find("home");
    const Ref<SceneObject> things = home.FindAnywhere("Quest_" + std::to_string(quest->id));
    quest.Expect(bool(things), "home.xml has no Quest_{0}: stars are paid, and nothing changes", quest->id);
    quest.Expect(quest->readyForProduction, "without readyForProduction the story ends before it");
    tables.NeedLevel(quest, quest->requiredLevel);
    quest.Expect(!quest->markerIcon.empty(), "without a markerIcon its marker shows a hammer");
    if (!quest->markerIcon.empty()) tables.NeedPicture(quest, "home", quest->markerIcon);
    // The usual line has the quest's number times 100, so quest 7 needs 700, unless forceDialogId
    // names another.
    quest.Expect(Has(*tables.configs.dialogs, quest->id * 100, &DialogConfigRecord::id) || quest->forceDialogId > 0,
                 "dialogs.json has no {0}, which is said when it is done", quest->id * 100);
    quest.Expect(Has(*tables.configs.diaryRecords, quest->id, &DiaryConfigRecord::targetId),
                 "diaryRecords.json has no photo of it");

    // Experience has a cell of its own.
    const auto awards = tables.content.Awards(quest->reward);
    // Of four awards with one of experience among them, three need a cell in the window.
    const std::size_t gifts = awards.size() - static_cast<std::size_t>(std::ranges::count(
                                                  awards, AssetKind::EXPERIENCE, &GenericAwardStructure::assetKind));
    const std::size_t room = InLayout<StarsQuestBox>("stars_quest_box").rewardItems.size();
    quest.Expect(gifts <= room, "{0} awards besides experience, and the window shows {1}", gifts, room);
}

// The tutorial goes on with the first repair as soon as two orders are handed in.
void CheckFirstRepair(Tables& tables) {
    // What the player starts with counts too: with 1 star at the start and 2 from each of the two
    // orders, the first repair may cost 5 at most.
    int stars = tables.rules.newPlayer.stars;
    for (const server::OrderTemplate& order : tables.rules.orders.opening | std::views::take(2))
        for (const GenericAwardStructure& award : tables.content.Awards(order.awards))
            if (award.assetKind == AssetKind::STARS) stars += award.count;
    for (const Quest& quest : tables.Rows("quests", *tables.configs.quests) | std::views::take(1))
        quest.Expect(quest->requiredStars <= stars, "the first two orders pay too little for it: {0} stars", stars);
}

void CheckPeople(Tables& tables, const QuestTable& quests) {
    const auto ranges = tables.Rows("rangeOfQuests", *tables.configs.rangeOfQuests);
    std::set<int> livelyQuests;
    std::map<std::string, std::set<int>> questsOf;  // by character
    for (const auto& row : ranges) {
        row.Expect(!row->range.empty(), "without a range {0} is never there", row->character);
        for (const std::string& range : {row->range, row->rangesDeniedWalking})
            row.Expect(range.empty() || !FindQuestPaths(CharacterWalkingRange::ParseIds(range), quests).empty(),
                       "for {0} there is no way through the quests {1}", row->character, range);
        row.Expect(ParseEnum<CharacterId>(row->character).has_value(), "nobody is called {0}", row->character);
        // Only the end of each step is kept, so the quest a range begins with isn't in unless
        // another step leads to it.
        for (const QuestEdge& step : FindQuestPaths(CharacterWalkingRange::ParseIds(row->range), quests)) {
            livelyQuests.insert(step.to);
            questsOf[row->character].insert(step.to);
        }
    }
    // What leads nowhere is done beside others.
    for (const Quest& quest : tables.Rows("quests", *tables.configs.quests)) {
        if (!quest->unlockQuests.empty() || IsPlaceholder(tables, *quest))
            quest.Expect(livelyQuests.contains(quest->id),
                         "rangeOfQuests.json ends before {0}: whoever comes then would be alone in the home",
                         quest->id);
        // From here on it is about the placeholder alone, and only if somebody's range leads to
        // it. If nobody's does, that is told above.
        if (!IsPlaceholder(tables, *quest) || !livelyQuests.contains(quest->id)) continue;
        // Looks for the quests that unlock the placeholder, which are the last repairs. Whoever is
        // there for one of them but has no step to the placeholder would leave. The rows go
        // backwards, so that a character with several is told of at the last one.
        for (const auto& [id, last] : quests) {
            if (std::ranges::count(last->UnlockQuestsId(), quest->id) == 0) continue;
            for (const auto& row : ranges | std::views::reverse)
                if (const std::set<int>& home = questsOf[row->character];
                    home.contains(id) && !home.contains(quest->id) && tables.IsFirst(row->character + " leaves"))
                    row.Add(Format("{0} leaves the home after the last repair, unless this goes on to {1}",
                                   row->character, quest->id));
        }
    }
}

bool LeadsBack(const std::vector<DialogConfigRecord>& lines, const DialogConfigRecord& first) {
    std::set<int> said;
    for (int id = first.nextId; id != 0 && said.insert(id).second;) {
        if (id == first.id) return true;
        id = std::ranges::find(lines, id, &DialogConfigRecord::id)->nextId;
    }
    return false;
}

void CheckDialogs(Tables& tables) {
    const auto expectPerson = [&](const TablePlace& line, const std::string& name) {
        std::vector<std::string_view> known;
        for (const PersonConfigRecord& person : *tables.configs.persons) known.push_back(person.id);
        line.Expect(ParseEnum<CharacterId>(name) && Has(*tables.configs.persons, name, &PersonConfigRecord::id),
                    "nobody is called \"{0}\"{1}", name, Suggestion(name, known));
    };
    for (const auto& line : tables.Rows("dialogs", *tables.configs.dialogs)) {
        expectPerson(line, line->person1);
        expectPerson(line, line->person2);
        // Each line of a circle leads back to itself, so they all ask IsFirst with the same key,
        // and only after LeadsBack holds.
        if (LeadsBack(*tables.configs.dialogs, *line) && tables.IsFirst("circle of lines"))
            line.Add("the lines after it lead back here");
        line.Expect(line->orator == 1 || line->orator == 2, "orator must be 1 (on the left) or 2");
        tables.NeedText(line, "Dialog/" + std::to_string(line->id));
        // Any orator but 2 is taken for the left one here, so a wrong number still has a name
        // looked up.
        tables.NeedText(line, "person." + (line->orator == 2 ? line->person2 : line->person1) + ".name");
        for (const std::string& portrait : {line->person1 + line->emotion, line->person2 + line->emotion2})
            line.Expect(Sprites::Get().Has(portrait), "there is no portrait {0} in sprites/combined.txt", portrait);
    }
}

}  // namespace

void CheckRepairs(Tables& tables) {
    const QuestTable& quests = GameRegister::Get<ResourceManager>().Quests();
    std::set<int> reached = ReachedQuests(quests);
    for (const Quest& quest : tables.Rows("quests", *tables.configs.quests)) {
        quest.Expect(std::ranges::count(quests.at(quest->id)->UnlockQuestsId(), quest->id) == 0, "it unlocks itself");
        // If 5 leads to 6 and 6 to 7, but nothing unlocks 5, only 5 is told, as long as its row
        // comes before theirs: the next line but one then adds all three.
        quest.Expect(reached.contains(quest->id), "no other quest unlocks it");
        Reach(quest->id, quests, reached);  // those that follow it are no mistakes of their own
        tables.NeedText(quest, "Quest/" + std::to_string(quest->id) + ".name");
        tables.NeedText(quest, "Quest/" + std::to_string(quest->id) + ".description");
        if (!IsPlaceholder(tables, *quest)) CheckRepair(tables, quest);
    }
    CheckFirstRepair(tables);
    for (const auto& moment : tables.Rows("diaryRecords", *tables.configs.diaryRecords)) {
        // One name serves for both texts and the picture: quest 7 has quest_completed_7.
        const std::string photo = "quest_completed_" + std::to_string(moment->targetId);
        moment.Expect(quests.contains(moment->targetId), "there is no quest {0}", moment->targetId);
        tables.NeedText(moment, "Diary/diary." + photo + ".name");
        tables.NeedText(moment, "Diary/diary." + photo + ".description");
        tables.NeedPicture(moment, "home/diary", photo);
    }
    // This asks anew instead of looking at reached, which by now also holds the quests that
    // nothing unlocks.
    if (IsStoryWhole()) CheckPeople(tables, quests);
    CheckDialogs(tables);
}

// Reached quests are all from the same table, each counted once, so equal sizes mean that none is
// left out. CheckScenes relies on this too.
bool IsStoryWhole() {
    const QuestTable& quests = GameRegister::Get<ResourceManager>().Quests();
    return ReachedQuests(quests).size() == quests.size();
}

}  // namespace hearth
