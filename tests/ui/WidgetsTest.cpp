/*
 * Checks the widgets against a small game with known items, from reading reward texts up to fading
 * buttons and tooltips. The fixture is built anew for each test, makes widgets from the content's
 * templates and writes award lists as short texts, so that one comparison covers kind, item, count
 * and order. A test gives animations their time with RunFor, and so can look at a widget both
 * during a movement and after it. The tooltip tests also keep a record of who was hidden, in
 * order.
 */
#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "tests/data/SmallGame.h"
#include "ui/widgets/BaseTooltip.h"
#include "ui/widgets/CommonButton.h"
#include "ui/widgets/CommonRewardCell.h"
#include "ui/widgets/NotificationLabel.h"
#include "ui/widgets/RewardLayoutCalculator.h"
#include "ui/widgets/RewardListBuilder.h"
#include "ui/widgets/RewardPresentation.h"
#include "ui/widgets/RewardsPanel.h"
#include "ui/widgets/TooltipGroup.h"

namespace hearth {
namespace {

struct WidgetsTest : testing::Test {
    SmallGame game;

    // A piece of the content, as a screen would hold it.
    template <class T>
    T& Make(const char* piece) {
        // The component is dereferenced at once, so T has to sit on the top object of the piece.
        SceneObject& object = Instantiate(*Templates::Get().Find(piece));
        object.SetActive(true);
        return *object.Get<T>();
    }
    int IdOf(std::string_view key) const { return game.Kind(key)->id; }
    GenericAwardStructure ItemAward(std::string_view key, int count) const {
        return {.assetKind = AssetKind::ITEM, .count = count, .itemId = IdOf(key)};
    }
    template <class List>
    static std::string Text(const List& awards) {
        // Two of the item 10002 read "5:10002x2 ", with a space after the last award too. The kind
        // is written as its number, so renumbering AssetKind changes the expected texts.
        std::string text;
        for (const GenericAwardStructure& award : awards)
            text += std::to_string(static_cast<int>(award.assetKind)) + ":" + std::to_string(award.itemId) + "x" +
                    std::to_string(award.count) + " ";
        return text;
    }
};

TEST_F(WidgetsTest, RewardsAreReadFromTexts) {
    // Names are read in either case, and a missing count or a count of 0 becomes 1. Empty entries
    // and unknown names such as "nonsense" are dropped without spoiling their neighbours.
    const struct {
        const char *text, *expected;
    } cases[] = {
        {"CREDITS:50, mug_2:2", "1:0x50 5:10002x2 "},
        {"STARS", "2:0x1 "},
        {"stars:0", "2:0x1 "},
        {" , ,", ""},
        {"bp_exp:5", "19:0x5 "},
        {"SuspendEnergyUse:15,nonsense:3", "31:6002x15 "},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(Text(RewardPresentation::ParseRewards(text)), expected);
}

TEST_F(WidgetsTest, TheSameRewardsCountTogether) {
    // The credits add up to 5 + 7 = 12 at the place of the first of them. The mugs share a kind
    // but not an item id, so they stay apart.
    const std::vector<GenericAwardStructure> awards{
        {AssetKind::CREDITS, 5}, ItemAward("mug_1", 1), {AssetKind::CREDITS, 7}, ItemAward("mug_2", 1)};
    EXPECT_EQ(Text(RewardPresentation::MergeSameRewards(awards)), "1:0x12 5:10001x1 5:10002x1 ");
}

TEST_F(WidgetsTest, WhatAnItemGivesAndWhereItComesFrom) {
    EXPECT_EQ(RewardListBuilder::GetProducedItemIds(*game.Kind("cupboard_3")),
              (std::vector{IdOf("mug_1"), IdOf("mug_2")}));
    EXPECT_TRUE(RewardListBuilder::GetProducedItemIds(*game.Kind("mug_3")).empty());
    EXPECT_TRUE(RewardListBuilder::GetProducedItemIds(*game.Kind("CRYSTALS_1")).empty());

    std::string sources;
    for (const auto& source : RewardListBuilder::GetSourceItems(*game.Kind("flower_3"))) sources += source->Key() + " ";
    EXPECT_EQ(sources, "sack_1 chest_1 ");
    // A possible reward carries the count 0, since it says what may come and not how much.
    EXPECT_EQ(Text(RewardListBuilder::GetPossibleRewards(ItemAward("chest_1", 1))), "5:10101x0 ");
    EXPECT_TRUE(RewardListBuilder::GetPossibleRewards({AssetKind::CREDITS, 5}).empty());
    EXPECT_TRUE(RewardListBuilder::HasFamilyOrIsReward(*game.Kind("mug_1")));
}

TEST_F(WidgetsTest, OnlyItemsCanBeAskedAbout) {
    CommonRewardCell& cell = Make<CommonRewardCell>("common_reward_cell");
    // One cell is filled three times, so each Init also has to undo what the one before it left.
    // The button stays for an item the game knows and goes for energy and for the unknown id 999.
    cell.Init(ItemAward("mug_2", 3));
    EXPECT_TRUE(cell.Button->Object().IsActive());
    EXPECT_EQ(cell.Label->GetText(), "x3");
    cell.Init({AssetKind::ENERGY, 20});
    EXPECT_FALSE(cell.Button->Object().IsActive());
    EXPECT_EQ(cell.Icon->GetSprite()->Name(), "bank_energy_icon_l");
    cell.Init({.assetKind = AssetKind::ITEM, .count = 1, .itemId = 999});
    EXPECT_FALSE(cell.Button->Object().IsActive());
}

TEST_F(WidgetsTest, ACellThatFlewAwayComesBackWhole) {
    RewardCell& cell = Make<RewardCell>("reward_cell");
    // The cell is first put out of order: the icon is moved away and the shine shrinks to nothing.
    // The 0.3 seconds outlast the 0.2 of HideLabel, so Init finds a finished animation.
    cell.Icon().GetTransform().SetLocalPosition({300, 300});
    cell.HideLabel(0.2, true);
    game.engine.RunFor(0.3);
    EXPECT_EQ(cell.Shine()->LocalScale().x, 0);
    cell.Init({AssetKind::STARS, 5});
    EXPECT_EQ(cell.Icon().GetTransform().LocalPosition(), Vector3());
    EXPECT_EQ(cell.Icon().GetSprite()->Name(), "star_icon_l");
    EXPECT_GT(cell.Shine()->LocalScale().x, 0);
    cell.Init({});
    EXPECT_FALSE(cell.Object().IsActive());
}

TEST_F(WidgetsTest, TheViewGrowsToThreeRows) {
    RectTransform& viewport = Scene::Get().MakeRect("viewport").Rect();
    RewardLayoutCalculator calculator;
    calculator.CellHeight = 100;
    int shown = 0;
    const auto layOut = [&](int count) {
        // The first callback clears the old cells and the second is called for every award, so
        // shown starts again from 0 at each layout.
        calculator.LayoutRewards(
            std::vector<GenericAwardStructure>(count), viewport, [&] { shown = 0; }, [&](const auto&) { ++shown; });
        return viewport.SizeDelta().y;
    };
    // Four awards need two rows, so a row holds three at most and ten awards would need at least
    // four. The view stops at three rows, 465 high, though all ten cells are still made.
    EXPECT_EQ(layOut(4), 2 * 155);
    EXPECT_EQ(layOut(10), 3 * 155);
    EXPECT_EQ(shown, 10);
}

struct TooltipsTest : WidgetsTest {
    BaseTooltip& Tooltip(std::string name) {
        SceneObject& object = Scene::Get().MakeRect(std::move(name));
        CanvasGroup& group = object.Add<CanvasGroup>();
        object.SetActive(false);
        // The callback outlives this method, so it takes a copy of the name. It appends to hidden,
        // which therefore tells both who was hidden and in which order.
        return object.Add<BaseTooltip>([&](BaseTooltip& tooltip) {
            tooltip.canvasGroup = &group;
            tooltip.SetHiddenCallback([this, name = object.Name()] { hidden += name; });
        });
    }
    std::string hidden;
};

TEST_F(TooltipsTest, OneOfAGroupIsOpen) {
    BaseTooltip &a = Tooltip("a"), &b = Tooltip("b");
    TooltipGroup group;
    // Adding b twice must count once, or hiding it would be recorded as "bb".
    group.Add(a), group.Add(b), group.Add(b);
    a.Show();
    game.engine.RunFor(0.5);
    EXPECT_FALSE(a.IsShowing);
    EXPECT_TRUE(a.IsActiveAndEnabled());
    EXPECT_EQ(hidden, "b") << "also one that was closed";
    // Opening b starts to hide a at once, but a stays active until its animation has ended. Then
    // "a" joins the earlier "b" in the record.
    b.Show();
    EXPECT_TRUE(a.IsHiding);
    game.engine.RunFor(0.5);
    EXPECT_FALSE(a.Object().IsActive());
    EXPECT_TRUE(b.IsActiveAndEnabled());
    EXPECT_EQ(hidden, "ba");
    // Once b has left the group, opening a no longer closes it.
    group.Remove(b);
    a.Show();
    game.engine.RunFor(0.5);
    EXPECT_TRUE(b.IsActiveAndEnabled());
}

TEST_F(TooltipsTest, OneCanTurnRoundOnTheWay) {
    BaseTooltip& tooltip = Tooltip("a");
    tooltip.Show();
    game.engine.RunFor(0.1);
    // The hiding is itself cut short by the second Show, so the hidden callback never runs.
    // StopAnimating has to leave the tooltip fully open, and the last second would reveal an
    // animation that still ran on.
    tooltip.OnHideClick();
    game.engine.RunFor(0.3);
    tooltip.Show();
    game.engine.RunFor(0.1);
    tooltip.StopAnimating();
    game.engine.RunFor(1);
    EXPECT_TRUE(tooltip.IsActiveAndEnabled());
    EXPECT_EQ(tooltip.canvasGroup->Alpha(), 1);
    EXPECT_EQ(tooltip.GetTransform().LocalScale(), Vector3(1, 1, 1));
    EXPECT_EQ(hidden, "");
}

TEST_F(WidgetsTest, AButtonThatFadesAwayIsGoneIfItShall) {
    SceneObject& object = Scene::Get().MakeRect("button");
    CommonButton& button = object.Add<CommonButton>();
    // Label and group aren't set yet, so these calls have to manage without them.
    button.SetLabel("nothing to write on"), button.SetListener(nullptr), button.DOFade(1, 0, true);
    button.group = &object.Add<CanvasGroup>();
    const struct {
        float to;
        bool disables, isLeft;
    } cases[] = {{0, false, true}, {0.5f, true, true}, {0, true, false}};
    // A button is switched off only if that was asked for and the fade ends at 0; ending at 0.5
    // leaves it active. The cases share one object, so the one that switches it off comes last.
    for (const auto& [to, disables, isLeft] : cases) {
        button.DOFade(1, to, disables);
        game.engine.RunFor(0.4);
        EXPECT_EQ(object.IsActive(), isLeft);
        EXPECT_EQ(button.group->Alpha(), to);
    }
}

TEST_F(WidgetsTest, TheRedBubbleShowsOnlyWhatIsThere) {
    NotificationLabel& label = Make<NotificationLabel>("notification_label");
    label.SetCountOnRedBubble(3);
    EXPECT_EQ(label.labelText->GetText(), "3");
    label.SetCountOnRedBubble(0);
    EXPECT_FALSE(label.Object().IsActive());
    // The count 0 has just hidden the label, so a message has to bring it back.
    label.SetMessageOnRedBubble("!");
    EXPECT_TRUE(label.Object().IsActive());
}

}  // namespace
}  // namespace hearth
