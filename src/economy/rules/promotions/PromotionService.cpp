/*
 * Decides when to ask the player for a visit outside the game, and hands over the present for it.
 * The button and the question both depend on IsOffered, and so on a reward that GetReward still
 * finds; the stored level matters to the question alone. Start syncs, opens the page, settles the
 * question and claims. Energy regeneration is paused from Start until the claim has ended, so each
 * way out has to resume it.
 */
#include "economy/rules/promotions/PromotionService.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/model/PlayerProfile.h"
#include "data/platform/PlatformServices.h"
#include "data/sync/ProgressSyncService.h"
#include "economy/rules/EnergyService.h"
#include "economy/rules/PaymentController.h"
#include "engine/sound/Sounds.h"
#include "engine/system/Preferences.h"
#include "net/NetworkMonitor.h"
#include "notices/LoadingOverlay.h"
#include "notices/PurchaseErrorMessages.h"
#include "notices/ShopScreens.h"

namespace hearth {

namespace {

// Stored in place of a level. It has to be compared before the levels are, because any player's
// level would be above it.
constexpr int Done = -1;

PlayerProfile& Player() {
    return GameRegister::Get<PlayerProfile>();
}
void PauseEnergy(bool isPaused) {
    GameRegister::Get<EnergyRegenService>().Paused = isPaused;
}

}  // namespace

Shared<ProductStructure> PromotionService::GetReward() const {
    const auto section = Player().GetCatalogSection(CatalogSectionId::Default);
    const auto product = section ? section->ProductOfType(reward_) : nullptr;
    // A sold-out product counts as none, which hides the button and the question together.
    return product && !product->IsSoldOut() ? product : nullptr;
}

int PromotionService::RewardCount() const {
    const auto reward = GetReward();
    const auto award = reward ? reward->FirstAward() : Maybe<GenericAwardStructure>();
    return award ? award->count : 0;
}

bool PromotionService::IsLevelReached() const {
    return Player().Level() >= RequiredLevel();
}

bool PromotionService::IsOffered() const {
    return !IsOver() && GetReward() && GameRegister::Get<NetworkMonitor>().IsServerReachable();
}

bool PromotionService::IsButtonAvailable() const {
    return IsLevelReached() && IsOffered();
}

bool PromotionService::IsTimeToAsk() const {
    // Until something is stored, the required level stands in. With 12 stored, the question waits
    // for a player of level 12.
    const int level = Preferences::Get().Int(preference_, RequiredLevel());
    return level != Done && Player().Level() >= level && IsOffered();
}

void PromotionService::AskFrom(int level) {
    Preferences::Get().SetInt(preference_, level);
    Preferences::Get().Save();
}

void PromotionService::AskAtNextLevel() {
    // A settled question must stay settled, and writing a level over Done would open it again.
    // Otherwise a player of level 7 is next asked at 8.
    if (Preferences::Get().Int(preference_) != Done) AskFrom(Player().Level() + 1);
}

void PromotionService::NeverAsk() {
    AskFrom(Done);
}

void PromotionService::Start() {
    GameRegister::Get<LoadingOverlay>().ShowFaded(1, 1);
    PauseEnergy(true);
    const auto go = [this] {
        GameRegister::Get<LoadingOverlay>().Hide();
        OpenPage();
        // Settled before the claim is answered, so a failed claim doesn't bring the question back.
        // The button doesn't look at the preference and stays as long as the reward does.
        NeverAsk();
        Claim();
    };
    // Nothing has been opened or settled at this point, so the question can come again.
    const auto fail = [](ServerResultCode code) {
        GameRegister::Get<LoadingOverlay>().Hide();
        PauseEnergy(false);
        PurchaseErrorMessages::ShowError(code);
    };
    GameRegister::Get<ProgressSyncService>().SyncIfNeedAndThen(go, fail);
}

// Nobody knows what the player does outside.
void PromotionService::Claim() {
    const Shared<ProductStructure> reward = GetReward();
    // Without a reward there is no purchase whose callbacks could resume the energy, so it is
    // resumed here.
    if (!reward) return PauseEnergy(false);
    GameRegister::Get<PaymentController>().PurchaseProduct({.product = reward,
                                                            .priceKind = AssetKind::FREE,
                                                            .showsAwards = true,
                                                            .onSuccess =
                                                                [](const PurchaseResponse& response) {
                                                                    Sounds::Get().Play("Purchase");
                                                                    // The order sets showsAwards, which leaves it to
                                                                    // this call to show them.
                                                                    GameRegister::Get<ShopScreens>().ShowBought(
                                                                        response.awards);
                                                                    PauseEnergy(false);
                                                                },
                                                            .onError =
                                                                [](ServerResultCode code) {
                                                                    PurchaseErrorMessages::ShowError(code);
                                                                    PauseEnergy(false);
                                                                }});
}

int RateAppService::RequiredLevel() const {
    return GameSettings::RateAppPopupLevel;
}
void RateAppService::OpenPage() const {
    GameRegister::Get<PlatformServices>().OpenStorePage();
}

int CrossPromoService::RequiredLevel() const {
    return GameSettings::CrossPromoPopupLevel;
}
bool CrossPromoService::IsOver() const {
    // The level alone decides, whether or not the player has rated the game.
    return GameRegister::Get<RateAppService>().IsLevelReached();
}
void CrossPromoService::OpenPage() const {
    GameRegister::Get<PlatformServices>().OpenCrossPromotion();
}

}  // namespace hearth
