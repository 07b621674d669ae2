/*
 * Tints a room while enabled, and takes the tint back to white within 0.6 seconds once disabled.
 */
#include "location/scene/Dust.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(Dust);

void Dust::OnEnabled() {
    brightening_.Stop();
    if (room_) room_->SetTint(tint_);
}

void Dust::OnDisabled() {
    if (!room_) return;
    // Runs on the room, because this component is just being disabled.
    brightening_ = Progress(*room_, 0.6, [room = room_, dull = tint_](float share) {
                       room->SetTint(Lerp(dull, White, share));
                   }).Start();
}

}  // namespace hearth
