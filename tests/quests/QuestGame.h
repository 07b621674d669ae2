/*
 * Runs the quest services on top of a SyncGame, with a home that keeps notes instead of drawing.
 * Changes to the profile are also recorded as actions, so that the server arrives at the same
 * numbers. Complete asks for a quest and plays its completion if the answer is yes; the services
 * then call Home, and both Home and the listeners write to one list, so their order can be
 * compared. The SyncGame is only referred to and has to outlive this.
 */
#pragma once

#include "core/GameSettings.h"
#include "data/resources/ResourceManager.h"
#include "engine/record/Enum.h"
#include "notices/MessageBoxService.h"
#include "quests/rules/BoardQuestService.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestScene.h"
#include "quests/rules/QuestWorldStateService.h"
#include "quests/scene/QuestObjectStates.h"
#include "tests/data/sync/NextLevel.h"
#include "tests/data/sync/SyncGame.h"
#include "tests/quests/FakeQuestObjects.h"

namespace hearth {

// A run of the game with quests and without any picture. What the home is told, and what everybody hears, is written
// down in its order.
struct QuestGame {
    // A home in which only those quests change something that a test has built.
    struct Home : QuestScene {
        explicit Home(QuestGame& game) : game(game) {}
        // Must come before the quest is completed if its change is to be seen. The scene holds the
        // object, and the home keeps only a reference under the quest's number.
        FakeQuestObjects& Build(int questId) {
            auto& thing = Scene::Get().Make("Quest_" + std::to_string(questId)).Add<FakeQuestObjects>();
            references[questId] = &thing;
            return thing;
        }
        Ref<IQuestObjectsReference> GetObjectsReference(int questId) const override {
            const auto found = references.find(questId);
            // Null tells the caller that this quest changes nothing in the home.
            return found == references.end() ? nullptr : found->second;
        }
        void ApplyObjects(bool resetToDefaults) override { states.Apply(references, resetToDefaults); }
        void PlayChanges(int questId, Action onComplete) override {
            // Expects an object that was built for this quest; at throws if there is none.
            Host().StartRoutine(references.at(questId)->StartAnimation(onComplete));
        }
        void DestroyMarkers(const Quest& quest) override { game.Tell("marker " + std::to_string(quest->id) + " goes"); }
        void ShowAllMarkers() override { game.Tell("markers shown"); }
        // Input stays blocked as long as any hold that was taken is still kept, so several callers
        // can block it at once.
        Holds::Hold BlockInput() override { return blocked.Take(); }
        void SetHudVisible(bool isVisible) override { hud = isVisible; }
        bool IsHudVisible() const override { return hud; }

        QuestGame& game;
        QuestObjectStates::References references;
        QuestObjectStates states{GameRegister::Get<QuestManager>()};
        Holds blocked;
        bool hud = true;
    };

    explicit QuestGame(SyncGame& play) : play(play) {
        GameSettings::ScreenplaysEnabled = false;  // they are played in the real home
        // The home is a member and stays owned by this object. It is registered before the
        // services start, so they can find it from their first step.
        GameRegister::SetUnowned<QuestScene>(home);
        quests.Init(true);
        GameRegister::Get<BoardQuestService>().Init();
        people.Init();
        quests.OnQuestProgressChanged.Add([this](const auto& quest, QuestEvent event) {
            Tell(std::string(EnumName(event)) + " " + std::to_string(quest->id));
        });
        quests.QuestCompleted.Add([this](const auto& quest) { Tell("completed " + std::to_string(quest->id)); });
        quests.ApplyQuestParams();
        quests.InvalidateAll(true, false);
        // Drops what was said while starting, so a test hears only what it causes itself.
        heard.clear();
    }

    void Tell(std::string what) { heard.push_back(std::move(what)); }

    void Gain(AssetKind kind, int count) {
        // Stars and experience are added to the profile here. Any other kind is only recorded for
        // the server.
        if (kind == AssetKind::STARS) play.profile.AddStars(count);
        if (kind == AssetKind::EXPERIENCE) play.profile.AddExp(count);
        play.sync.RecordAction(
            {.action = MergeActionType::DropFromFactory, .balance = {{.assetKind = kind, .count = count}}});
    }
    void RaiseLevelTo(int level) {
        // Experience alone doesn't raise the level: it also has to be asked for and answered, so
        // each round gains 200, asks and waits. The loop ends only when the level is reached, so
        // it must be one that exists.
        while (play.profile.Level() < level) {
            Gain(AssetKind::EXPERIENCE, 200);
            AskForNextLevel();
            play.Settle();
        }
    }
    Shared<QuestResource> Quest(int id) const { return GameRegister::Get<ResourceManager>().Quests().at(id); }

    // As the quest's window does: asks, and shows what was agreed to. Answers in a word how it went.
    std::string Complete(int id) {
        // Stays so if no answer comes at all. A first answer turns it into yes or no, and any
        // further one into twice, so a callback that runs again doesn't go unnoticed.
        std::string answer = "nothing";
        quests.CompleteQuest(Quest(id), [&](bool isCompleted) {
            answer = answer != "nothing" ? "twice" : isCompleted ? "yes" : "no";
            if (isCompleted) quests.PlayCompletion(Quest(id));
        });
        play.Settle();
        play.engine.RunFor(1);
        return answer;
    }

    SyncGame& play;
    std::vector<std::string> heard;
    // Gets this object while it is still being built, and only keeps the reference. The list it
    // writes to is declared above and therefore exists already.
    Home home{*this};
    QuestManager& quests = GameRegister::Get<QuestManager>();
    QuestWorldStateService& people = GameRegister::Get<QuestWorldStateService>();
};

}  // namespace hearth
