/*
 * Restarts a particle system in a routine that lives from enabling to disabling.
 */
#include "ui/helpers/VfxLooping.h"

#include "engine/base/Random.h"
#include "engine/content/ComponentType.h"
#include "engine/draw/ParticleSystem.h"

namespace hearth {

HEARTHFOLD_COMPONENT(VfxLooping);

void VfxLooping::OnEnabled() {
    particleObject->Get<ParticleSystem>()->Stop();
    StartRoutine(Replay());
}

Routine VfxLooping::Replay() {
    co_await Seconds(offsetTime);
    while (true) {
        particleObject->Get<ParticleSystem>()->Play();
        // Counted from the start of playing, so the visible pause is shorter by the effect's own
        // length.
        co_await Seconds(Random::Get().Float(minCycleTime, maxCycleTime));
    }
}

}  // namespace hearth
