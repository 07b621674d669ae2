/*
 * Reads XML layouts into templates, instantiates them and compares the living copies with what the
 * text says. Two small components serve as subjects: their described fields and methods are what
 * attributes may name, and their life cycle hooks write into one shared list. Text goes through
 * Templates, which notes what is wrong in a Mistakes list and keeps the result under a name, and
 * Instantiate makes copies of it. Layouts that include others are read after them, so that the
 * included name is already known.
 */
#include <gtest/gtest.h>

#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

// The described names are what an attribute is matched with, and case does not count: wood="pine"
// gives Wood::Pine, while "pin" only earns a suggestion.
enum class Wood { Oak, Pine };
BOOST_DESCRIBE_ENUM(Wood, Oak, Pine)

struct Hinge {
    Vector2 at;
    Color color;
    Ref<SceneObject> wall;
};
BOOST_DESCRIBE_STRUCT(Hinge, (), (at, color, wall))
IMPLEMENT_RECORD(Hinge)

namespace {

// Shared by all doors of the process, layouts and copies alike, so a test must clear it right
// before the step whose calls it compares.
std::vector<std::string> calls;

class Door : public Component {
    // Only what is listed here can be reached from a layout or is copied by Instantiate. Fields
    // are written there without their trailing underscore, so width_ is set by width="2.5".
    BOOST_DESCRIBE_CLASS(Door, (Component), (Open, Turn, Count), (),
                         (width_, wood_, hinges_, title_, ease_, next_, room_, onOpen_, onTurn_, doors_))
public:
    void Open() { ++opened; }
    void Turn(float degrees) { turned = degrees; }
    // Described only to have the wrong parameter: onTurn_ hands over a float, so a layout that
    // names Count there must be refused.
    void Count(int) {}

    // Left out of the description on purpose, as is turned: a copy starts again at 0 even if its
    // original has counted to 5.
    int opened = 0;
    float turned = 0;
    float width_ = 1;
    Wood wood_ = Wood::Oak;
    std::vector<Hinge> hinges_;
    std::string title_;
    Ease ease_;
    Ref<Door> next_;
    Ref<SceneObject> room_;
    Handler<> onOpen_;
    Handler<float> onTurn_;
    std::vector<Ref<Door>> doors_;

private:
    void OnBuilt() override { calls.push_back("built " + Object().Name()); }
    void OnFirstActive() override { calls.push_back("first " + Object().Name()); }
    void OnEnabled() override { calls.push_back("on " + Object().Name()); }
};

class Lamp : public Component {
    BOOST_DESCRIBE_CLASS(Lamp, (Component), (), (), (color_, door_))
public:
    Color color_;
    Ref<Door> door_;
};

HEARTHFOLD_COMPONENT(Door);
HEARTHFOLD_COMPONENT(Lamp);

struct LayoutTest : testing::Test {
    TestEngine engine;
    // Gathers over all reads of one test. A test that expects mistakes calls Templates directly,
    // since Read turns each of them into a failure.
    Mistakes mistakes;

    SceneObject& Read(const std::string& name, const std::string& xml) {
        const Ref<SceneObject> built = Templates::Get().Read(name, xml, mistakes);
        // ADD_FAILURE does not stop the test, so one run lists every mistake of the layout.
        for (const Mistakes::Mistake& mistake : mistakes.All()) ADD_FAILURE() << mistake.ToText();
        return *built;
    }
};

// One layout holds each kind of value: numbers, enums, colours, lists of records, references to
// objects and components, handlers and eases. Front names Back before Back is written, so
// references can only be resolved once the whole tree is there.
TEST_F(LayoutTest, FillsFieldsOfEveryKind) {
    const SceneObject& house = Read("house", R"(
        <Object name="House" stretch="10,20,30,40">
            <Door.Lamp name="Front" at="20,-5" size="140,60" anchor="top left" wood="pine" width="2.5" color="#ff000080"
                  next="#Back" room="#House" onOpen="#Back.Open" onTurn="Turn" doors="#Front #Back" ease="OutBack">
                <hinges><item at="1,2" color="#00ff00" wall="#House"/><item at="3,4"/></hinges>
            </Door.Lamp>
            <Object name="Inside" active="no">
                <Door name="Back" title="a &amp; b" scale="0.5">
                    <with.Lamp color="#ff0000"/><with.Lamp color="#00ff00"/>
                </Door>
            </Object>
        </Object>)");
    // Drops whatever reading the layout has recorded, so that only the calls made by Instantiate
    // are compared below.
    calls.clear();
    SceneObject& copy = Instantiate(house);
    Door& front = *copy.GetBelow<Door>();
    Door& back = *copy.Find("Inside/Back")->Get<Door>();
    EXPECT_EQ(front.Rect().AnchorMin(), (Vector2{0, 1}));
    EXPECT_EQ(front.Rect().Size(), (Vector2{140, 60}));
    // The insets 10 and 30 take 40 off the width, 20 and 40 take 60 off the height. The middle
    // moves by (10 - 30) / 2 = -10 and (20 - 40) / 2 = -10.
    EXPECT_EQ(copy.Rect().SizeDelta(), (Vector2{-40, -60}));
    EXPECT_EQ(copy.Rect().AnchoredPosition(), (Vector2{-10, -10}));
    EXPECT_EQ(front.wood_, Wood::Pine);
    EXPECT_EQ(front.width_, 2.5f);
    // The reference has to lead to the door in this copy, not to the one in the template it was
    // made from.
    EXPECT_EQ(front.next_, Ref(&back));
    EXPECT_EQ(front.room_, Ref(&copy));
    ASSERT_EQ(front.hinges_.size(), 2u);
    EXPECT_EQ(front.hinges_[0].wall, Ref(&copy));
    EXPECT_EQ(front.doors_[1], Ref(&back));
    EXPECT_EQ(back.title_, "a & b");
    // Back lies below the inactive Inside, yet with true both of its lamps are found, in the order
    // in which they were written.
    const auto lamps = back.Object().GetAllBelow<Lamp>(true);
    ASSERT_EQ(lamps.size(), 2u);
    EXPECT_EQ(lamps[1]->color_, (Color{0, 1, 0, 1}));
    // onOpen was given as "#Back.Open" and reaches the other door, onTurn as plain "Turn" and
    // reaches the door that holds it.
    front.onOpen_();
    front.onTurn_(90);
    EXPECT_EQ(back.opened, 1);
    EXPECT_EQ(front.turned, 90);
    // Every object is built, but Back stands below an inactive object and so gets neither its
    // first activation nor its enabling.
    EXPECT_EQ(calls, (std::vector<std::string>{"built Front", "built Back", "first Front", "on Front"}));
}

TEST_F(LayoutTest, TellsEveryMistakeWithItsLine) {
    struct Case {
        const char* line;
        const char* message;
    };
    // Each entry makes exactly one mistake. A suggestion appears only where a name is close:
    // "widht" leads to "width", but Lamp has nothing like "width". The layout is itself read as
    // "wrong", so template="wrong" would contain itself.
    const Case cases[] = {
        {R"(<Dor/>)", R"(there is no component "Dor", did you mean "Door"?)"},
        {R"(<Door widht="1"/>)", R"(Door has no field "widht", did you mean "width"?)"},
        {R"(<Door><with.Lamp width="1"/></Door>)", R"(Lamp has no field "width")"},
        {R"(<Door width="1" width="2"/>)", "width is set twice"},
        {R"(<Door width="1,5"/>)", R"(width: "1,5" is no number)"},
        {R"(<Door wood="pin"/>)", R"(wood: "pin" is no Wood, did you mean "Pine"?)"},
        {R"(<Door ease="Fast"/>)", R"(ease: "Fast" is not an ease like OutBack, or points like 0,0 0.6,1.2 1,1)"},
        {R"(<Lamp color="#ff00"/>)", R"(color: "#ff00" is not a colour like #ffcc00 or #ffcc0080)"},
        {R"(<Lamp door="#Nobody"/>)", R"(door: there is no object "Nobody")"},
        {R"(<Lamp door="#Root"/>)", R"(door: "#Root" has no Door)"},
        {R"(<Lamp door="#Twin"/>)",
         R"(door: several objects are called "Twin": name the one above it too, like Top/Icon)"},
        {R"(<Lamp door="Twin"/>)", R"(door: there is no layout "Twin"; an object of this one is called #Twin)"},
        {R"(<Door onOpen="Close"/>)", R"(onOpen: there is no handler "Close")"},
        {R"(<Door onOpen="#Root.Open"/>)", R"(onOpen: there is no handler "#Root.Open")"},
        {R"(<Door onTurn="Count"/>)", R"(onTurn: "Count" needs a int, which this doesn't give)"},
        {R"(<Door><hinges><item at="1"/></hinges></Door>)", R"(at: "1" is not two numbers like 20,-5)"},
        {R"(<Door><hinges><item in="1"/></hinges></Door>)", R"(Hinge has no field "in")"},
        {R"(<Object anchor="up"/>)", R"(anchor: "up" is not a place like "top left", "wide bottom", "fill" or 0.5,1)"},
        {R"(<Object rect="no" size="5"/>)", "size: Object is no rectangle"},
        {R"(<Object Sign.width="5"/>)", R"(there is no object "Sign")"},
        {R"(<Object><Part name="Sign"/></Object>)", R"(there is no object "Sign")"},
        {R"(<Object template="nothing"/>)", R"(there is no layout "nothing", or it contains itself)"},
        {R"(<Object template="wrong"/>)", R"(there is no layout "wrong", or it contains itself)"},
        {R"(<Object>Hello</Object>)", R"(the text "Hello" stands in no attribute)"},
    };
    std::string xml = "<Object name='Root'><Door name='Twin'/><Door name='Twin'/>";
    for (const Case& each : cases) xml += std::string("\n") + each.line;
    // The last element is spread over several lines to show that a mistake is told with the line
    // of its attribute, not of its tag.
    Templates::Get().Read("wrong", xml + "\n<Object\n  active='no'\n  at='x'/></Object>\n<Object/>", mistakes);
    std::vector<std::string> found, expected;
    for (const Mistakes::Mistake& mistake : mistakes.All()) found.push_back(mistake.ToText());
    int line = 1;
    for (const Case& each : cases) expected.push_back("wrong.xml:" + std::to_string(++line) + ": " + each.message);
    expected.push_back("wrong.xml:" + std::to_string(line + 3) + R"(: at: "x" is not a place like 20,-5)");
    expected.push_back("wrong.xml:" + std::to_string(line + 4) +
                       ": this stands outside of the file's outermost element");
    // Compared as whole lists, so a wrong order or a second message caused by the same mistake
    // fails too.
    EXPECT_EQ(found, expected);
}

// The piece fails once by an unknown component and once by a tag that is never closed. Whoever
// includes it cannot know its fields or parts, so width, Light.color or #Entry must not be
// reported there as well.
TEST_F(LayoutTest, OfAFaultyPieceOthersSayNothing) {
    for (const char* const piece : {"<Dor name='Piece'><Lamp name='Light'/></Dor>", "<Door name='Piece'>"}) {
        // The list would otherwise still hold the two mistakes of the first round.
        mistakes = {};
        Templates::Get().Read("piece", piece, mistakes);
        // Only color="red" is wrong by itself here; everything else hangs on the broken piece.
        Templates::Get().Read("house", R"(
            <Door template="piece" next="#Entry" width="3" Light.color="#ff0000" onOpen="#Entry.Open">
                <Object template="piece" name="Entry" wood="Pine"><Part name="Light" active="no"/></Object>
                <Lamp door="#Entry" color="red"/>
            </Door>)",
                              mistakes);
        Templates::Get().Read("street", "<Object><Lamp door='house'/><Object template='house' width='4'/></Object>",
                              mistakes);
        ASSERT_EQ(mistakes.All().size(), 2u) << piece;
        // house.xml comes first although piece.xml was read before it, so the list is not in the
        // order of reading.
        EXPECT_EQ(mistakes.All()[0].file, "house.xml") << "what is wrong there is told all the same";
        EXPECT_EQ(mistakes.All()[1].file, "piece.xml");
    }
}

// Values are laid over each other: the template's own first, then those of the place that includes
// it. "Lower.color" reaches a named part inside, and Part opens an existing child to change it or
// add to it.
TEST_F(LayoutTest, TemplatesAreIncludedWithOtherValues) {
    Read("knob", "<Lamp name='Knob' color='#0000ff'/>");
    Read("door", R"(
        <Door name="Door" width="3" next="#Door" onOpen="Open">
            <Object name="Body"><Object template="knob" name="Upper"/><Object template="knob" name="Lower"/></Object>
        </Door>)");
    const SceneObject& street = Read("street", R"(
        <Object name="Street">
            <Door template="door" name="First" width="4" Lower.color="#ff0000"/>
            <Object template="door" name="Second" Upper.color="#ff0000">
                <Part name="Body" at="0,7"><Door name="Flap" next="#Second"/><Lamp name="Upper"/></Part>
            </Object>
            <Lamp name="Light" door="#First" Lamp.color="#00ff00"/>
        </Object>)");
    SceneObject& copy = Instantiate(street);
    Door& first = *copy.Find("First")->Get<Door>();
    Door& second = *copy.Find("Second")->Get<Door>();
    // First, Second and the added Flap. Second is written as a plain Object and has its Door from
    // the template.
    EXPECT_EQ(copy.GetAllBelow<Door>().size(), 3u);
    EXPECT_EQ(first.width_, 4);
    EXPECT_EQ(second.width_, 3);
    EXPECT_EQ(first.Object().Find("Body/Upper")->Get<Lamp>()->color_, (Color{0, 0, 1, 1}));
    EXPECT_EQ(first.Object().Find("Body/Lower")->Get<Lamp>()->color_, (Color{1, 0, 0, 1}));
    EXPECT_EQ(second.Object().Find("Body/Upper")->Get<Lamp>()->color_, (Color{1, 0, 0, 1}))
        << "the template's part is meant, not what was put into it";
    EXPECT_EQ(second.next_, Ref(&second)) << "a template's own references lead into each of its copies";
    EXPECT_EQ(second.Object().Find("Body/Flap")->Get<Door>()->next_, Ref(&second));
    EXPECT_EQ(copy.Find("Light")->Get<Lamp>()->door_, Ref(&first));
    // The outermost object has no name of its own here, so it takes the layout's name rather than
    // "Door" from the template.
    EXPECT_EQ(Read("alley", "<Object template='door'/>").Name(), "alley") << "pools are found by this name";
    second.onOpen_();
    EXPECT_EQ(second.opened, 1);
    EXPECT_EQ(first.opened, 0);
}

// The original is a changed instance, not a template. References inside the copied tree must move
// over to the copy, those that lead out of it must stay as they are.
TEST_F(LayoutTest, CopiesOfTheLivingPointIntoThemselvesOrOut) {
    Read("pair", "<Object name='Pair'><Door name='A' next='#B'/><Door name='B' next='#A'/></Object>");
    SceneObject& shelf = Scene::Get().MakeRect("Shelf");
    shelf.Rect().SetAnchoredPosition({100, 0});
    Door& outside = shelf.Add<Door>();
    SceneObject& pair = Instantiate(*Templates::Get().Find("pair"), &shelf);
    Door& a = *pair.Find("A")->Get<Door>();
    // a.next_ is B, so from here on B leads out of the pair while A still leads to B.
    a.next_->next_ = &outside;
    a.next_->SetEnabled(false);
    a.Object().SetActive(false);
    a.opened = 5;
    pair.GetTransform().SetLocalPosition({3, 0});

    SceneObject& place = Scene::Get().MakeRect("Place");
    SceneObject& moved = Instantiate(pair, &place, {.keepPlace = true});
    const Door& copy = *moved.Find("A")->Get<Door>();
    EXPECT_EQ(copy.next_, moved.Find("B")->Get<Door>());
    EXPECT_EQ(copy.next_->next_, Ref(&outside));
    EXPECT_FALSE(copy.next_->IsEnabled());
    EXPECT_FALSE(copy.Object().IsSelfActive());
    EXPECT_EQ(copy.opened, 0) << "only described fields are copied";
    // With keepPlace the world position stays: 100 of the shelf plus 3 of its own. Without it the
    // local 3 is kept, and Place adds nothing to that.
    EXPECT_EQ(moved.GetTransform().Position(), Vector3(103, 0));
    EXPECT_EQ(Instantiate(pair, &place).GetTransform().Position(), Vector3(3, 0));

    // Given a component, Instantiate copies its whole object and returns the matching component of
    // the copy.
    Door& same = Instantiate(*a.next_, nullptr, {.setUp = [](SceneObject& object) { object.SetName("Late"); }});
    EXPECT_EQ(same.Object().Name(), "Late");
    EXPECT_EQ(same.Object().Parent(), nullptr);
}

TEST_F(LayoutTest, ADestroyedTemplateLeavesItsCopies) {
    Read("room", "<Object name='Room'><Door name='Door' next='#Door'/></Object>");
    SceneObject& copy = Instantiate(*Templates::Get().Find("room"));
    Templates::Get().Find("room")->DestroyNow();
    // The frame runs between destruction and check, so that clean-up put off until then would show
    // as well.
    engine.engine.RunFrame(0.1);
    EXPECT_TRUE(copy.GetBelow<Door>()->next_);
}

}  // namespace

}  // namespace hearth
