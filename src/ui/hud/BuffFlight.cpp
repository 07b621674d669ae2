/*
 * Shows a buff as a reward cell that grows at its starting place, stays 1.4 seconds for reading,
 * then shrinks while it flies to its target for half a second. On landing the cell goes back to
 * its pool, the target gets a punch and onFinish is called.
 */
#include "ui/hud/BuffFlight.h"

#include "core/Wait.h"
#include "engine/scene/TransformTweens.h"
#include "protocol/record/ProfilePartRecords.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/UiUtils.h"
#include "ui/hud/CurrencyFlight.h"
#include "ui/hud/Hud.h"
#include "ui/hud/TopMenu.h"
#include "ui/widgets/CommonRewardCell.h"

namespace hearth {

namespace {

constexpr double ReadingSeconds = 1.4, FlightSeconds = 0.5;

}  // namespace

SceneObject& BuffFlight::TargetOf(int buffId) {
    if (buffId != static_cast<int>(BuffKind::DoublingEventCurrency))
        return TopMenu::Get().energyIconTransform->Object();
    return Hud::Get().PlaceOfRacePoints();
}

void BuffFlight::Start(const GenericAwardStructure& award, Vector3 start, Action onFinish) {
    CurrencyFlight::PlayDropSound(award.assetKind);
    const Ref<SceneObject> picture =
        GuiConfigsInfo::Instance().Vfx.Spawn("BuffFlying", start, *Hud::Get().Object().Parent());
    picture->Get<CommonRewardCell>()->Init(award);
    ScaleTo(picture->GetTransform(), 1, 0.4).With(EaseKind::OutBack).Start();
    const auto fly = [=] {
        // Looked up at take-off, not in Start, so the flight heads for the place that is valid
        // after the reading pause.
        const Ref<SceneObject> target = &TargetOf(award.itemId);
        const auto land = [=] {
            picture->Get<PooledObject>()->Return();
            // The target may vanish during the flight; the landing then still finishes without the
            // punch.
            if (target) UiUtils::Punch(target->GetTransform());
            onFinish.CallIfAlive();
        };
        ScaleTo(picture->GetTransform(), 0.4f, FlightSeconds).Start();
        CurrencyFlight::FlyCurrency(*picture, start, target->GetTransform().Position(), FlightSeconds, land);
    };
    Wait::ForSeconds(ReadingSeconds, {picture.Get(), fly});
}

}  // namespace hearth
