#pragma once

#include <optional>
#include <string>

#include "story/tutorial/rules/GeneratorTapRules.h"
#include "story/tutorial/screen/TutorialBoardHelper.h"
#include "story/tutorial/screen/commands/TutorialCommand.h"
#include "ui/hud/ScreenStateQuery.h"

// Waiting for what the player does with items on the board.
namespace hearth {

struct ItemKindName {
    std::string family;
    int level = 0;
};

// As long as it waits, a generator may be tapped only as its rule allows.
class GuardingCommand : public TutorialCommand {
public:
    using TapRule = std::optional<GeneratorTapRules::Rule>;
    GuardingCommand(BaseTutorial& owner, TapRule rule, BoardScope scope)
        : TutorialCommand(owner), scope_(scope), rule_(std::move(rule)) {}

    bool CanStart() final { return CheckReady(); }
    void Prepare() final;
    void Begin() final { Prepare(); }
    void Finish(bool force) final;

protected:
    BoardScope scope_;

private:
    TapRule rule_;
};

// Until a free item of this kind is there. What it is merged of must be there to begin with.
class MergeCommand final : public GuardingCommand {
public:
    MergeCommand(BaseTutorial& owner, ItemKindName result, TapRule rule, BoardScope scope = BoardScope::Main)
        : GuardingCommand(owner, std::move(rule), scope), result_(std::move(result)) {}

    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    ItemKindName result_;
    TutorialBoardHelper::SlotPair slots_;
};

// Until taps on a generator have brought so many free items of a kind.
class TapCommand final : public GuardingCommand {
public:
    TapCommand(BaseTutorial& owner, ItemKindName generator, ItemKindName product, int count, TapRule rule,
               BoardScope scope = BoardScope::Main)
        : GuardingCommand(owner, std::move(rule), scope),
          generator_(std::move(generator)),
          product_(std::move(product)),
          count_(count) {}

    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    ItemKindName generator_, product_;
    int count_;
};

// Until the booster that was pointed at is used up. It should go onto a generator of one of these families.
class BoosterCommand final : public TutorialCommand {
public:
    BoosterCommand(BaseTutorial& owner, std::vector<std::string> families, BoardScope scope = BoardScope::Main)
        : TutorialCommand(owner), families_(std::move(families)), scope_(scope) {}

    bool CanStart() override { return CheckReady(); }
    void Begin() override;
    Targets GetTargets() const override;

protected:
    bool CheckReady() override;
    bool CheckCompleted() override;

private:
    std::vector<std::string> families_;
    BoardScope scope_;
    TutorialBoardHelper::SlotPair slots_;
    int boosterUid_ = -1;
};

}  // namespace hearth
