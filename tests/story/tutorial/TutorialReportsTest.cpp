/*
 * Plays several runs of the game against a scripted server to see which finished stages are
 * remembered on the device and reported again. Run builds a fresh engine and returns what was
 * known at its start; Reported tells what was sent during the latest run. Between runs there
 * remain just the folder with the preferences and `known`, the server's memory, which tests clear
 * or fill to make the two disagree.
 */
#include <gtest/gtest.h>

#include "ScriptedCommand.h"
#include "data/model/PlayerProfile.h"
#include "engine/system/Preferences.h"
#include "protocol/message/SyncMessages.h"
#include "story/tutorial/rules/TutorialRunner.h"
#include "tests/engine/system/TestFolder.h"
#include "tests/net/ScriptedServer.h"

namespace hearth {
namespace {

struct TutorialReportsTest : testing::Test, ScriptedServer {
    // The server writes down what is reported, when it listens.
    enum class Mood { Listens, LosesAnswers, IsDeaf, Rejects };
    void Be(Mood mood) {
        handle = nullptr;
        Reply([=, this](const GameRequest& request) -> Answer {
            const auto* const report = dynamic_cast<const TutorialStageRequest*>(&request);
            // An empty answer means that the game hears nothing. Requests of other kinds get one
            // in every mood. A deaf server leaves before it writes anything down, while one that
            // loses answers does so after.
            if (!report || mood == Mood::IsDeaf) return {};
            if (mood == Mood::Rejects)
                return {ResponseTo<TutorialStageResponse>(request, ServerResultCode::REPEATED_ARGUMENT)};
            // A report can come more than once, so a stage is written down the first time only.
            if (std::ranges::count(known, report->tutorialStage, &TutorialStageStructure::stage) == 0)
                known.push_back({report->tutorialStage, report->stageOutcomes});
            if (mood == Mood::LosesAnswers) return {};
            const auto response = ResponseTo<TutorialStageResponse>(request);
            response->tutorialStages = known;
            return {response};
        });
    }

    // A run of the game that teaches two stages. It begins with what the server knows, and answers which were done. One
    // in which something is played ends with a crash.
    std::string Run(int player, std::function<void(TutorialRunner&, std::vector<ScriptedCommand*>&)> play = nullptr) {
        TestEngine game;
        ScriptedDevice::Use();
        GameServerClient& client = GameRegister::Get<GameServerClient>();
        client.Init();
        GameRegister::Get<PlayerProfile>().SetId(player);
        received.clear();
        std::string heard, done;
        std::vector<TutorialStage> stages;
        std::vector<ScriptedCommand*> commands;
        // Each stage has a subgroup of its own, so that skipping 20 leaves 10 as it was.
        for (const int id : {10, 20}) {
            TutorialStage& stage = stages.emplace_back();
            stage.id = id, stage.subgroup = id;
            stage.commands.push_back(std::make_unique<ScriptedCommand>(heard));
            commands.push_back(static_cast<ScriptedCommand*>(stage.commands[0].get()));
        }
        TutorialRunner runner(0);
        runner.StartScript(std::make_unique<TutorialScript>(std::move(stages), TutorialScript::Conditions()), known);
        // Read before anything is played: a run that finishes stage 10 still returns "", and the
        // next one shows whether that was kept.
        for (const TutorialStage& stage : runner.Script()->Stages())
            if (!stage.IsOpen()) done += std::to_string(stage.id) + (stage.Skipped ? "s " : " ");
        if (play) play(runner, commands);
        // At least one frame has to pass before the client is asked, so that a report can get
        // under way.
        do game.engine.RunFor(0.1);
        while (client.IsBusy());
        // After a played run nothing is saved here. What the next run still knows must have been
        // saved when the stage ended.
        if (!play) Preferences::Get().Save();
        return done;
    }
    std::string Reported() const {
        std::string all;
        for (const auto& request : received)
            if (const auto* const report = dynamic_cast<const TutorialStageRequest*>(request.get()))
                all += std::to_string(report->tutorialStage) + " ";
        return all;
    }
    static void FinishFirst(TutorialRunner& runner, std::vector<ScriptedCommand*>& commands) {
        commands[0]->isCompleted = true;
        runner.Step();
    }

    TestFolder folder;
    std::vector<TutorialStageStructure> known;
};

TEST_F(TutorialReportsTest, SurviveALossAndAreSentUntilTheServerNamesThem) {
    for (const Mood mood : {Mood::IsDeaf, Mood::LosesAnswers, Mood::Rejects}) {
        SCOPED_TRACE(static_cast<int>(mood));
        known.clear();
        Be(mood);
        EXPECT_EQ(Run(7, FinishFirst), "");
        EXPECT_EQ(Reported(), "10 ");
        for (int start = 0; start < 2; ++start) {
            // A server that loses answers has written the stage down. Without this, "10 " could
            // come from the server and not from the device.
            known.clear();  // as if it had never arrived
            EXPECT_EQ(Run(7), "10 ");
            EXPECT_EQ(Reported(), "10 ");
        }
        known.clear();
        Be(Mood::Listens);
        EXPECT_EQ(Run(7), "10 ");
        EXPECT_EQ(Reported(), "10 ");
        // The run before got an answer that names stage 10, so there is nothing left to send.
        EXPECT_EQ(Run(7), "10 ");
        EXPECT_EQ(Reported(), "");
        // The device has let go of its own note by now. With the server empty too the stage is
        // open again, which also gives the next mood a clean start.
        known.clear();
        EXPECT_EQ(Run(7), "");  // the server's word counts again
    }
}

TEST_F(TutorialReportsTest, KnowHowAStageEndedAndForWhom) {
    Be(Mood::IsDeaf);
    known = {{10, {}}};
    EXPECT_EQ(Run(7,
                  [](TutorialRunner& runner, auto&) {
                      // Stage 10 is known to the server, so this step begins 20, which is then
                      // skipped while it runs.
                      runner.Step();
                      runner.Skip(20);
                  }),
              "10 ");
    EXPECT_EQ(Run(7), "10 20s ");
    EXPECT_EQ(Run(8), "10 ");  // somebody else on this device
    // The run of player 8 has cleared what was kept for player 7: 20 is open again, and no report
    // of it is sent.
    EXPECT_EQ(Run(7), "10 ");
    EXPECT_EQ(Reported(), "");
}

}  // namespace
}  // namespace hearth
