/*
 * Builds small scene trees and checks which callbacks components receive, in which order, and what
 * becomes of references, transforms and rectangles. Speaker adds each callback to the shared
 * string heard, which the SceneTest fixture clears before a test and empties whenever Heard()
 * reads it. A test changes the tree, runs a frame where one is needed, and compares the words
 * collected since the last reading. A reaction set on a Speaker lets it act, or throw, in the
 * middle of a callback.
 */
#include "engine/scene/Scene.h"

#include <gtest/gtest.h>

#include "../frame/TestEngine.h"
#include "engine/base/Error.h"

namespace hearth {
namespace {

std::string heard;

struct Speaker : Component {
    std::string name;
    std::function<void(const std::string&)> reaction;

    void Say(const char* what) {
        // Recorded before the reaction runs, so a reaction that throws still leaves its word.
        heard += name + what + " ";
        if (reaction) reaction(what);
    }
    void OnBuilt() override { Say(":built"); }
    void OnFirstActive() override { Say(":first"); }
    void OnEnabled() override { Say(":on"); }
    void OnDisabled() override { Say(":off"); }
    void OnStart() override { Say(":start"); }
    void OnFrame() override { Say(":frame"); }
    void OnLateFrame() override { Say(":late"); }
    void OnDestroyed() override { Say(":gone"); }
};

struct SceneTest : testing::Test {
    TestEngine test;
    Scene& scene = Scene::Get();

    SceneTest() { heard.clear(); }
    Speaker& Speak(SceneObject& object, std::string name) {
        // The name is set by the function given to Add because OnBuilt already speaks it; set
        // afterwards, the first word would have no name.
        return object.Add<Speaker>([&](Speaker& speaker) { speaker.name = std::move(name); });
    }
    std::string Heard() { return std::exchange(heard, {}); }
};

TEST_F(SceneTest, CallsComponentsInOrder) {
    SceneObject& parent = scene.Make("parent");
    parent.SetActive(false);
    Speak(parent, "p");
    SceneObject& child = scene.Make("child", &parent);
    Speak(child, "c");
    EXPECT_EQ(Heard(), "p:built c:built ");
    parent.SetActive(true);
    EXPECT_EQ(Heard(), "p:first p:on c:first c:on ");
    test.engine.RunFrame();
    EXPECT_EQ(Heard(), "p:start c:start p:frame c:frame p:late c:late ");
    child.SetActive(false);
    parent.SetActive(false);
    // Switching the child on below an inactive parent is silent until the parent follows, and
    // :first isn't repeated then.
    child.SetActive(true);
    test.engine.RunFrame();
    parent.SetActive(true);
    EXPECT_EQ(Heard(), "c:off p:off p:on c:on ");
    // Destroy switches off at once, but :gone waits for the next frame.
    parent.Destroy();
    EXPECT_EQ(Heard(), "p:off c:off ");
    test.engine.RunFrame();
    EXPECT_EQ(Heard(), "p:gone c:gone ");
}

TEST_F(SceneTest, EnablingComesInPairsWhenACallbackSwitchesItsOwnObject) {
    SceneObject& object = scene.Make("object");
    object.SetActive(false);
    Speak(object, "a").reaction = [&](const std::string& what) {
        // The object is switched off while a is still being told :on, so a gets its :off and b
        // hears neither :first nor :on.
        if (what == ":on") object.SetActive(false);
    };
    Speak(object, "b");
    Heard();
    object.SetActive(true);
    EXPECT_EQ(Heard(), "a:first a:on a:off ");
    EXPECT_FALSE(object.IsActive());
}

TEST_F(SceneTest, ADestroyedChildLeavesAtOnceAndEveryReferenceToItTestsFalse) {
    SceneObject& parent = scene.Make("parent");
    SceneObject& child = scene.Make("child", &parent);
    const Ref<Speaker> speaker = &Speak(child, "c");
    const Ref<SceneObject> below = &scene.Make("below", &child);
    bool heldWhileSwitchedOff = false;
    speaker->reaction = [&](const std::string& what) {
        // During :off both references must still hold; they test false once Destroy has returned.
        if (what == ":off") heldWhileSwitchedOff = speaker && below;
    };
    child.Destroy();
    EXPECT_TRUE(heldWhileSwitchedOff);
    EXPECT_FALSE(speaker);
    EXPECT_FALSE(below);
    EXPECT_EQ(parent.ChildCount(), 0);
    EXPECT_FALSE(scene.Find("below"));
    Heard();
    SceneObject& other = scene.Make("other", &parent);
    Speak(other, "o");
    other.DestroyNow();
    EXPECT_EQ(Heard(), "o:built o:first o:on o:off o:gone ");
}

TEST_F(SceneTest, AFailingCallbackEndsOnlyItself) {
    int exceptions = 0;
    const LogListener listener([&](const LogLine& line) { exceptions += line.kind == LogKind::Exception; });
    SceneObject& object = scene.Make("object");
    // Set after the object came alive, so the throwing begins with :start and not with :built.
    Speak(object, "bad").reaction = [](const std::string&) { throw Error("broken"); };
    Speak(object, "good");
    Heard();
    test.engine.RunFrame();
    EXPECT_EQ(Heard(), "bad:start good:start bad:frame good:frame bad:late good:late ");
    EXPECT_GE(exceptions, 1);
}

TEST_F(SceneTest, FindsComponentsByInterfaceAndObjectsByPath) {
    struct Marker {
        virtual ~Marker() = default;
    };
    struct Marked : Component, Marker {};
    SceneObject& root = scene.Make("root");
    SceneObject& middle = scene.Make("middle", &root);
    SceneObject& leaf = scene.Make("leaf", &middle);
    leaf.Add<Marked>();
    EXPECT_TRUE(root.GetBelow<Marker>());
    middle.SetActive(false);
    EXPECT_FALSE(root.GetBelow<Marker>());
    EXPECT_TRUE(root.GetBelow<Marker>(true));
    EXPECT_EQ(root.Find("middle/leaf").Get(), &leaf);
    EXPECT_FALSE(root.Find("leaf"));
}

TEST_F(SceneTest, ReparentingKeepsTheNumbersOrThePlace) {
    SceneObject& a = scene.Make("a");
    a.GetTransform().SetLocalPosition({100, 50});
    a.GetTransform().SetLocalScale(2);
    a.GetTransform().SetLocalRotation(90);
    SceneObject& child = scene.Make("child");
    child.GetTransform().SetLocalPosition({10, 0});
    child.SetParent(&a);
    EXPECT_EQ(child.GetTransform().LocalPosition(), Vector3(10, 0));
    // The child's (10, 0) is doubled to (20, 0), turned by 90 degrees to (0, 20) and moved by
    // (100, 50), which gives (100, 70).
    EXPECT_LT((child.GetTransform().Position() - Vector3(100, 70)).Length(), 1e-3f);
    // True keeps the place in the world, so the local numbers take over the parent's scale 2 and
    // rotation 90.
    child.SetParent(nullptr, true);
    EXPECT_LT((child.GetTransform().LocalPosition() - Vector3(100, 70)).Length(), 1e-3f);
    EXPECT_FLOAT_EQ(child.GetTransform().LocalScale().x, 2);
    EXPECT_FLOAT_EQ(child.GetTransform().Rotation(), 90);
    EXPECT_THROW(a.SetParent(&a), ArgumentError);
}

TEST_F(SceneTest, ARectanglesSizeIsRightInsideTheActivatingCall) {
    SceneObject& canvas = scene.MakeRect("canvas");
    canvas.Rect().SetSizeDelta({1080, 1920});
    canvas.Rect().SetPivot({0, 0});
    canvas.GetTransform().SetLocalScale(0.5f);
    SceneObject& window = scene.MakeRect("window", &canvas);
    window.SetActive(false);
    window.Rect().Stretch(40, 100, 40, 20);
    Vector2 size;
    SceneObject& panel = scene.MakeRect("panel", &window);
    panel.Rect().SetAnchors({0, 1}, {1, 1});
    panel.Rect().SetSizeDelta({-100, 200});
    panel.Rect().SetPivot({0.5f, 1});
    Speak(panel, "p").reaction = [&](const std::string& what) {
        if (what == ":first") size = panel.Rect().Size();
    };
    window.SetActive(true);
    // The window is 1080 - 40 - 40 = 1000 wide and the panel 100 less. No frame has run, so the
    // size must be right within the call.
    EXPECT_EQ(size, (Vector2{900, 200}));
    Vector2 corners[4];
    panel.Rect().WorldCorners(corners);
    // Canvas units halve in the world. The panel spans 90 to 990 across and has its upper edge at
    // 1920 - 20 = 1900, hence 45, 495 and 950, and its height of 200 becomes 100.
    EXPECT_EQ(corners[0], (Vector2{45, 850}));
    EXPECT_EQ(corners[2], (Vector2{495, 950}));
    EXPECT_EQ(panel.GetTransform().Position(), Vector3(270, 950));
}

}  // namespace
}  // namespace hearth
