/*
 * Decides whether the next gift marathon may begin and asks the server for it. The last marathon
 * stays in the profile after its expiry: its id leads to the configuration, and its expiry time is
 * where the pause starts. GenerateMarathon doesn't ask CanGenerateMarathon, so that is up to the
 * caller.
 */
#include "events/rules/GiftMarathonService.h"

#include "board/rules/UnlockConditionChecker.h"
#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "core/time/DurationFormatter.h"
#include "data/model/PlayerProfile.h"
#include "data/model/ServerClock.h"
#include "data/resources/ResourceManager.h"
#include "data/store/PlayerProfileRepository.h"
#include "data/sync/AskServer.h"
#include "engine/base/Log.h"
#include "engine/record/LogText.h"
#include "notices/PurchaseErrorMessages.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

GiftMarathonService::GiftMarathonService()
    : profile_(GameRegister::Get<PlayerProfile>()), clock_(GameRegister::Get<ServerClock>()) {}

bool GiftMarathonService::IsMarathonActive() const {
    const Shared<GiftMarathonStructure>& marathon = profile_.giftMarathon;
    return marathon && clock_.Now() < marathon->expiryTime && !marathon->visibleSteps.empty();
}

Maybe<GiftMarathonConfigRecord> GiftMarathonService::Config() const {
    if (!profile_.giftMarathon) return {};
    return GameRegister::Get<ResourceManager>().GetGiftMarathon(profile_.giftMarathon->id);
}

bool GiftMarathonService::HasSixSteps() const {
    const Maybe<GiftMarathonConfigRecord> config = Config();
    return config && config->visibleSteps == 6;
}

bool GiftMarathonService::CanGenerateMarathon() const {
    const Shared<GiftMarathonStructure>& last = profile_.giftMarathon;
    // Without an earlier marathon there is no pause to wait for; the triggers of the first one
    // decide alone.
    if (!last) {
        const auto first = GameRegister::Get<ResourceManager>().GetGiftMarathon(GameSettings::FirstGiftMarathonId);
        return first && UnlockConditionChecker::AllMet(first->triggers);
    }
    const Maybe<GiftMarathonConfigRecord> config = Config();
    if (IsMarathonActive() || !config) return false;
    LogMessage(">>>>>>MARATHON CD=" +
               DurationFormatter::FormatShort(last->expiryTime + config->marathonCooldown - clock_.Now()));
    // With an expiry at 1000 and a cooldown of 600, the next may begin from 1600 on. The pause
    // counts from the expiry even when no steps are left before it, so being quick doesn't bring
    // the next one sooner.
    return !config->nextMarathonName.empty() && clock_.Now() >= last->expiryTime + last->cooldown;
}

void GiftMarathonService::GenerateMarathon() {
    const auto begin = [this](const GiftMarathonResponse& response) {
        if (!response.IsOk()) return PurchaseErrorMessages::ShowError(response.ResultCode());
        profile_.giftMarathon = response.giftMarathonStructure;
        if (profile_.giftMarathon) LogMessage(">>>>>>MarathonGenerated=" + LogText(*profile_.giftMarathon));
        if (response.productsCatalogStructure) profile_.ApplyProductsCatalog(*response.productsCatalogStructure);
        // Saved before Begun is raised, so its listeners already find the new marathon and its
        // products in the profile.
        GameRegister::Get<PlayerProfileRepository>().Save();
        Begun.Raise();
    };
    LogMessage(">>>>>>TryGenerateMarathon");
    // Begun doesn't follow when the server refuses or the request fails, so a listener must not
    // rely on getting both.
    Beginning.Raise();
    AskServer<GiftMarathonResponse>(MakeShared<GiftMarathonRequest>(), begin,
                                    [](ServerResultCode code) { PurchaseErrorMessages::ShowError(code); });
}

}  // namespace hearth
