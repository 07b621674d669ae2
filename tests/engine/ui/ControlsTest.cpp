/*
 * Works toggles, a text field and two kinds of scroll views with simulated fingers and keys, and
 * checks positions and events after the engine has run. Fingers move in pixels on a screen of 540
 * by 960, whereas boxes and positions are in canvas units, two to a pixel. Fixtures build on one
 * another: a common screen, then a view with its content, which must exist before the scroll
 * component that refers to it. Frame lengths are varied on purpose, since gestures must come out
 * alike on slow machines.
 */
#include <gtest/gtest.h>

#include "TestInterface.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/GraphicTweens.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/SnapScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/ToggleGroup.h"

namespace hearth {
namespace {

struct ControlsTest : testing::Test {
    TestInterface test{{540, 960}};
    const Vector2 middle{270, 480};
};

TEST_F(ControlsTest, OfAGroupOneToggleIsOnAndTheOthersTellThatTheyWentOff) {
    SceneObject& bar = test.Box("bar", *test.canvas, {}, {600, 100});
    ToggleGroup& group = bar.Add<ToggleGroup>();
    std::string told;
    std::vector<Toggle*> toggles;
    for (const char* name : {"a", "b"}) {
        // The toggles are 200 units apart, which is 100 pixels, hence the second tap's distance
        // from the middle.
        Toggle& toggle = test.Box(name, bar, {toggles.size() * 200.0f, 0}, {100, 100}).Add<Toggle>();
        toggle.SetGroup(&group);
        toggle.Switched.Add([&told, name](bool on) { told += name + std::string(on ? "+" : "-"); });
        toggles.push_back(&toggle);
    }
    test.Tap(middle);
    // The one that was on tells that it went off before the new one tells that it is on.
    test.Tap(middle + Vector2{100, 0});
    test.Tap(middle + Vector2{100, 0});
    EXPECT_EQ(told, "a+a-b+") << "the one that is on stays on";
    // Quiet means without events, but the group still switches the other one off.
    toggles[0]->SetOnQuietly(true);
    EXPECT_FALSE(toggles[1]->IsOn());
    EXPECT_EQ(told, "a+a-b+");
    toggles[1]->SetGroup(nullptr);
    // Outside the group it can be on without switching the first one off, and the group's
    // selection stays.
    toggles[1]->SetOn(true);
    EXPECT_TRUE(toggles[0]->IsOn());
    EXPECT_EQ(group.Selected().Get(), toggles[0]);
}

TEST_F(ControlsTest, ATextFieldTakesWhatIsTypedWhileItHasTheKeyboard) {
    SceneObject& box = test.Box("field", *test.canvas, {}, {400, 80});
    SceneObject& label = Scene::Get().MakeRect("label", &box);
    SceneObject& hint = Scene::Get().MakeRect("hint", &box);
    Text& text = label.Add<Text>();
    TextField& field = box.Add<TextField>([&](TextField& f) {
        f.SetLabel(&text);
        f.SetPlaceholder(&hint);
        f.SetCharacterLimit(5);
    });
    std::string submitted;
    field.Submitted.Add([&](const std::string& what) { submitted = what; });
    const auto type = [&](std::string_view what) {
        Input::Get().Type(what);
        test.engine.RunFrame();
    };
    const auto press = [&](Key key) {
        Input::Get().PressKey(key);
        test.engine.RunFrame();
    };
    // Without the keyboard nothing is taken, so the hint stays.
    type("lost");
    EXPECT_TRUE(hint.IsActive());
    test.Tap(middle);
    EXPECT_TRUE(field.IsFocused());
    // The limit counts characters, not bytes: five Cyrillic letters take ten bytes and still fit,
    // and the sixth character is dropped.
    type("домик!");
    EXPECT_EQ(field.GetText(), "домик");
    EXPECT_FALSE(hint.IsActive());
    // Backspace leaves "доми", two steps left put the cursor before "м", and Delete removes that.
    // With three letters left there is room for two more, so of "<b>" the last character is lost.
    press(Key::Backspace);
    press(Key::Left);
    press(Key::Left);
    press(Key::Delete);
    type("<b>");
    EXPECT_EQ(field.GetText(), "до<bи");
    press(Key::Enter);
    EXPECT_EQ(submitted, "до<bи");
    EXPECT_FALSE(field.IsFocused());
    // Five letters are drawn, so "<b" in typed text is shown and not taken for markup.
    EXPECT_EQ(text.Letters().size(), 5u);
    test.Tap(middle);
    test.Tap({10, 10});
    EXPECT_FALSE(field.IsFocused());
}

struct ScrollTest : ControlsTest {
    SceneObject& view = test.Box("view", *test.canvas, {}, {400, 400});
    SceneObject& content = test.Box("content", view, {}, {1000, 1400});
    ScrollView& scroll = view.Add<ScrollView>([&](ScrollView& s) { s.SetContent(&content.Rect()); });

    // Three seconds, enough for rolling and springing back to come to rest.
    void Settle() { test.engine.RunFor(3, 1.0 / 30); }
};

TEST_F(ScrollTest, PlacesRunFromTheLeftAndFromTheBottom) {
    scroll.SetPlace({0, 1});
    // The content is 600 wider and 1000 higher than the view, so it can move 300 to either side of
    // the centre and 500 up or down. The left end is x = 300, the top y = -500.
    EXPECT_EQ(content.Rect().AnchoredPosition(), (Vector2{300, -500}));
    EXPECT_EQ(scroll.Place(), (Vector2{0, 1}));
    ScrollYTo(scroll, 0.5f, 1).Start();
    test.engine.RunFor(1.1);
    EXPECT_EQ(content.Rect().AnchoredPosition(), (Vector2{300, 0}));
    content.Rect().SetSizeDelta({1000, 300});
    scroll.SetPlace({1, 0});
    Settle();
    // Content 300 high in a view of 400 leaves 100 over. Moved up by half of that it touches the
    // top, whatever place was asked for.
    EXPECT_EQ(content.Rect().AnchoredPosition(), (Vector2{-300, 50})) << "what is lower than the view stays on top";
}

TEST_F(ScrollTest, FollowsTheFingerGivesWayAtTheEndAndComesBack) {
    scroll.SetPlace({0, 1});
    int changes = 0;
    // Lets the change made by SetPlace pass before the listener is added, so it isn't counted.
    test.engine.RunFrame(0.02);
    scroll.Scrolled.Add([&](Vector2) { ++changes; });
    test.Press(middle);
    // Five pixels are too few to start a drag, so this causes no change. They aren't lost, though:
    // the next move counts the full 70 from where the finger was pressed.
    test.Move(middle + Vector2{0, 5});
    test.Move(middle + Vector2{0, 70});
    EXPECT_EQ(content.Rect().AnchoredPosition(), (Vector2{300, -360})) << "70 pixels are 140 units";
    EXPECT_EQ(changes, 1);
    test.Move(middle + Vector2{0, -180});
    // A finger 180 pixels below its start would pull the content 360 units past the top. It gives
    // way by less than 300, which shows the resistance.
    const float beyond = -500 - content.Rect().AnchoredPosition().y;
    EXPECT_GT(beyond, 50);
    EXPECT_LT(beyond, 300);
    test.Release(middle + Vector2{0, -180});
    Settle();
    EXPECT_EQ(content.Rect().AnchoredPosition(), (Vector2{300, -500}));
}

// On a slow machine all of it may come within a frame.
TEST_F(ScrollTest, GoesAsFarAsTheFingerAndRollsOnHoweverLongAFrameIs) {
    for (const int frames : {1, 2, 4, 20}) {
        SCOPED_TRACE(frames);
        scroll.SetPlace({0, 1});
        Settle();
        const float before = content.Rect().AnchoredPosition().y;
        test.Press(middle);
        for (int i = 1; i <= frames; ++i) {
            const Vector2 place = middle + Vector2(0, 100.0f * static_cast<float>(i) / static_cast<float>(frames));
            Input::Get().MovePointer(0, place);
            // The last move and the release reach the same frame. With frames = 1 the whole way of
            // 100 pixels does too, and the speed must still be found from it.
            if (i == frames) Input::Get().ReleasePointer(0, place);
            test.engine.RunFrame(0.2 / frames);
        }
        const float released = content.Rect().AnchoredPosition().y;
        EXPECT_GE(released, before + 200) << "100 pixels are 200 units";
        Settle();
        EXPECT_GT(content.Rect().AnchoredPosition().y, released + 200);
    }
}

TEST_F(ScrollTest, StaysWhereASlowFingerLeavesIt) {
    scroll.SetPlace({0, 1});
    test.Press(middle);
    for (int i = 1; i <= 10; ++i) test.Move(middle + Vector2(0, static_cast<float>(i)));
    test.Release(middle + Vector2{0, 10});
    Settle();
    // Ten pixels are 20 units from -500, and nothing is added by rolling on.
    EXPECT_EQ(content.Rect().AnchoredPosition(), (Vector2{300, -480}));
}

// Thumbs that take turns, as they do.
TEST_F(ScrollTest, FollowsTheFingerThatBeganLast) {
    scroll.SetPlace({0, 1});
    test.Press(middle);
    test.Move(middle + Vector2{0, 50});
    test.Press(middle - Vector2{0, 80}, 1);
    test.Move(middle + Vector2{0, 60});
    test.Move(middle - Vector2{0, 60}, 1);
    const float before = content.Rect().AnchoredPosition().y;
    // The first finger's 60 pixels make 120 units from -500. The second finger takes over with its
    // first move, and its 20 pixels up to there aren't counted, or the content would jump.
    EXPECT_EQ(before, -380);
    test.Move(middle - Vector2{0, 30}, 1);
    test.Move(middle + Vector2{0, 61});
    EXPECT_EQ(content.Rect().AnchoredPosition().y, before + 60) << "the other one has lost it";
    test.Release(middle + Vector2{0, 61});
    test.Move(middle, 1);
    // Lifting the finger that lost the content doesn't end the drag: the second goes on from -30
    // to 0, another 60 units.
    EXPECT_EQ(content.Rect().AnchoredPosition().y, before + 120);
}

TEST_F(ScrollTest, RollsOnAfterAFlickAndStopsUnderTheFinger) {
    int clicks = 0;
    content.Add<Button>().Clicked.Add([&] { ++clicks; });
    scroll.SetPlace({0, 1});
    test.Press(middle);
    for (int i = 1; i <= 5; ++i) test.Move(middle + Vector2{0, i * 20.0f});
    test.Release(middle + Vector2{0, 100});
    const float released = scroll.Place().y;
    test.engine.RunFrame(0.02);
    test.engine.RunFrame(0.02);
    // Place runs from 1 at the top to 0 at the bottom, so rolling on makes it smaller. 0.01 of the
    // 1000 units of travel is 10 units.
    EXPECT_LT(scroll.Place().y, released - 0.01f);
    test.Press(middle);
    const float held = scroll.Place().y;
    test.engine.RunFor(0.5);
    EXPECT_FLOAT_EQ(scroll.Place().y, held);
    test.Release(middle);
    EXPECT_EQ(clicks, 0) << "it was touched to stop it";
    test.Tap(middle);
    EXPECT_EQ(clicks, 1);
}

struct SnapTest : ControlsTest {
    SceneObject& view = test.Box("view", *test.canvas, {}, {600, 300});
    SceneObject& content = test.Box("content", view, {}, {600, 300});
    SnapScrollView& snap = view.Add<SnapScrollView>([&](SnapScrollView& s) { s.SetContent(&content.Rect()); });
    std::vector<SceneObject*> cards;

    void AddCards(float width) {
        for (int i = 0; i < 3; ++i) cards.push_back(&test.Box("card", content, {}, {width, 300}));
        snap.Arrange(true);
    }
};

// As wide as an offer of the shop. A slow machine hears of all of it in one frame or two.
TEST_F(SnapTest, TurnsWithAFlickHoweverLongAFrameIs) {
    AddCards(1000);
    // The first two are fast, 750 pixels a second or more, and turn to the next card. The third is
    // too slow, the fourth just as fast as the first but rests before the release, and the last is
    // short and slow. None goes half a card's width, so speed decides.
    const struct {
        float way;  // pixels, of which the screen has 540
        double seconds, rests;
        int turns;
    } drags[] = {{75, 0.1, 0, 1}, {100, 0.12, 0, 1}, {100, 0.4, 0, 0}, {150, 0.2, 0.5, 0}, {10, 0.2, 0, 0}};
    // A frame of 1/8 s is longer than both flicks that turn, so they fit into one.
    for (const double frame : {1.0 / 60, 1.0 / 8}) {
        for (const auto& [way, seconds, rests, turns] : drags) {
            SCOPED_TRACE(Format("{0} pixels in {1} s, {2:0.00} s a frame", way, seconds, frame));
            snap.ScrollTo(0, true);
            Input::Get().PressPointer(0, middle);
            double time = 0;
            Vector2 place;
            do {
                test.engine.RunFrame(frame);
                time += frame;
                // Held at the end of the way once the time is up, so that a long frame doesn't
                // carry the finger too far.
                place = middle - Vector2(way * static_cast<float>(std::min(time / seconds, 1.0)), 0);
                Input::Get().MovePointer(0, place);
            } while (time < seconds + rests);
            Input::Get().ReleasePointer(0, place);
            test.engine.RunFor(2, frame);
            EXPECT_EQ(snap.SelectedIndex(), turns);
        }
    }
}

TEST_F(SnapTest, FollowsTheFingerThatBeganLast) {
    AddCards(1000);
    const auto place = [&] { return cards[0]->Rect().LocalPosition().x; };
    test.Press(middle);
    test.Move(middle + Vector2{-40, 0});
    test.Press(middle + Vector2{80, 0}, 1);
    test.Move(middle + Vector2{-50, 0});
    test.Move(middle + Vector2{60, 0}, 1);
    // The first finger's 50 pixels make -100. The second one's move from 80 to 60 takes over the
    // content without shifting it.
    EXPECT_EQ(place(), -100) << "it doesn't jump to the new one";
    test.Move(middle + Vector2{50, 0}, 1);
    test.Move(middle + Vector2{-90, 0});
    // The second finger's 10 pixels added 20 units, and the first one's 40 count for nothing now.
    EXPECT_EQ(place(), -120) << "nor back";
    test.Release(middle + Vector2{-90, 0});
    test.Move(middle + Vector2{40, 0}, 1);
    EXPECT_EQ(place(), -140);
}

TEST_F(SnapTest, RestsOnAnElement) {
    EXPECT_EQ(snap.SelectedIndex(), 0);
    EXPECT_FALSE(snap.SelectedObject());
    std::string told;
    snap.Selected.Add([&](int index) { told += std::to_string(index); });
    // Arranging selects the first card without telling, as told later begins with the 1 of the
    // drag.
    AddCards(400);
    EXPECT_EQ(cards[1]->Rect().LocalPosition(), Vector3(400, 0));

    test.Press(middle);
    test.Move(middle - Vector2{20, 0});
    // 150 pixels are 300 units, more than half of a card's 400, so it settles on the next one.
    test.Move(middle - Vector2{150, 0});
    test.Release(middle - Vector2{150, 0});
    test.engine.RunFor(2);
    EXPECT_EQ(told, "1");
    EXPECT_EQ(cards[1]->Rect().LocalPosition(), Vector3(0, 0));
    EXPECT_EQ(snap.SelectedObject().Get(), cards[1]);

    // A flick that a slow machine hears of in one frame, and a short slow drag.
    snap.ScrollTo(0, true);
    test.Press(middle);
    // 70 pixels are 140 units, less than half a card, so here it is the speed that turns.
    Input::Get().MovePointer(0, middle - Vector2{70, 0});
    Input::Get().ReleasePointer(0, middle - Vector2{70, 0});
    test.engine.RunFrame(0.1);
    test.engine.RunFor(2);
    EXPECT_EQ(snap.SelectedIndex(), 1);
    test.Press(middle);
    for (int i = 1; i <= 10; ++i) test.Move(middle - Vector2(static_cast<float>(i), 0));
    test.Release(middle - Vector2{10, 0});
    test.engine.RunFor(2);
    // ScrollTo added the 0 and the flick the 1. The slow drag fell back to the same card and told
    // nothing.
    EXPECT_EQ(told, "101");

    // An index beyond the end is held to the last card, here 2, and the jump is done without a
    // frame having to run.
    snap.ScrollTo(9, true);
    EXPECT_EQ(told, "1012");
    EXPECT_EQ(cards[2]->Rect().LocalPosition(), Vector3(0, 0));
    snap.SetEndless(true);
    test.engine.RunFrame(0.02);
    EXPECT_EQ(cards[0]->Rect().LocalPosition(), Vector3(400, 0)) << "the first follows the last";
    cards[2]->Destroy();
    test.engine.RunFor(2);
    // The selected card is gone, so the selection moves to the last one left.
    EXPECT_EQ(snap.SelectedIndex(), 1);
}

}  // namespace
}  // namespace hearth
