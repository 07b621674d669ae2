/*
 * Turns a look and a lesson into the list of commands for one stage. The public operations differ
 * in the main command and in the hints they hand to Build, which fills in the defaults and adds
 * finger, help box and mask. The hints are conditions asked again while the stage runs, and they
 * read the main command's LastReady, the tutorial's observers and the open windows. They hold
 * references to the tutorial and the main command, so both must outlive the commands made here.
 */
#include "story/tutorial/screen/script/TutorialStageFactory.h"

#include "board/screen/MergeMenu.h"
#include "board/screen/infopanel/InfoPanel.h"
#include "board/screen/tasks/TasksPanel.h"
#include "engine/animation/Animator.h"
#include "quests/screen/cells/MetaCell.h"
#include "story/tutorial/screen/commands/EnergyCommand.h"
#include "story/tutorial/screen/commands/LevelCommands.h"
#include "story/tutorial/screen/commands/QuestCommands.h"
#include "story/tutorial/screen/commands/StorageCommands.h"
#include "story/tutorial/screen/commands/WayCommands.h"
#include "ui/hud/Hud.h"
#include "ui/hud/IEnergyMenu.h"
#include "ui/hud/IQuestBox.h"
#include "ui/hud/ScreenStateQuery.h"
#include "ui/hud/TopMenu.h"
#include "ui/popups/Windows.h"
#include "ui/widgets/CommonButton.h"

namespace hearth {

namespace {

using Commands = TutorialStageFactory::Commands;

// With everything around it in its place.
bool IsHomeAtRest() {
    const HudVisibility& edges = Hud::Get().MainMenuButtonsController;
    // The home being free is not enough: the top and bottom edges must be visible and the screener
    // inactive too.
    return ScreenStateQuery().IsHomeFree() && edges.IsTopVisible() && edges.IsBottomVisible() &&
           !Hud::Get().screener->IsActive();
}

}  // namespace

// Captures the tutorial itself and not this factory, which is a local object of the script's
// Create and gone by the time the condition is asked.
TutorialStageFactory::Condition TutorialStageFactory::IsIdle() const {
    return [&tutorial = tutorial_] { return !tutorial.GridObserver->IsActive() && !tutorial.CanvasObserver.Changed; };
}

TutorialStageFactory::Condition TutorialStageFactory::AreOrdersStill() const {
    return [&tutorial = tutorial_] { return !tutorial.IsTasksChanged() && !tutorial.CanvasObserver.Changed; };
}

Commands TutorialStageFactory::Build(const Look& look, std::unique_ptr<TutorialCommand> main, Hints hints) const {
    // Refers to the command and not to the pointer, so it stays valid when main is moved into the
    // list below.
    const TutorialCommand& followed = *main;
    // All of it is placed anew when the screen has taken another shape.
    const auto whenReady = [&](Condition condition) -> Condition {
        // LastReady is asked first, so a stage's own condition runs only once the main command is
        // ready. An empty condition counts as fulfilled.
        return [&followed, &tutorial = tutorial_, condition] {
            return followed.LastReady && !tutorial.CanvasObserver.Changed && (!condition || condition());
        };
    };
    const auto whenAsked = [&](Condition condition) -> Condition {
        // Finger and help box also wait while the tutorial reports IsAdmired; the mask uses
        // whenReady and does not.
        return [&tutorial = tutorial_, isReady = whenReady(std::move(condition))] {
            return isReady() && !tutorial.IsAdmired();
        };
    };
    // The hole must get its default before shown does, because shown copies it. In the other order
    // a stage without both would hand an empty function to the help box.
    if (!hints.hole) hints.hole = [&followed] { return MaskHoles::OnTargets(followed); };
    if (!hints.shown) hints.shown = hints.hole;
    Commands commands;
    // The main command goes in first, and CompleteQuest relies on finding it at the front.
    commands.push_back(std::move(main));
    commands.push_back(
        std::make_unique<FingerCommand>(tutorial_, look.finger, followed, whenAsked(std::move(hints.finger))));
    // Moving shown away leaves the hole intact for the mask below, since shown is a separate copy.
    commands.push_back(std::make_unique<HelpBoxCommand>(
        tutorial_, look.help, std::move(hints.shown), hints.isHelpKept,
        hints.screen ? std::move(hints.screen) : TutorialCommand::IsBoardFree, whenAsked(std::move(hints.help))));
    commands.push_back(
        std::make_unique<MaskCommand>(tutorial_, look.mask, std::move(hints.hole), whenReady(std::move(hints.mask))));
    return commands;
}

Commands TutorialStageFactory::Merge(const Look& look, const ItemKindName& result, const TapRule& rule) {
    return Build(look, std::make_unique<MergeCommand>(tutorial_, result, rule), {.finger = IsIdle()});
}

Commands TutorialStageFactory::Tap(const Look& look, const ItemKindName& generator, const ItemKindName& product,
                                   const TapRule& rule) {
    return Build(look, std::make_unique<TapCommand>(tutorial_, generator, product, 1, rule), {.finger = IsIdle()});
}

Commands TutorialStageFactory::Booster(const Look& look, const std::vector<std::string>& families) {
    return Build(look, std::make_unique<BoosterCommand>(tutorial_, families), {.finger = IsIdle()});
}

Commands TutorialStageFactory::Task(const Look& look, int taskId) {
    // Finger, help and mask all wait for the orders to settle, since all three are placed around
    // an order in the panel.
    return Build(look, std::make_unique<TaskCommand>(tutorial_, taskId),
                 {.finger = AreOrdersStill(),
                  .help = AreOrdersStill(),
                  .mask = AreOrdersStill(),
                  .hole = MaskHoles::OnCompletableTask,
                  .isHelpKept = true});
}

Commands TutorialStageFactory::MetaCell(const Look& look, int questId) {
    const Condition isThere = [] { return MergeMenu::Get().TasksPanel->metaCell->Object().IsActive(); };
    return Build(look, std::make_unique<MetaCellCommand>(tutorial_, questId),
                 {.finger = [=, areOrdersStill = AreOrdersStill()] { return isThere() && areOrdersStill(); },
                  .help = isThere,
                  .mask = isThere,
                  .isHelpKept = true});
}

Commands TutorialStageFactory::CompleteQuest(const Look& look, int questId, float markerSize) {
    const auto isAsked = [&tutorial = tutorial_] {
        const auto box = Windows::Find<IQuestBox>();
        // The box is touched only after the query says that it is the only one open, so an absent
        // box is not dereferenced. A box that is still animating does not count either.
        const bool isInBox = ScreenStateQuery().IsOnlyQuestBoxOpen() && box->IsShow() && !box->IsAnimating() &&
                             box->CompleteButton()->Object().IsActive();
        return !tutorial.CanvasObserver.Changed && (isInBox || IsHomeAtRest());
    };
    // The quest can be completed from its box or from its marker in the home, so the hole takes in
    // both and isAsked accepts either place.
    Commands commands = Build(look, std::make_unique<CompleteQuestCommand>(tutorial_, questId),
                              {.mask = isAsked,
                               .hole = [=] { return MaskHoles::OnQuestBoxAndMarker(questId, markerSize); },
                               .screen = isAsked,
                               .isHelpKept = true});
    // Later additions may make the list grow, but that moves the pointers and not the commands, so
    // this reference holds.
    const auto& main = static_cast<const TutorialCommand&>(*commands.front());
    // Build's finger follows the main command's targets; this second one points at the marker in
    // the home, and only while the home is free.
    commands.push_back(std::make_unique<MarkerFingerCommand>(
        tutorial_, look.finger, [=] { return GetMarkerPoint(questId); },
        [&main, &tutorial = tutorial_] {
            return main.LastReady && !tutorial.IsAdmired() && ScreenStateQuery().IsHomeFree();
        }));
    commands.push_back(std::make_unique<FocusQuestCommand>(tutorial_, questId));
    return commands;
}

Commands TutorialStageFactory::PlayClick(const Look& look, int questId) {
    // No hole is given, so the mask is bright around the main command's targets, while the words
    // keep clear of the play button and the markers.
    return Build(
        look, std::make_unique<PlayClickCommand>(tutorial_, questId),
        {.mask = IsHomeAtRest, .shown = MaskHoles::OnPlayButtonAndMarkers, .screen = IsHomeAtRest, .isHelpKept = true});
}

Commands TutorialStageFactory::RewardSlot(const Look& look) {
    return Build(look, std::make_unique<RewardSlotCommand>(tutorial_),
                 {.hole = [] { return MaskHole::Around({MergeMenu::Get().TasksPanel->rewardSlotContainer.Get()}); }});
}

Commands TutorialStageFactory::ClickLevel(const Look& look, int level) {
    const Condition isScreenFree = [] { return ScreenStateQuery().IsScreenFree(BoardScope::Main); };
    // One hole spans the level button and the gift, so both stay bright together.
    const auto hole = [] {
        const TopMenu& top = TopMenu::Get();
        return MaskHole::Around({&top.levelUpButton->Rect(), &top.giftAnimator->Rect()});
    };
    return Build(
        look, std::make_unique<ClickLevelCommand>(tutorial_, level),
        {.finger = isScreenFree, .mask = isScreenFree, .hole = hole, .screen = isScreenFree, .isHelpKept = true});
}

Commands TutorialStageFactory::ClickOpenReward(const Look& look) {
    const Condition isOffered = [] { return MergeMenu::Get().InfoPanel->UnlockBtn->Object().IsActive(); };
    // Help and mask need the unlock button to be there, because the hole lies around it. The
    // finger waits for a quiet board instead.
    return Build(look, std::make_unique<ClickOpenRewardCommand>(tutorial_),
                 {.finger = IsIdle(), .help = isOffered, .mask = isOffered, .hole = MaskHoles::OnUnlockButton});
}

Commands TutorialStageFactory::Energy(const Look& look) {
    // The hole is taken from the menu's cells, which may still be on their way while it animates.
    const Condition isAtRest = [] { return !Windows::Find<IEnergyMenu>()->IsAnimating(); };
    const auto hole = [] {
        return MaskHole::Around({Windows::Find<IEnergyMenu>()->CellsContainer().Get()}, {40, 15, -70});
    };
    return Build(look, std::make_unique<EnergyCommand>(tutorial_),
                 {.finger = isAtRest, .mask = isAtRest, .hole = hole, .screen = isAtRest});
}

}  // namespace hearth
