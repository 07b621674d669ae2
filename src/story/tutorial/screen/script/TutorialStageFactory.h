#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "story/tutorial/screen/commands/FingerCommand.h"
#include "story/tutorial/screen/commands/HelpBoxCommand.h"
#include "story/tutorial/screen/commands/ItemCommands.h"
#include "story/tutorial/screen/commands/MaskCommand.h"

namespace hearth {

// Puts the commands of a stage together: the main one, and the finger, the cloud and the darkness that go with it. One
// operation for each kind of stage; a script says with what, and where on the screen.
class TutorialStageFactory {
public:
    using Commands = std::vector<std::unique_ptr<ITutorialCommand>>;
    using TapRule = std::optional<GeneratorTapRules::Rule>;
    // What all stages have, whatever they teach.
    struct Look {
        HelpBoxSettings help;
        MaskSettings mask;
        FingerSettings finger;
    };

    explicit TutorialStageFactory(BaseTutorial& tutorial) : tutorial_(tutorial) {}

    Commands Merge(const Look& look, const ItemKindName& result, const TapRule& rule);
    Commands Tap(const Look& look, const ItemKindName& generator, const ItemKindName& product, const TapRule& rule);
    Commands Task(const Look& look, int taskId);
    Commands MetaCell(const Look& look, int questId);
    Commands CompleteQuest(const Look& look, int questId, float markerSize);
    Commands PlayClick(const Look& look, int questId);
    Commands RewardSlot(const Look& look);
    Commands ClickLevel(const Look& look, int level);
    Commands Booster(const Look& look, const std::vector<std::string>& families);
    Commands ClickOpenReward(const Look& look);
    Commands Energy(const Look& look);

private:
    using Condition = std::function<bool()>;
    // When which hint is shown, and around what it is bright.
    struct Hints {
        Condition finger, help, mask;
        MaskCommand::Hole hole = nullptr;   // none: around what the main command means
        MaskCommand::Hole shown = nullptr;  // what the words leave free; none: the hole
        // The screen on which the words belong, and whether they stay there until the next ones.
        Condition screen = nullptr;  // none: the board
        bool isHelpKept = false;
    };
    Commands Build(const Look& look, std::unique_ptr<TutorialCommand> main, Hints hints) const;
    Condition IsIdle() const;  // nothing happens on the board
    Condition AreOrdersStill() const;

    BaseTutorial& tutorial_;
};

}  // namespace hearth
