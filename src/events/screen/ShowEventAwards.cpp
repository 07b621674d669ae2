/*
 * Plays a sound and shows the awards in a popup; when that is done, they go on to the shop screens
 * and the caller is told.
 */
#include "events/screen/ShowEventAwards.h"

#include "board/screen/rewards/PurchaseRewardsPopup.h"
#include "core/GameRegister.h"
#include "engine/sound/Sounds.h"
#include "notices/ShopScreens.h"
#include "ui/popups/Windows.h"

namespace hearth {

void ShowEventAwards(const std::vector<GenericAwardStructure>& awards, Ref<Transform> origin, bool liftsTopBar,
                     Action onClosed) {
    Sounds::Get().Play("NewLevel");
    // Holds its own copy of the awards, since it can run after the caller's list is gone.
    const auto end = [awards, onClosed = std::move(onClosed)] {
        GameRegister::Get<ShopScreens>().ShowAtOnce(awards);
        onClosed.CallIfAlive();
    };
    Windows::Find<PurchaseRewardsPopup>()->Show(awards, end, liftsTopBar, true, origin);
}

}  // namespace hearth
