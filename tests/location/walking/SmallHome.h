#pragma once

#include "engine/content/Instantiate.h"
#include "engine/content/Templates.h"
#include "location/walking/GridSurfacesSystem.h"
#include "location/walking/NavGridNavigation.h"
#include "tests/engine/frame/TestEngine.h"

namespace hearth {

// A hall, a kitchen behind it that lies two units higher, and a cellar without a free cell. Katy stands in the hall,
// where a wall leaves a gap at its right end.
//
//     kitchen   x 0 to 8, y 10 to 16    joined at 2,10 with
//     hall      x 0 to 8, y 0 to 8      at 2,7; the wall stands at y 4
//     cellar    x 20 to 24, y 0 to 4
struct SmallHome {
    explicit SmallHome(std::string_view more = {}) {
        Mistakes mistakes;
        const std::string layout = R"(
            <IsoWorld rect="no">
                <GridSurfacesSystem name="System" surfaces="#Hall #Kitchen #Cellar">
                    <surfaceLinks>
                        <link startSurface="#Hall" startPoint="2,7" endSurface="#Kitchen" endPoint="2,0"/>
                        <link startSurface="#Hall" startPoint="7,7" endSurface="#Cellar" endPoint="0,0"/>
                    </surfaceLinks>
                </GridSurfacesSystem>
                <IsoObject.IsoBox name="Hall" corner="0,0,0" box="8,8,4"><with.NavGridSurface/></IsoObject.IsoBox>
                <IsoObject.IsoBox name="Kitchen" corner="0,10,2" box="8,6,4"><with.NavGridSurface/></IsoObject.IsoBox>
                <IsoObject.IsoBox name="Cellar" corner="20,0,0" box="4,4,4"><with.NavGridSurface/></IsoObject.IsoBox>
                <IsoObject name="Wall" corner="0,4,0" box="6,1,3"/>
                <IsoObject name="Coal" corner="20,0,0" box="4,4,2"/>
                <IsoObject.NavGridAgent.NavGridNavigation name="Katy" layer="8" corner="1,1,0" box="1,1,4" speed="3.5"/>
                )" + std::string(more) +
                                   "</IsoWorld>";
        const Ref<SceneObject> home = Templates::Get().Read("small_home", layout, mistakes);
        EXPECT_TRUE(mistakes.All().empty());
        root = &Instantiate(*home);
        system = root->GetBelow<GridSurfacesSystem>();
        navigation = root->GetBelow<NavGridNavigation>();
        agent = root->GetBelow<NavGridAgent>();
    }
    NavGridSurface& Surface(const char* name) { return *root->Find(name)->Get<NavGridSurface>(); }

    TestEngine test;
    Ref<SceneObject> root;
    Ref<GridSurfacesSystem> system;
    Ref<NavGridNavigation> navigation;
    Ref<NavGridAgent> agent;
};

}  // namespace hearth
