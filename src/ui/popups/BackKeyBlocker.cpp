/*
 * Puts an action that does nothing at the end of the back key's list while the component is
 * enabled, so that the key stops there.
 */
#include "ui/popups/BackKeyBlocker.h"

#include "core/GameRegister.h"
#include "engine/content/ComponentType.h"
#include "ui/popups/BackActionRegistry.h"

namespace hearth {

HEARTHFOLD_COMPONENT(BackKeyBlocker);

void BackKeyBlocker::OnEnabled() {
    GameRegister::Get<BackActionRegistry>().Register({this, &BackKeyBlocker::Ignore});
}

void BackKeyBlocker::OnDisabled() {
    GameRegister::Get<BackActionRegistry>().Unregister({this, &BackKeyBlocker::Ignore});
}

}  // namespace hearth
