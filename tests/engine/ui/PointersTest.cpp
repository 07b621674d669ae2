/*
 * Checks how fingers become down, up, click, drag, enter, exit and drop events, and when a tap is
 * ignored because what it hit has only just appeared. Listeners append what they hear to one
 * shared string, which a test reads and empties between its steps, so that both the choice and the
 * order of events are checked. The later tests use buttons and simulated time instead. In this
 * fixture a canvas unit is a pixel and the cell lies in the middle of the panel.
 */
#include "engine/ui/Pointers.h"

#include <gtest/gtest.h>

#include "TestInterface.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/PressBounce.h"
#include "engine/ui/RectMask.h"

namespace hearth {
namespace {

// Shared by the listeners of a test, so that the order between different objects is kept too. The
// fixture clears it, since it outlives a single test.
std::string heard;

// Writes down what it hears, and does something about it.
struct Listener : Component {
    // Called after the event has been written down, so an event is on record even when the
    // reaction throws or switches its own object off.
    std::function<void(const std::string&)> reaction;

    void Say(const char* what, const PointerEvent& event) {
        // An exclamation mark means that the event was cancelled: the press or drag was ended from
        // outside and not by the finger.
        heard += Object().Name() + ":" + what + (event.isCancelled ? "! " : " ");
        if (reaction) reaction(what);
    }
};
struct Tapped : Listener, IPointerDown, IPointerUp, IPointerClick {
    void OnPointerDown(const PointerEvent& event) override { Say("down", event); }
    void OnPointerUp(const PointerEvent& event) override { Say("up", event); }
    void OnPointerClick(const PointerEvent& event) override { Say("click", event); }
};
struct Dragged : Listener, IBeginDrag, IDrag, IEndDrag {
    void OnBeginDrag(const PointerEvent& event) override { Say("begin", event); }
    void OnDrag(const PointerEvent& event) override { Say("drag", event), place = event.place; }
    void OnEndDrag(const PointerEvent& event) override { Say("end", event); }
    Vector2 place;
};
struct Entered : Listener, IPointerEnter, IPointerExit, IDrop {
    // Keeps what the event names as lying under the finger, for a test to look at later.
    void OnPointerEnter(const PointerEvent& event) override { Say("enter", event), under = event.under; }
    void OnPointerExit(const PointerEvent& event) override { Say("exit", event); }
    void OnDrop(const PointerEvent& event) override { Say("drop", event); }
    Ref<SceneObject> under;
};

struct PointersTest : testing::Test {
    TestInterface test;
    SceneObject& panel = test.Box("panel", *test.canvas, {0, 0}, {600, 600});
    SceneObject& cell = test.Box("cell", panel, {0, 0}, {200, 200});
    Vector2 middle{540, 960};

    PointersTest() { heard.clear(); }
    // Hands over the record and leaves it empty, so the next call tells just what came since. A
    // bare call throws away what a test does not care about.
    std::string Heard() { return std::exchange(heard, {}); }
};

TEST_F(PointersTest, AnObjectThatIsDraggedIsStillClickedWhenTheFingerComesBack) {
    cell.Add<Tapped>();
    cell.Add<Dragged>();
    test.Press(middle);
    // 9 pixels are still a tap and 10 begin a drag. The beginning comes with a first drag event in
    // the same frame.
    test.Move(middle + Vector2{9, 0});
    EXPECT_EQ(Heard(), "cell:down ");
    test.Move(middle + Vector2{10, 0});
    test.Move(middle + Vector2{40, 0});
    test.engine.RunFrame(0.02);  // a resting finger drags nothing
    EXPECT_EQ(Heard(), "cell:begin cell:drag cell:drag ");
    test.Release(middle + Vector2{40, 0});
    // Here the dragged object is also the pressed one and the finger is still on it, 40 from the
    // middle of a half width of 100, so it is clicked before the drag ends.
    EXPECT_EQ(Heard(), "cell:up cell:click cell:end ");
    test.Press(middle);
    // The release itself is 250 away, so it first starts the drag and then ends it outside the
    // cell, and no click follows.
    test.Release(middle + Vector2{250, 0});
    EXPECT_EQ(Heard(), "cell:down cell:begin cell:drag cell:up cell:end ") << "let go elsewhere: no click";
}

TEST_F(PointersTest, AButtonInSomethingThatIsDraggedIsNotClicked) {
    panel.Add<Dragged>();
    cell.Add<Tapped>();
    test.Press(middle);
    test.Move(middle + Vector2{0, 20});
    // The drag belongs to another object than the press, so the press is cancelled before the drag
    // begins. Coming back to the cell does not revive it.
    EXPECT_EQ(Heard(), "cell:down cell:up! panel:begin panel:drag ");
    test.Move(middle);
    test.Release(middle);
    EXPECT_EQ(Heard(), "panel:drag panel:end ");
    test.Tap(middle);
    EXPECT_EQ(Heard(), "cell:down cell:up cell:click ");
}

TEST_F(PointersTest, EachKindOfEventGoesToTheNearestThatHandlesItAndThereToAll) {
    panel.Add<Tapped>();
    cell.Add<Dragged>();
    test.Tap(middle);
    // The cell handles drags alone, so the tap goes up to the panel.
    EXPECT_EQ(Heard(), "panel:down panel:up panel:click ");
    cell.Add<Tapped>();
    Component& off = cell.Add<Tapped>();
    off.SetEnabled(false);
    cell.Add<Tapped>();
    test.Tap(middle);
    // Of the cell's three handlers the two enabled ones hear the tap, and the panel no longer
    // does: the search stops at the first object that handles this kind.
    EXPECT_EQ(Heard(), "cell:down cell:down cell:up cell:up cell:click cell:click ");
}

TEST_F(PointersTest, SwitchedOffInMidPressItHearsTheEndAtOnceAndNoClick) {
    cell.Add<Tapped>();
    cell.Add<Dragged>();
    cell.Add<Entered>();
    test.Press(middle);
    Heard();
    // No frame is run before the check: the events must come from within this call, while the cell
    // can still react to them.
    panel.SetActive(false);
    EXPECT_EQ(Heard(), "cell:up! cell:exit! ");
    panel.SetActive(true);
    test.Release(middle);
    // The finger finds the cell again and enters it, but the old press stays ended, so there is
    // neither up nor click.
    EXPECT_EQ(Heard(), "cell:enter ");

    test.Press(middle);
    test.Move(middle + Vector2{20, 0});
    Heard();
    // Destroying must end press, drag and hover at once as well; afterwards the release reaches
    // nobody.
    cell.Destroy();
    EXPECT_EQ(Heard(), "cell:up! cell:end! cell:exit! ");
    test.Release(middle);
    EXPECT_EQ(Heard(), "");
}

// As when the window is put away.
TEST_F(PointersTest, WhatNobodyHearsTheEndOfFallsBack) {
    cell.Add<Tapped>();
    cell.Add<Dragged>();
    test.Press(middle);
    test.Move(middle + Vector2{20, 0});
    Heard();
    // This becomes visible with the next frame: both press and drag end as cancelled, and later
    // moves of that finger are not heard until it presses again.
    Input::Get().CancelPointer(0);
    test.engine.RunFrame(0.02);
    EXPECT_EQ(Heard(), "cell:up! cell:end! ");
    test.Move(middle);
    test.Release(middle);
    EXPECT_EQ(Heard(), "");
    Input::Get().PressPointer(0, middle);
    test.engine.RunFrame(0.02);
    EXPECT_TRUE(Input::Get().WasPointerPressed());
}

// It may lie on a price, or hold a thing.
TEST_F(PointersTest, AFingerThatWasDownWhileTheMachineSleptHasLetGo) {
    cell.Add<Tapped>();
    for (const auto& [asleep, end] : {std::pair(5, "cell:up cell:click "), {300, "cell:up! "}}) {
        test.Press(middle);
        Heard();
        // The time passes without a frame in between. After 5 s the press still counts as a click,
        // after 300 s it is cancelled.
        Clock::Get().Advance(asleep);
        test.Release(middle);
        EXPECT_EQ(Heard(), end) << asleep;
    }
    // A cancelled press must not spoil the next one.
    test.Press(middle);
    test.Release(middle);
    EXPECT_EQ(Heard(), "cell:down cell:up cell:click ");
}

TEST_F(PointersTest, AWindowThatClosesItselfOnReleaseIsNotClicked) {
    test.canvas->Add<Dragged>();
    // The cell is inactive by the time the click would be sent, so the click is dropped.
    cell.Add<Tapped>().reaction = [&](const std::string& what) {
        if (what == "up") panel.SetActive(false);
    };
    test.Tap(middle);
    EXPECT_EQ(Heard(), "cell:down cell:up ");
    // Nothing of the panel is under the finger any more, yet the answer stays true for the frame
    // of the release and changes with the next one.
    EXPECT_TRUE(Pointers::Get().IsOverInterface()) << "the tap must not reach the world behind it";
    test.engine.RunFrame();
    EXPECT_FALSE(Pointers::Get().IsOverInterface());
    test.Move(middle + Vector2{40, 0});
    EXPECT_EQ(Heard(), "") << "the finger is up: it drags nothing";
}

// "Unlock" gives way to "Sell": a double tap is not a sale.
TEST_F(PointersTest, WhatTakesTheFingersPlaceIgnoresTheSecondTap) {
    SceneObject& unlock = test.Box("Unlock", *test.canvas, {0, 0}, {200, 100});
    SceneObject& sell = test.Box("Sell", *test.canvas, {0, 0}, {200, 100});
    SceneObject& beside = test.Box("Beside", *test.canvas, {0, 100}, {200, 100});
    sell.SetActive(false);
    int sold = 0, others = 0;
    unlock.Add<Button>().Clicked.Add([&] { unlock.SetActive(false), sell.SetActive(true); });
    sell.Add<Button>().Clicked.Add([&] { ++sold; });
    beside.Add<Button>().Clicked.Add([&] { ++others; });
    sell.Add<PressBounce>();
    // Presses, lets the bounce have a frame and releases. A tap that is ignored must not look like
    // a press either, so the scale and the state of the button have to agree; the scale is the
    // result.
    const auto givesWay = [&] {
        test.Press(middle);
        test.engine.RunFrame(0.02);
        const bool bounces = sell.GetTransform().LocalScale().x < 1;
        EXPECT_EQ(sell.Get<Button>()->State() == ControlState::Pressed, bounces);
        test.Release(middle);
        return bounces;
    };

    test.Tap(middle);
    EXPECT_FALSE(givesWay());
    EXPECT_EQ(sold, 0);
    // The same tap counts after this pause.
    test.engine.RunFor(0.5, 0.02);
    EXPECT_TRUE(givesWay());
    EXPECT_EQ(sold, 1);
    // The two buttons meet at 1010, so these taps are 10 pixels apart but hit different buttons.
    // Both were there already, so the second tap counts without a pause.
    test.Tap({540, 1015});
    test.Tap({540, 1005});
    EXPECT_EQ(others, 1) << "whoever was there all the time is meant";
    EXPECT_EQ(sold, 2);
}

// Three taps on "Unlock", or as many as it takes until somebody looks.
TEST_F(PointersTest, WhoeverGoesOnTappingMeansWhatWasThere) {
    SceneObject& unlock = test.Box("Unlock", *test.canvas, {0, 0}, {200, 100});
    SceneObject& pay = test.Box("Pay", *test.canvas, {0, 0}, {200, 100});
    int paid = 0;
    unlock.Add<Button>().Clicked.Add([&] { unlock.SetActive(false); });
    pay.Add<Button>().Clicked.Add([&] { ++paid; });
    // Press number k comes about k * pause + (k - 1) * pressed after the tap on "Unlock". For the
    // slow finger the third comes at 1.5 s and the fourth at 2.1, for the quick one the sixteenth
    // at 1.9 and the next at 2.02. So the counts fit an end of the patience at about 2 s, and at
    // about 0.5 s for a way out.
    const struct {
        double pause, pressed;
        int ignored, ignoredByWayOut;
        const char* why;
    } cases[] = {{0.3, 0.02, 6, 1, "but not for ever"},
                 {0.3, 0.3, 3, 1, "a slow finger"},
                 {0.1, 0.02, 16, 4, "a quick one"},
                 {0.52, 0.02, 0, 0, "one that has looked"}};
    for (const auto& [pause, pressed, ignoredByOthers, ignoredByWayOut, why] : cases) {
        for (const auto& [isWayOut, isFreeMeanwhile] :
             {std::pair(false, false), {false, true}, {true, false}, {true, true}}) {
            SCOPED_TRACE(Format("{0}, way out: {1}, with nothing there at first: {2}", why, isWayOut, isFreeMeanwhile));
            pay.Get<Button>()->isWayOut = isWayOut;
            const int ignored = isWayOut ? ignoredByWayOut : ignoredByOthers;
            unlock.SetActive(true);
            pay.SetActive(false);
            // Long enough for the taps of the case before to be forgotten.
            test.engine.RunFor(3, 0.02);
            test.Tap(middle);
            paid = 0;
            int taps = 0;
            // The limit of 30 makes the test fail instead of running for ever if no tap is let
            // through.
            for (; paid == 0 && taps < 30; ++taps) {
                test.engine.RunFor(pause - 0.02, 0.02);
                // It appears right before the press, so in the last case a button that is brand
                // new is still tapped: what counts there is the 0.52 s since the last tap. In the
                // other variant the first tap finds nothing at all.
                pay.SetActive(!isFreeMeanwhile || taps > 0);
                test.Press(middle);
                test.engine.RunFor(pressed - 0.02, 0.02);
                test.Release(middle);
            }
            // The last tap is the one that paid, so it is not among the ignored. With nothing
            // there at first, at least one tap is lost.
            EXPECT_EQ(taps - 1, isFreeMeanwhile ? std::max(ignored, 1) : ignored);
        }
    }
}

// The shop opens, and the finger is on its way to something else already.
TEST_F(PointersTest, WhatComesOverTheScreenIsTappedOnceItWasSeen) {
    SceneObject& window = test.Box("Window", *test.canvas, {0, 0}, {1000, 1000});
    SceneObject& buy = test.Box("Buy", window, {0, 0}, {200, 100});
    SceneObject& close = test.Box("Close", window, {400, 400}, {100, 100});
    int bought = 0, closed = 0;
    buy.Add<Button>().Clicked.Add([&] { ++bought; });
    close.Add<Button>().Clicked.Add([&] { ++closed; });
    close.Get<Button>()->isWayOut = true;
    // Lies at 540, 160, outside the window, whose lower edge is at 460, so it can be tapped again
    // in each round.
    test.Box("Open", *test.canvas, {0, -800}, {200, 100}).Add<Button>().Clicked.Add([&] {
        window.SetActive(true);
        Pointers::Get().ForgiveHaste(window);
    });
    // Right after a tap the ordinary button is ready somewhere between 0.3 and 0.5 s, the way out
    // already between 0.2 and 0.3. If the last tap is long past, both are ready between 0.2 and
    // 0.3 s.
    const struct {
        bool isInHaste;
        double after;
        int bought, closed;
    } cases[] = {{true, 0.2, 0, 0}, {true, 0.3, 0, 1}, {true, 0.5, 1, 1}, {false, 0.2, 0, 0}, {false, 0.3, 1, 1}};
    for (const auto& expected : cases) {
        for (SceneObject* const button : {&buy, &close}) {
            SCOPED_TRACE(Format("{0} after {1} s", button->Name(), expected.after));
            bought = closed = 0;
            window.SetActive(false);
            // Keeps the taps of one round out of the next.
            test.engine.RunFor(1, 0.02);
            test.Tap({540, 160});
            // The window was opened by the tap above, so a second passes to make that tap old, and
            // then the window is announced anew.
            if (!expected.isInHaste) {  // it comes by itself
                test.engine.RunFor(1, 0.02);
                Pointers::Get().ForgiveHaste(window);
            }
            test.engine.RunFor(expected.after, 0.02);
            // The question and the real tap below must give the same answer.
            EXPECT_EQ(Pointers::Get().CanTap(*button), button == &buy ? expected.bought : expected.closed);
            test.Tap(button->GetTransform().Position().Flat());
            EXPECT_EQ(bought, button == &buy && expected.bought);
            EXPECT_EQ(closed, button == &close && expected.closed);
        }
    }
}

// Its work takes long, and only then comes the picture. It hears of taps between two frames.
TEST_F(PointersTest, OnASlowMachineAWindowIsTappedOnceItWasSeen) {
    const Vector2 shop{540, 160};
    SceneObject& window = test.Box("Window", *test.canvas, {0, 0}, {1000, 1800});
    int bought = 0;
    bool isAnnounced = false;  // else it only takes the place of what was tapped
    test.Box("Shop", *test.canvas, {0, -800}, {200, 100}).Add<Button>().Clicked.Add([&] {
        window.SetActive(true);
        if (isAnnounced) Pointers::Get().ForgiveHaste(window);
    });
    // The button that opens it was made later and would lie above it; the window has to cover it,
    // since one of its own buttons takes that very place.
    window.SetLastSibling();
    for (const float y : {0.0f, -800.0f})
        test.Box("Buy", window, {0, y}, {200, 100}).Add<Button>().Clicked.Add([&] { ++bought; });
    double length = 0;
    // Moves the clock in the middle of the frame, after the input was handled and before the
    // picture is there. Thus a time taken when the window opens is older than the moment it is
    // first seen.
    test.engine.At(Phase::Layout, [&] { Clock::Get().Advance(length); });
    // Press and release arrive together between two frames, and the input spreads them over the
    // next two.
    const auto tap = [&](Vector2 place) {
        Input::Get().PressPointer(0, place);
        Input::Get().ReleasePointer(0, place);
    };
    const auto runUntil = [&](double time) {
        while (Clock::Get().RealTime() < time - 1e-3) test.engine.RunFrame();
    };
    for (const double frame : {0.02, 0.1, 0.2, 0.3, 0.5}) {
        // Counted from the end of the frame that first shows the window. The negative one taps
        // before there is a picture at all, and the last adds a frame so that it is late enough at
        // each speed.
        for (const double after : {-0.1, 0.0, 0.1, 0.2, 0.5 + frame}) {
            for (const auto& [place, announced] : {std::pair(middle, true), {shop, true}, {shop, false}}) {
                SCOPED_TRACE(Format("{0} s a frame, {1} s after the picture, at {2}, announced: {3}", frame, after,
                                    place.y, announced));
                isAnnounced = announced;
                length = frame;
                window.SetActive(false);
                runUntil(Clock::Get().RealTime() + 3);
                bought = 0;
                const double start = Clock::Get().RealTime();
                tap(shop);
                runUntil(start + 2 * frame + after);  // it opens as the finger is lifted: in the second frame
                tap(place);
                runUntil(Clock::Get().RealTime() + 2);
                EXPECT_TRUE(window.IsActive());
                // One limit must do for the quick and the slow machine, for both places, and with
                // or without the announcement.
                EXPECT_EQ(bought, after > 0.25);
            }
        }
    }
}

// A window goes while a finger is on its button: by the back key, or since another finger has closed it.
TEST_F(PointersTest, WhatBeginsToLeaveUnderTheFingerIsNotTapped) {
    int taps = 0;
    cell.Add<Button>().Clicked.Add([&] { ++taps; });
    for (const bool isLeaving : {false, true}) {
        test.Press(middle);
        // Called between press and release, it takes the click from a finger that is already down.
        // The first round does without it and gives the one tap expected below.
        if (isLeaving) Pointers::Get().ForgiveHaste(panel);
        test.Release(middle);
        test.engine.RunFor(1, 0.02);
    }
    EXPECT_EQ(taps, 1);
}

// It was no surprise when the finger came down, and is none when it is lifted.
TEST_F(PointersTest, TheNextOfARowIsTappedHoweverLongTheFingerStays) {
    // The press comes only 0.08 s after the announcement, sooner than the 0.2 s at which the
    // shop's buttons above were still closed. Here the finger has just tapped this same button, so
    // the tap counts, and the 0.1 s that it stays down change nothing.
    int taps = 0;
    cell.Add<Button>().Clicked.Add([&] { ++taps; });
    test.Tap(middle);
    test.engine.RunFor(0.36, 0.02);
    Pointers::Get().ForgiveHaste(panel);  // the next window looks like the last one
    test.engine.RunFor(0.08, 0.02);
    test.Press(middle);
    test.engine.RunFor(0.1, 0.02);
    test.Release(middle);
    EXPECT_EQ(taps, 2);
}

TEST_F(PointersTest, OneObjectAtATimeIsEnteredAlsoDuringADrag) {
    SceneObject& piece = test.Box("piece", *test.canvas, {0, -700}, {100, 100});
    Dragged& dragged = piece.Add<Dragged>();
    piece.Add<CanvasGroup>().SetBlocksPointer(true);
    // From the first event on the piece lets the pointer through, as a thing carried under the
    // finger has to if the places below are to be found.
    dragged.reaction = [&](const std::string&) { piece.Get<CanvasGroup>()->SetBlocksPointer(false); };
    Entered& free = panel.Add<Entered>();
    cell.Add<Entered>();
    SceneObject& icon = test.Box("icon", panel, {-250, 0}, {50, 50});
    test.Press({540, 260});
    test.Move({540, 700});  // the panel's free room
    // Entering the cell leaves the panel, although the cell is its child: one object at a time
    // counts as entered.
    test.Move(middle);
    test.Move({540, 700});
    EXPECT_EQ(Heard(),
              "panel:enter piece:begin piece:drag panel:exit cell:enter piece:drag cell:exit panel:enter piece:drag ");
    EXPECT_EQ(free.under.Get(), &panel);
    test.Move({290, 960});
    EXPECT_EQ(Heard(), "piece:drag ") << "an icon that doesn't listen is part of the panel";
    EXPECT_TRUE(icon.IsActive());
    test.Release({290, 960});
    // The drop comes before the end of the drag, so the receiver can act while the drag is still
    // going on.
    EXPECT_EQ(Heard(), "panel:drop piece:end ");
}

TEST_F(PointersTest, EachFingerHasItsOwnPress) {
    SceneObject& other = test.Box("other", *test.canvas, {0, -700}, {100, 100});
    cell.Add<Tapped>();
    other.Add<Tapped>();
    test.Press(middle, 1);
    test.Press({540, 260}, 2);
    // Both fingers are down at once, and each release finds the object that its own finger
    // pressed.
    test.Release(middle, 1);
    test.Release({540, 260}, 2);
    EXPECT_EQ(Heard(), "cell:down other:down cell:up cell:click other:up other:click ");
}

TEST_F(PointersTest, WhatLiesOnTopBlocksAlsoWhenItIsClear) {
    cell.Add<Tapped>();
    SceneObject& screener = test.Box("screener", *test.canvas, {0, 0}, {});
    screener.Rect().Stretch();
    // Neither a clear image nor a clear group lets a tap through; that takes SetBlocksPointer
    // below.
    screener.Get<Image>()->SetAlpha(0);
    CanvasGroup& group = screener.Add<CanvasGroup>();
    group.SetAlpha(0);
    test.Tap(middle);
    EXPECT_EQ(Heard(), "");
    group.SetBlocksPointer(false);
    test.Tap(middle);
    EXPECT_EQ(Heard(), "cell:down cell:up cell:click ");
}

TEST_F(PointersTest, WhatIsScaledToNothingIsNeverHit) {
    cell.Add<Tapped>();
    SceneObject& popup = test.Box("popup", *test.canvas, {0, 0}, {500, 500});
    // With a width of nothing the point cannot be carried back into the popup's own space, so the
    // answer must be a plain no and the cell below gets the tap.
    popup.GetTransform().SetLocalScale({0, 0.5f, 0});
    EXPECT_FALSE(popup.Rect().ContainsWorldPoint(middle));
    test.Tap(middle);
    EXPECT_EQ(Heard(), "cell:down cell:up cell:click ");
}

TEST_F(PointersTest, ACanvasWithAnOrderOfItsOwnIsHitFirstAndLeavesMasks) {
    panel.Add<RectMask>();
    // The cell now spans 790 to 990, while the panel and its mask end at 840. A tap at 950 hits
    // the part that is cut off; 890 is where the later box lies.
    cell.Rect().SetAnchoredPosition({350, 0});  // reaches out of the panel
    cell.Add<Tapped>();
    SceneObject& later = test.Box("later", *test.canvas, {350, 0}, {50, 50});
    later.Add<Tapped>();
    test.Tap({950, 960});
    EXPECT_EQ(Heard(), "") << "masked";
    test.Tap({890, 960});
    EXPECT_EQ(Heard(), "later:down later:up later:click ");
    Canvas& lifted = cell.Add<Canvas>();
    // With an order of its own the cell escapes the panel's mask and lies above the later box, so
    // both places belong to it.
    lifted.SetOrder(10);
    test.Tap({950, 960});
    test.Tap({890, 960});
    EXPECT_EQ(Heard(), "cell:down cell:up cell:click cell:down cell:up cell:click ");
    lifted.SetEnabled(false);
    test.Tap({890, 960});
    EXPECT_EQ(Heard(), "later:down later:up later:click ") << "a canvas that is switched off takes no pointer";
}

TEST_F(PointersTest, AFailingHandlerEndsOnlyItself) {
    // Each of the three events throws, and still the next one is delivered.
    cell.Add<Tapped>().reaction = [](const std::string&) { throw Error("broken"); };
    panel.Add<Dragged>();
    test.Tap(middle);
    EXPECT_EQ(Heard(), "cell:down cell:up cell:click ");
}

TEST_F(PointersTest, AButtonKnowsWhatTheLayoutBindsAndWhatCodeAdds) {
    Button& button = cell.Add<Button>();
    int clicks = 0;
    button.Clicked.Add([&] { ++clicks; });
    // Runs after the counter within the same click, so that click still counts and the second tap
    // finds the button disabled.
    button.Clicked.Add([&] { button.SetInteractable(false); });
    test.Tap(middle);
    test.Tap(middle);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(button.State(), ControlState::Disabled);
    button.SetInteractable(true);
    CanvasGroup& group = panel.Add<CanvasGroup>();
    // The button itself is interactable again; a group further up is enough to disable it.
    group.SetInteractable(false);
    EXPECT_EQ(button.State(), ControlState::Disabled);
    test.Tap(middle);
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace hearth
