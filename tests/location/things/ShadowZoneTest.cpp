/*
 * Shades one table through three zones and reads the result from the tint of its CanvasGroup. The
 * steps build on one another: a switched zone, one that lightens and one that darkens come into
 * play in turn, so moving a step changes what the later lines should expect.
 */
#include "location/things/ShadowZone.h"

#include <gtest/gtest.h>

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "engine/ui/CanvasGroup.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

TEST(ShadowZone, DarkensItsThings) {
    TestEngine test;
    Mistakes mistakes;
    const Ref<SceneObject> layout = Templates::Get().Read("corner", R"(
        <Object rect="no">
            <ShadowZone name="Quest" objectsForShading="#Table"/>
            <ShadowZone name="Night" objectsForShading="#Table" type="StaticEnable" active="no"/>
            <ShadowZone name="Day" objectsForShading="#Table" type="StaticDisable" active="no"/>
            <Object name="Table"/>
        </Object>)",
                                                          mistakes);
    ASSERT_TRUE(mistakes.All().empty());
    SceneObject& corner = Instantiate(*layout);
    // A table without a CanvasGroup counts as light, and the group is looked up afresh on each
    // call.
    const auto isDark = [&] {
        const auto group = corner.Find("Table")->Get<CanvasGroup>();
        return group && group->Tint().r < 0.5f;
    };
    const auto set = [&](const char* zone, bool isOn) { corner.Find(zone)->Get<ShadowZone>()->SetShadow(isOn); };
    EXPECT_FALSE(isDark());
    set("Quest", true);
    EXPECT_TRUE(isDark());
    corner.Find("Day")->SetActive(true);
    EXPECT_FALSE(isDark());
    corner.Find("Night")->SetActive(true);
    EXPECT_TRUE(isDark());
    set("Night", false);
    EXPECT_TRUE(isDark()) << "only a quest's own zone can be switched";
    set("Quest", false);
    // Night and Day are both still active here: with Quest gone, the darkening zone no longer
    // outweighs the lightening one.
    EXPECT_FALSE(isDark());
}

}  // namespace hearth
