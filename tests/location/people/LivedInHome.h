/*
 * Sets up a whole home with its quests and people for tests, and offers short ways to let time
 * pass and to see what somebody does. The constructor loads tables, fills the profile, starts the
 * quests and only then builds and activates the home. Walking ranges aren't given there: a test
 * calls BringToLife, or ReceiveRanges at a moment of its choice. Profile and quests are the shared
 * objects of GameRegister, so what a test changes in them is what the home sees.
 */
#pragma once

#include <gtest/gtest.h>

#include "app/SampleBoard.h"
#include "data/sync/ConfigService.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "location/scene/SceneObjectsContainer.h"
#include "protocol/message/ConfigsPush.h"
#include "quests/rules/QuestManager.h"
#include "quests/rules/QuestWorldStateService.h"
#include "quests/scene/SceneQuestManager.h"
#include "tests/core/KeptSettings.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/engine/ui/TestInterface.h"

namespace hearth {

// The home of the game, after the steps, the lantern and the hall floor were mended. Katy, Grandpa and the corgi live
// in it, and the parrot, which keeps to its perch.
struct LivedInHome : KeptSettings, TestFolder, TestInterface {
    // `changes` are elements inside the home's own layout.
    explicit LivedInHome(const std::string& changes = "") {
        SampleBoard::LoadTables();
        // The profile is filled before the quests are initialised: three are done and the next two
        // are unlocked.
        profile.SetLevel(5);
        profile.completedQuestIds = {1001, 1002, 1003};
        profile.SetUnlockedQuestsParams({{.id = 1004}, {.id = 1005}});
        quests.Init(true);
        GameRegister::Get<QuestWorldStateService>().Init();
        Mistakes mistakes;
        const std::string layout = "<Object template='home'>" + changes + "</Object>";
        home = Instantiate(*Templates::Get().Read("lived_in_home", layout, mistakes)).Get<SceneObjectsContainer>();
        // Mistakes in `changes` show up here, not as puzzling behaviour later in a test.
        EXPECT_TRUE(mistakes.All().empty());
        home->Object().GetBelow<SceneQuestManager>()->Init();
        home->Activate();
        Run(0.2);
    }

    // The ranges go both to the ResourceManager and, as a message, to whoever listens to the
    // ConfigService.
    void ReceiveRanges() {
        const std::vector<CharacterRangeRecord> ranges = {
            {"Grandpa", "1001,1005"}, {"Corgi", "1001,1005"}, {"Parrot", "1001,1005", "1001,1005"}};
        GameRegister::Get<ResourceManager>().RegisterWalkingRanges(ranges);
        ConfigsPush push;
        push.rangeOfQuests = ranges;
        GameRegister::Get<ConfigService>().ConfigsReceived.Raise(push);
    }
    // The quests are invalidated only after the ranges are in, and half a second lets the people
    // respond.
    void BringToLife() {
        ReceiveRanges();
        quests.InvalidateAll(true, false);
        Run(0.5);
    }

    void Run(double seconds) { engine.RunFor(seconds, 0.05); }
    // The result is dereferenced at once, so ask only for somebody the home has.
    CharacterBehaviour& Get(CharacterId id) const { return *home->FindCharacter(id); }
    Vector3 PlaceOf(CharacterId id) const { return Get(id).Navigation().CurrentPosition(); }
    // The name of what somebody does of their own accord.
    std::string DoneBy(CharacterId id) const {
        // Follows the running child from level to level down to a leaf. If no child of a node is
        // running, nothing is being done and the name is empty.
        BehaviourNode::Ptr node = Get(id).GetRoot();
        while (!node->GetChildren().empty()) {
            const auto running = std::ranges::find(node->GetChildren(), NodeState::Running, &BehaviourNode::State);
            if (running == node->GetChildren().end()) return "";
            node = *running;
        }
        return node->Name;
    }
    float AlphaOf(CharacterId id) const { return Get(id).Object().Get<CanvasGroup>()->Alpha(); }
    std::string Present() const {
        std::string names;
        // Each name is followed by a space, the last one too, and the order is that of the home's
        // list.
        for (const Ref<NpcBehavior>& npc : home->Npcs())
            if (npc->IsActiveAndEnabled()) names += std::string(EnumName(npc->WhoTook())) + " ";
        return names;
    }

    // These references are bound before the constructor's body runs but after the base classes are
    // built, so the register has to hold both objects by then.
    PlayerProfile& profile = GameRegister::Get<PlayerProfile>();
    QuestManager& quests = GameRegister::Get<QuestManager>();
    Ref<SceneObjectsContainer> home;
};

}  // namespace hearth
