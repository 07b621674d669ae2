/*
 * Plays a whole page of widgets from a script of touches and keys, then looks at the state the
 * page is left in. The script and the engine advance in turn, one step and one frame, so that
 * drags and animations get the time they need.
 */
#include <gtest/gtest.h>

#include "TestInterface.h"
#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/ui/InputScript.h"
#include "engine/ui/TextField.h"
#include "engine/ui/Toggle.h"

namespace hearth {
namespace {

// The page of samples, played with fingers and keys.
TEST(ToolkitTest, ThePageOfSamplesCanBePlayedWith) {
    TestInterface test{{540, 960}};
    SceneObject& page = Instantiate(*Templates::Get().Find("toolkit"), test.canvas);
    test.engine.RunFor(1);
    // The closing wait gives the popup time to shrink after Take was tapped; without it the last
    // check would come too early.
    InputScript script(R"(
        drag Rose 680,528 0.3
        drag Orders 540,1700 0.2
        tap Name
        type Katy
        tap Music/Switch
        tap Take
        wait 1)",
                       "script", nullptr);
    while (script.Step()) test.engine.RunFrame(1.0 / 60);

    const Ref<SceneObject> board = page.Find("Board");
    EXPECT_TRUE(board->Child(4).Find("Rose")) << "it lies in the slot over which it was let go";
    EXPECT_EQ(board->Child(2).ChildCount(), 0);
    // The drag has to scroll the rows, while their cells are reused and don't grow in number.
    const Ref<SceneObject> rows = page.Find("Workshop/Body/Orders/Rows");
    EXPECT_LE(rows->ChildCount(), 5) << "a hundred rows share a few cells";
    EXPECT_GT(rows->Rect().AnchoredPosition().y, 100);
    EXPECT_EQ(page.Find("Workshop/Body/Left/Name")->Get<TextField>()->GetText(), "Katy");
    EXPECT_TRUE(page.Find("Workshop/Body/Right/Music/Switch")->Get<Toggle>()->IsOn());
    EXPECT_LT(page.Find("Reward/Popup")->GetTransform().LocalScale().x, 0.3f) << "taken, it closes";
}

}  // namespace
}  // namespace hearth
