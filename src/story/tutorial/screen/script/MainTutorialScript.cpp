/*
 * Lays out the main board's lessons as a table of stages, each with an id, a group, a subgroup, an
 * order and the commands that the stage factory builds for it. The subgroup number ties a stage to
 * the conditions above the table, which ask the live order and quest services. Settings that
 * several stages share are named once, before the first row.
 */
#include "story/tutorial/screen/script/MainTutorialScript.h"

#include "board/rules/BoardGridGeometry.h"
#include "board/screen/MergeMenu.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/sync/TaskService.h"
#include "quests/rules/QuestManager.h"
#include "story/tutorial/screen/script/TutorialStageFactory.h"
#include "ui/hud/Hud.h"

namespace hearth {

namespace {

constexpr int FirstOrder = 1, SecondOrder = 2, FirstQuest = 1001;
constexpr HelpBoxAlignment BottomTop{0, 1}, TopTop{1, 1}, CenterTop{0.5f, 1}, TopBottom{1, 0};

// The first slot of a row of the board, counted from 1.
Ref<RectTransform> Row(int number) {
    // Slots are stored row by row, so row 3 starts at index 2 * Columns. The cells must exist
    // already when the script is created, since at() throws for an index beyond them.
    const int ix = (number - 1) * BoardGridGeometry::Columns;
    return &MergeMenu::Get().SlotCells.at(static_cast<std::size_t>(ix))->Rect();
}

TutorialScript::Conditions SubgroupConditions() {
    TaskService& orders = GameRegister::Get<TaskService>();
    QuestManager& quests = GameRegister::Get<QuestManager>();
    // These lambdas outlive the function. They refer to the registered services themselves and not
    // to the local names, so the services must live as long as the script.
    return {{0, [&] { return orders.IsTaskActive(FirstOrder); }},
            {1, [&] { return orders.IsTaskActive(SecondOrder); }},
            {2, [&] { return GameSettings::IsVisibleMeta && quests.CanComplete(FirstQuest); }},
            {3,
             [&] {
                 // Stage 1230 comes after the quest was completed, when being completable is no
                 // longer the question. The second half keeps the subgroup open for it.
                 return GameSettings::IsVisibleMeta &&
                        (quests.CanComplete(FirstQuest) || quests.IsCompletedThisRun(FirstQuest));
             }},
            {5, [] { return !GameSettings::LevelUpAuto; }}};
}

}  // namespace

std::unique_ptr<TutorialScript> MainTutorialScript::Create(BaseTutorial& tutorial) {
    std::vector<TutorialStage> stages;
    const auto add = [&](int id, int group, int subgroup, int order, TutorialStageFactory::Commands commands,
                         StageCondition condition = {}) {
        stages.push_back({id, group, subgroup, order, std::move(commands), std::move(condition)});
    };
    TutorialStageFactory make(tutorial);
    const Ref<RectTransform> screen = &Hud::Get().screener->Rect();
    const MaskSettings stays{}, goes{.ResetMove = true, .HideOnFinish = true},
        goesLate{.Delay = 0.5, .ResetMove = true, .HideOnFinish = true};
    const FingerSettings finger{310};

    // The third box gives one nail, and nothing while the player shall merge. ItemKindName: family and level.
    const ItemKindName box{"TOOL_BOX", 3}, nail{"TOOLS", 1};
    // oneTap names the nail as the product, noTap names no product. Both apply to the level 3 box
    // alone.
    const GeneratorTapRules::Rule oneTap{box.family, box.level, nail.family, nail.level}, noTap{box.family, box.level};

    // An empty last argument means no tap rule at all, which is not the same as noTap: the box of
    // level 3 does not exist as a goal until stage 1120.
    add(1110, 0, 0, 0, make.Merge({{Row(8), TopTop, 0.1}, stays, finger}, {"TOOL_BOX", 2}, {}));
    add(1120, 0, 0, 1, make.Merge({{Row(8), TopTop, 0.1}, stays, finger}, box, {}));
    add(1130, 0, 0, 2, make.Tap({{Row(8), TopTop, 0.1}, stays, finger}, box, nail, oneTap));
    add(1140, 0, 0, 3, make.Merge({{Row(3), TopBottom, 0.1}, stays, finger}, {"TOOLS", 2}, noTap));
    add(1150, 0, 0, 4, make.Task({{Row(3), CenterTop, 0.1}, stays, {310, {{0.5f, 0}}}}, FirstOrder));

    // The second order repeats tap and merge, then goes one level further: a nail of level 1, then
    // TOOLS 2, then TOOLS 3.
    add(1160, 1, 1, 0, make.Tap({{Row(1), TopTop, 0.1}, stays, finger}, box, nail, oneTap));
    add(1170, 1, 1, 1, make.Merge({{Row(1), BottomTop, 0.1}, stays, finger}, {"TOOLS", 2}, noTap));
    add(1180, 1, 1, 2, make.Merge({{Row(1), TopTop, 0.1}, stays, finger}, {"TOOLS", 3}, noTap));

    add(1210, 2, 2, 0,
        make.MetaCell({{Row(3), CenterTop, 1}, {.Delay = 1, .HideOnFinish = true}, {310, {{0.5f, 0}}}}, FirstQuest));
    add(1220, 2, 3, 1, make.CompleteQuest({{screen, {0, -1}, 0}, goes, {310, {{0.5f, 0}}}}, FirstQuest, 200));
    add(1230, 2, 3, 2, make.PlayClick({{screen, {0, -1.2f}, 0}, goes, {55, {{-0.15f, 0.5f}}}}, FirstQuest));

    // From here on each stage has a subgroup of its own with order 0, so none is a later step of
    // another.
    add(1310, 3, 4, 0, make.RewardSlot({{Row(8), TopTop, 0.1}, goes, {310, {{0.5f, -0.2f}}}}));
    add(1410, 3, 5, 0, make.ClickLevel({{screen, {1, 2.5f}, 0}, goes, {310, {{0.5f, -0.2f}}}}, 1));
    add(1510, 3, 6, 0, make.Merge({{Row(1), TopBottom, 0.1}, stays, finger}, {"TOOL_BOX", 4}, noTap));
    add(1610, 3, 7, 0, make.Booster({{Row(9), BottomTop, 0.1}, stays, finger}, {"TOOL_BOX"}));
    add(1710, 3, 8, 0, make.ClickOpenReward({{Row(6), TopTop, 0.5}, goesLate, {235, {{1.1f, 0.5f}}}}));
    add(1810, 3, 9, 0, make.Energy({{screen, {0, -0.5f}, 0.5}, goesLate, {310, {{0.5f, 0}}}}), {.IsEnergyStage = true});
    return std::make_unique<TutorialScript>(std::move(stages), SubgroupConditions());
}

}  // namespace hearth
