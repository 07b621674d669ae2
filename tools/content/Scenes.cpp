/*
 * Goes through the scenes of each quest act by act, without showing them, and tells who is missing
 * and what is left unfinished. CheckScenes sorts the acts, learns from Inhabitants who is in the
 * home at each quest, and gives a Scene its acts in order. Play keeps track of who is there and
 * what has begun, and End, called once after the last act, tells what remains.
 */
#include <algorithm>
#include <map>

#include "core/GameRegister.h"
#include "data/resources/ResourceManager.h"
#include "data/resources/ScreenplayActResource.h"
#include "engine/base/Text.h"
#include "quests/rules/QuestPaths.h"
#include "story/screenplay/ActText.h"
#include "tools/content/Rules.h"

namespace hearth {

namespace {

using Act = TableRow<ScreenplayActRecord>;

// Who lives in the home while a quest is the story's current one.
std::map<int, std::set<CharacterId>> Inhabitants(const Tables& tables) {
    const QuestTable& quests = GameRegister::Get<ResourceManager>().Quests();
    std::map<int, std::set<CharacterId>> present;
    // Both ends of a step count: one from quest 3 to quest 4 puts the character in the home at
    // both.
    for (const CharacterRangeRecord& row : *tables.configs.rangeOfQuests)
        if (const auto who = ParseEnum<CharacterId>(row.character))
            for (const QuestEdge& step : FindQuestPaths(CharacterWalkingRange::ParseIds(row.range), quests))
                for (const int quest : {step.from, step.to}) present[quest].insert(*who);
    for (const auto& [id, quest] : quests) present[id].insert(CharacterId::Katy);
    return present;
}

// A scene from its first act to its last, and what is left over at its end.
class Scene {
public:
    Scene(std::set<CharacterId> inhabitants, bool isRepair)
        : present_(inhabitants), unnamed_(std::move(inhabitants)), isRepair_(isRepair) {}

    void Play(const Act& act) {
        last_ = &act;
        const ScreenplayActResource row(*act);
        const std::vector<CharacterId> people = ActText::ParseCharacters(row.subjects);
        // People are brought before the check below, so an act that brings somebody may name them
        // itself.
        if (row.actType == ActType::CharPrepare) Bring(people);
        if (row.actType == ActType::PutItemOn)
            Bring(ActText::ParseCharacters(ActText::GetString(row.actParams, "-item")));
        for (const CharacterId who : people)
            act.Expect(present_.contains(who), "{0} isn't there: CharPrepare brings people", EnumName(who));

        hasRepair_ = hasRepair_ || row.actType == ActType::WorldAnimation;
        if (row.actType == ActType::CameraZoom)
            Begin("zoom", ActText::GetAbsInt(row.actParams, "-zoom", 0) != 0, act,
                  "the view stays near: -zoom 0 takes it back");
        if (row.actType == ActType::EarthquakeBegin || row.actType == ActType::EarthquakeEnd)
            Begin("earthquake", row.actType == ActType::EarthquakeBegin, act, "no EarthquakeEnd ends it");
        // The parameters are part of the key, so a SoundEnd ends a sound only if it repeats those
        // of its SoundBegin exactly.
        if (row.actType == ActType::SoundBegin || row.actType == ActType::SoundEnd)
            Begin("sound " + row.actParams, row.actType == ActType::SoundBegin, act, "no SoundEnd ends it");
        if (row.actType == ActType::CharActionBegin || row.actType == ActType::CharActionEnd)
            for (const CharacterId who : people)
                Begin("action of " + std::string(EnumName(who)), row.actType == ActType::CharActionBegin, act,
                      "no CharActionEnd ends it");
    }

    void End() const {
        // Told at the act that began it, not at the end of the scene.
        for (const auto& [what, begun] : begun_) begun.first->Add(begun.second);
        if (!last_ || !isRepair_) return;
        last_->Expect(hasRepair_, "no act of this scene is the repair: WorldAnimation");
        std::string names;
        for (const CharacterId who : unnamed_) names += (names.empty() ? "" : ", ") + std::string(EnumName(who));
        last_->Expect(names.empty(), "no CharPrepare of this scene names {0}: whoever isn't named vanishes meanwhile",
                      names);
    }

private:
    // Whoever lives in the home stays there only so.
    void Bring(const std::vector<CharacterId>& people) {
        for (const CharacterId who : people) present_.insert(who), unnamed_.erase(who);
    }
    // A second beginning takes the place of the first, so the later act is the one told. Ending
    // what never began does nothing.
    void Begin(const std::string& what, bool isBegin, const Act& act, const char* leftOver) {
        if (isBegin)
            begun_[what] = {&act, leftOver};
        else
            begun_.erase(what);
    }

    // The order matters: members are set up as declared, so present_ copies the inhabitants before
    // unnamed_ moves them away.
    std::set<CharacterId> present_, unnamed_;
    // Like last_, this points at acts of the caller, so the rows must stay in place until End.
    std::map<std::string, std::pair<const Act*, const char*>> begun_;
    const Act* last_ = nullptr;
    bool isRepair_, hasRepair_ = false;
};

}  // namespace

void CheckScenes(Tables& tables) {
    std::vector<Act> rows = tables.Rows("screenplayActs", *tables.configs.screenplayActs);
    ExpectOnce(rows, [](const ScreenplayActRecord& act) { return std::pair(act.screenplayId, act.actNumber); });

    if (!IsStoryWhole()) return;
    std::ranges::sort(rows, {}, [](const Act& act) { return std::pair(act->screenplayId, act->actNumber); });
    const auto inhabitants = Inhabitants(tables);
    const auto play = [&](int id, int quest, bool isRepair) {
        const auto present = inhabitants.find(quest);
        Scene scene(present == inhabitants.end() ? std::set<CharacterId>() : present->second, isRepair);
        for (const Act& act : rows)
            if (act->screenplayId == id) scene.Play(act);
        scene.End();
    };
    for (const QuestConfigRecord& quest : *tables.configs.quests) {
        // Without a screenplay of its own, a quest uses its number times 10: quest 7 plays 70.
        // Only this scene has to show the repair and name everybody.
        play(quest.completeScreenplayId > 0 ? quest.completeScreenplayId : quest.id * 10, quest.id, true);
        if (quest.appearScreenplayId > 0) play(quest.appearScreenplayId, quest.id, false);
    }
}

}  // namespace hearth
