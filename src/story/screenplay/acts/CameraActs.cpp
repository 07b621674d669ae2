/*
 * Moves, zooms and shakes the view through the one CameraFocus of the game. Focus and zoom are
 * waited for, while an earthquake is begun and ended by two instant acts, so that others can be
 * played in between.
 */
#include "core/GameRegister.h"
#include "quests/rules/QuestScene.h"
#include "story/screenplay/ActParams.h"
#include "story/screenplay/ActText.h"
#include "story/screenplay/ScreenplayActFactory.h"
#include "story/screenplay/acts/ScreenplayCamera.h"
#include "ui/helpers/CameraFocus.h"

// The view moves, comes nearer, and shakes.
namespace hearth {

namespace {

CameraFocus& Camera() {
    return GameRegister::Get<CameraFocus>();
}

// To some people, or to the place of a quest.
class CameraFocusAct final : public WaitingScreenplayAct {
public:
    using WaitingScreenplayAct::WaitingScreenplayAct;

    Routine Execute(IScreenplayContext& context) override {
        // People come before a quest. With neither, at -1, the view stays and the act takes one
        // frame.
        if (params_.Characters)
            co_await FocusBetween(context, *params_.Characters, false);
        else if (params_.QuestId == -1)
            co_await NextFrame();
        else
            co_await GameRegister::Get<QuestScene>().FocusOn(params_.QuestId);
    }

private:
    // Read when the act is made, so a row that throws here is found while the tables are loaded
    // and not in the middle of a scene. Row belongs to the base class and is ready by then.
    const ActParams::CameraFocusParams params_ = ActParams::ParseCameraFocus(Row);
};

// To half the height that is to be seen; 0 leads back to where it was.
class CameraZoomAct final : public WaitingScreenplayAct {
public:
    using WaitingScreenplayAct::WaitingScreenplayAct;

    Routine Execute(IScreenplayContext&) override {
        // Hands on the camera's own routine instead of awaiting it. "-zoom 6 -time 0.5" gives
        // ZoomTo(6, 0.5); without flags it is ZoomTo(0, 1), the way back.
        return Camera().ZoomTo(static_cast<float>(ActText::GetAbsInt(Row.actParams, "-zoom", 0)),
                               ActText::GetAbsFloat(Row.actParams, "-time", 1));
    }
};

class EarthquakeBeginAct final : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;
    void Execute(IScreenplayContext&) override {
        // Only the presence of the flag counts, a value behind it is ignored.
        Camera().StartEarthquake(ActText::HasFlag(Row.actParams, "-vibrate"));
    }
};

class EarthquakeEndAct final : public InstantScreenplayAct {
public:
    using InstantScreenplayAct::InstantScreenplayAct;
    void Execute(IScreenplayContext&) override { Camera().StopEarthquake(); }
};

}  // namespace

IMPLEMENT_ACT(CameraFocus, CameraFocusAct)
IMPLEMENT_ACT(CameraZoom, CameraZoomAct)
IMPLEMENT_ACT(EarthquakeBegin, EarthquakeBeginAct)
IMPLEMENT_ACT(EarthquakeEnd, EarthquakeEndAct)

}  // namespace hearth
