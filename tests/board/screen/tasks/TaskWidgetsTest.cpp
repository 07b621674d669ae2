/*
 * Checks two widgets on their own, built from bare rectangles: a bar divided into stages, and an
 * award that drops onto the screen and then flies to where its kind is kept. No layout fills in
 * their fields here, so each test sets them by hand before it calls the widget.
 */
#include <gtest/gtest.h>

#include "board/screen/tasks/TaskRewardCell.h"
#include "board/screen/tasks/TaskStageBar.h"
#include "engine/sound/Sounds.h"
#include "tests/board/screen/BoardShell.h"
#include "ui/hud/TopMenu.h"

namespace hearth {
namespace {

SceneObject& Rect(SceneObject& parent, Vector2 size = {100, 100}) {
    SceneObject& object = Scene::Get().MakeRect("part", &parent);
    object.Rect().SetSizeDelta(size);
    return object;
}

TEST(TaskStageBar, FillsInEqualStages) {
    TestInterface screen;
    TaskStageBar& bar = Rect(*screen.canvas, {400, 40}).Add<TaskStageBar>();
    bar.rt = &bar.Rect();
    for (int i = 0; i < 4; ++i) bar.dividers.push_back(&Rect(bar.Object()));
    bar.progress = &Rect(bar.Object(), {0, 30}).Add<Image>();
    bar.progress->Rect().SetAnchors({0, 0.5f}, {0, 0.5f});
    bar.progress->Rect().SetAnchoredPosition({5, 0});

    bar.SetStages(4);
    const auto dividers = [&] {
        std::string places;
        for (const Ref<SceneObject>& divider : bar.dividers)
            if (divider->IsSelfActive()) places += ToText(divider->GetTransform().LocalPosition().x) + " ";
        return places;
    };
    // Four stages need three dividers, so the fourth is switched off. They are 400 / 4 = 100
    // apart, counted from the middle of the bar.
    EXPECT_EQ(dividers(), "-100 0 100 ");
    // A stage ends at its divider, less the 5 at which the progress begins: 2 * 100 - 5 = 195. The
    // last one also leaves 5 free on the right: 400 - 2 * 5 = 390. Stages beyond the last get that
    // width too.
    const float widths[] = {-5, 95, 195, 295, 390};
    for (int stage = 0; stage < 5; ++stage) EXPECT_EQ(bar.GetProgressWidth(stage), widths[stage]) << stage;
    EXPECT_EQ(bar.GetProgressWidth(7), bar.GetMaxWidth());
    // A single stage leaves the dividers where they were, and growing to stage 1 then fills the
    // whole 390.
    bar.SetStages(1);
    EXPECT_EQ(dividers(), "-100 0 100 ");
    bar.SetProgress(0);
    bar.AnimateStageGrowth(1, nullptr);
    screen.engine.RunFor(0.6);
    EXPECT_EQ(bar.progress->Rect().SizeDelta(), Vector2(390, 30));
}

// Whatever it is, it arrives and goes back to its pool.
TEST(TaskRewardCell, FliesToWhereThePlayerKeepsIt) {
    BoardShell shell("");
    SceneObject& original = Rect(*shell.canvas);
    TaskRewardCell& cell = original.Add<TaskRewardCell>();
    cell.body = &Rect(original).Rect();
    cell.icon = &Rect(cell.body->Object()).Add<Image>();
    cell.dropPositions = {&Rect(original).GetTransform()};
    // Far beyond the left edge. The award is 100 wide and has to be brought back in, so its middle
    // comes to rest at x = 50.
    cell.dropPositions[0]->SetPosition({-500, 900});
    ObjectPool& pool = Rect(*shell.canvas).Add<ObjectPool>([&](ObjectPool& made) { made.original = &original; });
    const TopMenu& top = *shell.menu->topMenu;
    const std::pair<AssetKind, Vector3> targets[] = {
        {AssetKind::CREDITS, top.creditsIcon->Position()},
        {AssetKind::STARS, top.starsBtn->GetTransform().Position()},
        {AssetKind::ENERGY, top.energyBtn->GetTransform().Position()},
        {AssetKind::EXPERIENCE, top.userLevel->GetTransform().Position()},
        {AssetKind::ITEM, shell.window.RewardSlot->GetTransform().Position()},
    };
    for (const auto& [kind, target] : targets) {
        SCOPED_TRACE(static_cast<int>(kind));
        // One pool serves all the kinds in turn, so an award may have been used before, and
        // nothing of the former kind may remain on it.
        TaskRewardCell& award = pool.Get<TaskRewardCell>(true, shell.canvas);
        award.SetRewardItem({.assetKind = kind, .itemKey = "TOOLS_1", .count = 1});
        // Credits and experience leave this icon off; the other kinds use it.
        EXPECT_EQ(award.icon->Object().IsSelfActive(), kind != AssetKind::CREDITS && kind != AssetKind::EXPERIENCE);
        award.Drop(0);
        shell.Run(1);
        EXPECT_EQ(award.body->Position().x, 50) << "whole on the screen";
        award.Move();
        // The flight is nearly over by now, less than 100 units from its target. Within another
        // 0.2 s the award must have gone back to the pool by itself.
        shell.Run(0.45);
        EXPECT_LT((award.body->Position() - target).Flat().Length(), 100);
        shell.Run(0.2);
        EXPECT_TRUE(pool.ActiveObjects().empty());
    }
}

}  // namespace
}  // namespace hearth
