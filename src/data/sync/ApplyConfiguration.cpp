#include "data/sync/ApplyConfiguration.h"

#include <variant>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Text.h"
#include "protocol/message/ConfigsPush.h"

namespace hearth {

namespace {

using Settings = GameSettings;
using Resources = ResourceManager;

// Which named parameter of the configuration is which setting. A flag is a whole number, and 1 means yes.
const std::pair<const char*, std::variant<bool*, int*, std::string*, int Resources::*, float Resources::*>>
    parameters[] = {
        {"energy.restore.period", &Settings::EnergyRestorePeriod},
        {"bubble.price.multiplier", &Resources::BubblePriceMultiplier},
        {"wheel.price.increment", &Resources::WheelPriceIncrement},
        {"wheel.reward.multiplier", &Resources::WheelRewardMultiplier},
        {"energy.price.multiplier", &Resources::EnergyPriceMultiplier},
        {"IsInterstitialEnabled", &Settings::IsInterstitialEnabled},
        {"InterstitialLevelStart", &Settings::InterstitialLevelStart},
        {"InterstitialCooldownAfterRewarded", &Settings::InterstitialCooldownAfterRewarded},
        {"InterstitialCooldownAfterInterstitial", &Settings::InterstitialCooldownAfterInterstitial},
        {"IsInterstitialOnQuestStageStartEnabled", &Settings::IsInterstitialOnQuestStageStartEnabled},
        {"IsInterstitialOnDailyQuestStartEnabled", &Settings::IsInterstitialOnDailyQuestStartEnabled},
        {"IsInterstitialOnEventQuestEnabled", &Settings::IsInterstitialOnEventQuestEnabled},
        {"IsOfferWallEnabled", &Settings::IsOfferWallEnabled},
        {"IsSocialNetworkButtonsEnabled", &Settings::IsSocialNetworkButtonsEnabled},
        {"DefaultLanguage", &Settings::DefaultLanguage},
        {"IsGdprPopupEnabled", &Settings::IsGdprPopupEnabled},
        {"IsCoinsSectionEnabled", &Settings::IsCoinsSectionEnabled},
        {"IsCrystalsSectionsByViewAdsEnabled", &Settings::IsCrystalsSectionsByViewAdsEnabled},
        {"IsBattlePassByViewAdsEnabled", &Settings::IsBattlePassByViewAdsEnabled},
        {"IsBannerAdsEnabled", &Settings::IsBannerAdsEnabled},
        {"IsPaymentMethodsRuHintEnabled", &Settings::IsPaymentMethodsRuHintEnabled},
        {"ShowMergeMenuFirstTime", &Settings::ShowMergeMenuFirstTime},
        {"ShowMergeMenuSubsequentTimes", &Settings::ShowMergeMenuSubsequentTimes},
        {"tutorial.skip.available", &Settings::TutorialSkipAvailable},
        {"IsHalloweenPopupEnabled", &Settings::IsHalloweenPopupEnabled},
        {"generator.boost.daily.requiredLevel", &Settings::GeneratorBoostDailyRequiredLevel},
        {"quest.daily.requiredLevel", &Resources::DailyQuestRequiredLevel},
        {"screenplays.enabled", &Settings::ScreenplaysEnabled},
        {"tutorial.energy.maxLevel", &Settings::TutorialEnergyMaxLevel},
        {"tutorial.main.available", &Settings::TutorialMainAvailable},
        {"tutorial.event.available", &Settings::TutorialEventAvailable},
        {"energy.IsAdsBtnHide", &Settings::EnergyAdsButtonHidden},
        {"energy.AdsBtnHide.MinValue", &Settings::EnergyAdsButtonHideMinValue},
        {"isVisibleMeta", &Settings::IsVisibleMeta},
        {"bundle.minPlayerLevel", &Settings::BundleMinPlayerLevel},
        {"offerReminder.sessionDurationSec", &Settings::OfferReminderSessionDuration},
        {"offerReminder.idleDurationSec", &Settings::OfferReminderIdleDuration},
        {"offerReminder.noEnergyTaps", &Settings::OfferReminderNoEnergyTaps},
        {"level.up.auto", &Settings::LevelUpAuto},
        {"piggyBank.unlock.level", &Settings::PiggyBankUnlockLevel},
        {"RateAppPopupLevel", &Settings::RateAppPopupLevel},
        {"CrossPromoPopupLevel", &Settings::CrossPromoPopupLevel},
        {"bindDevice.isActive", &Settings::BindDeviceActive},
        {"bindDevice.countSession", &Settings::BindDeviceSessionCount},
        {"bindDevice.minLevel", &Settings::BindDeviceMinLevel},
        {"GiftMarathon.firstMarathonId", &Settings::FirstGiftMarathonId},
        {"instantOffer.expireOffset", &Settings::InstantOfferExpireOffset},
        {"offer.welcome.minLevel", &Settings::WelcomeOfferMinLevel},
};

struct ParameterReader {
    const std::string& text;
    Resources& resources;

    void operator()(bool* setting) const { *setting = Number(ParseInt(text)) == 1; }
    void operator()(int* setting) const { *setting = Number(ParseInt(text)); }
    void operator()(std::string* setting) const { *setting = text; }
    void operator()(int Resources::*setting) const { resources.*setting = Number(ParseInt(text)); }
    void operator()(float Resources::*setting) const { resources.*setting = Number(ParseFloat(text)); }

    template <class T>
    T Number(std::optional<T> parsed) const {
        if (!parsed) throw FormatError("no number: " + text);
        return *parsed;
    }
};

void ApplyParameters(const std::map<std::string, std::string>& values, Resources& resources) {
    // Only these two end with the configuration that set them.
    Settings::IsHalloweenPopupEnabled = false;
    Settings::GeneratorBoostDailyRequiredLevel = 0;
    for (const auto& [key, setting] : parameters) {
        const auto value = values.find(key);
        if (value == values.end()) continue;
        try {
            std::visit(ParameterReader{value->second, resources}, setting);
        } catch (const FormatError& error) {
            throw FormatError(Format("Can not parse key \"{0}\": {1}", key, error.Message()));
        }
    }
}

}  // namespace

void ApplyConfiguration(const ConfigsPush& config) {
    Resources& resources = GameRegister::Get<Resources>();
    // Items come first: the others name them.
    if (config.items) resources.RegisterItems(*config.items);
    if (config.quests) resources.RegisterQuests(*config.quests);
    if (config.levels) resources.RegisterLevels(*config.levels);
    if (config.payments) resources.RegisterPayments(*config.payments);
    if (config.inventorySlotsPrice) resources.RegisterInventorySlots(*config.inventorySlotsPrice);
    if (config.fortuneWheelsConfig) resources.RegisterWheelSectors(*config.fortuneWheelsConfig);
    if (config.dialogs) resources.RegisterDialogs(*config.dialogs);
    if (config.screenplayActs) resources.RegisterScreenplayActs(*config.screenplayActs);
    if (config.bubles) resources.RegisterBubbles(*config.bubles);
    if (config.gameBoardConfigs) GameRegister::Get<EventBoardsConfig>().Register(*config.gameBoardConfigs);
    if (config.benchRecipes) resources.RegisterBenchRecipes(*config.benchRecipes);
    if (config.buffs) resources.RegisterBuffs(*config.buffs);
    if (config.giftMarathons) resources.RegisterGiftMarathons(*config.giftMarathons);
    if (!config.parameters) return;
    ApplyParameters(*config.parameters, resources);
    if (config.rangeOfQuests) resources.RegisterWalkingRanges(*config.rangeOfQuests);
    resources.SetSceneParams(*config.parameters);
    resources.MarkLoaded();
}

}  // namespace hearth
