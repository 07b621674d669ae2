/*
 * Takes a configuration apart and hands each table to its owner, then sets the named parameters
 * one by one. Each step runs under its own Guard, so a faulty table or value doesn't keep the rest
 * from being applied; it only turns the answer to false. The `parameters` list ties each name to a
 * pointer, and ParameterReader picks the way to read the text by the type of that pointer. The
 * same list feeds ParameterNames, so a new entry there is both applied and named.
 */
#include "data/sync/ApplyConfiguration.h"

#include <functional>
#include <variant>

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "data/resources/EventBoardsConfig.h"
#include "data/resources/ResourceManager.h"
#include "engine/base/Guard.h"
#include "engine/base/Text.h"
#include "protocol/message/ConfigsPush.h"
#include "protocol/record/NamedParameters.h"

namespace hearth {

namespace {

using Settings = GameSettings;
using Resources = ResourceManager;

// Which named parameter of the configuration is which setting. A flag is a whole number, and 1 means yes.
const std::pair<const char*, std::variant<bool*, int*, std::string*, int Resources::*, float Resources::*>>
    parameters[] = {
        {NamedParameters::EnergyRestorePeriod.name, &Settings::EnergyRestorePeriod},
        {"bubble.price.multiplier", &Resources::BubblePriceMultiplier},
        {"wheel.price.increment", &Resources::WheelPriceIncrement},
        {NamedParameters::WheelRewardMultiplier.name, &Resources::WheelRewardMultiplier},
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
        {NamedParameters::TutorialMainAvailable.name, &Settings::TutorialMainAvailable},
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
        {NamedParameters::FirstGiftMarathonId.name, &Settings::FirstGiftMarathonId},
        {"instantOffer.expireOffset", &Settings::InstantOfferExpireOffset},
        {"offer.welcome.minLevel", &Settings::WelcomeOfferMinLevel},
};

// Called by std::visit with whichever pointer the entry holds. Each alternative of the variant
// needs its own overload here, or the visit doesn't compile. The GameSettings are static, so a
// plain pointer is enough for them; members of the ResourceManager need the object as well.
struct ParameterReader {
    const std::string& text;
    Resources& resources;

    // "1" gives true, while "0" and "2" both give false. A text that isn't a number is an error
    // and not a no, and the flag keeps its value.
    void operator()(bool* setting) const { *setting = Number(ParseInt(text)) == 1; }
    void operator()(int* setting) const { *setting = Number(ParseInt(text)); }
    // Can't fail: any text is taken as it is, an empty one too.
    void operator()(std::string* setting) const { *setting = text; }
    void operator()(int Resources::* setting) const { resources.*setting = Number(ParseInt(text)); }
    void operator()(float Resources::* setting) const { resources.*setting = Number(ParseFloat(text)); }

    template <class T>
    T Number(std::optional<T> parsed) const {
        // Thrown before the assignment in the callers, which is why a setting with a faulty text
        // isn't touched. The Guard in ApplyParameters turns it into the answer false.
        if (!parsed) throw FormatError("no number: " + text);
        return *parsed;
    }
};

// Answers whether all of them could be read; one that can't stays as it was.
bool ApplyParameters(const std::map<std::string, std::string>& values, Resources& resources) {
    // Only these two end with the configuration that set them.
    Settings::IsHalloweenPopupEnabled = false;
    // Reset before the values are read, so if the new value can't be parsed, this is 0 afterwards
    // and not what it was before. The same goes for the popup above, which is then false.
    Settings::GeneratorBoostDailyRequiredLevel = 0;
    bool isWhole = true;
    // Goes through the known names and not through the received ones, so a name that isn't in the
    // list is ignored and doesn't count as a fault.
    for (const auto& [key, setting] : parameters) {
        const auto value = values.find(key);
        // A parameter that wasn't sent keeps its value, apart from the two reset above.
        if (value == values.end()) continue;
        const auto read = [&] { std::visit(ParameterReader{value->second, resources}, setting); };
        if (!Guard(read, [&] { return Format("Can not parse key \"{0}\"", key); })) isWhole = false;
    }
    return isWhole;
}

}  // namespace

// The views point to the names themselves and copy nothing.
std::vector<std::string_view> ParameterNames() {
    std::vector<std::string_view> names{"world.minAnimationDurationAndSubtractSeconds"};  // SceneParamsTable reads it
    // Only the name is used here; the pointer beside it plays no part.
    for (const auto& [name, setting] : parameters) names.emplace_back(name);
    return names;
}

bool ApplyConfiguration(const ConfigsPush& config) {
    Resources& resources = GameRegister::Get<Resources>();
    bool isWhole = true;
    // A table that isn't there is skipped and leaves isWhole alone; only one that fails to
    // register clears it. The name serves just to tell in the Guard's message which table it was.
    // std::invoke lets a member function of the ResourceManager and a lambda be passed in the same
    // way.
    const auto apply = [&](const char* name, const auto& table, auto registerTable) {
        if (table && !Guard([&] { std::invoke(registerTable, resources, *table); }, [&] { return std::string(name); }))
            isWhole = false;
    };
    // Items come first: the others name them.
    apply("items", config.items, &Resources::RegisterItems);
    // A failure in the items doesn't stop these: each table is tried, whatever became of the ones
    // before it.
    apply("quests", config.quests, &Resources::RegisterQuests);
    apply("levels", config.levels, &Resources::RegisterLevels);
    apply("payments", config.payments, &Resources::RegisterPayments);
    apply("inventorySlotsPrice", config.inventorySlotsPrice, &Resources::RegisterInventorySlots);
    apply("fortuneWheelsConfig", config.fortuneWheelsConfig, &Resources::RegisterWheelSectors);
    apply("dialogs", config.dialogs, &Resources::RegisterDialogs);
    apply("screenplayActs", config.screenplayActs, &Resources::RegisterScreenplayActs);
    apply("bubles", config.bubles, &Resources::RegisterBubbles);
    // The boards belong to the EventBoardsConfig, so the lambda leaves the ResourceManager it is
    // given unused.
    apply("gameBoardConfigs", config.gameBoardConfigs,
          [](Resources&, const auto& boards) { GameRegister::Get<EventBoardsConfig>().Register(boards); });
    apply("benchRecipes", config.benchRecipes, &Resources::RegisterBenchRecipes);
    apply("buffs", config.buffs, &Resources::RegisterBuffs);
    apply("giftMarathons", config.giftMarathons, &Resources::RegisterGiftMarathons);
    // A configuration without parameters ends here: the walking ranges and the scene parameters
    // aren't set, and this call doesn't mark the resources as loaded. The answer then speaks only
    // for the tables above.
    if (!config.parameters) return isWhole;
    if (!ApplyParameters(*config.parameters, resources)) isWhole = false;
    apply("rangeOfQuests", config.rangeOfQuests, &Resources::RegisterWalkingRanges);
    // The whole map goes to the resources as well, as texts, including names that the list above
    // doesn't know.
    apply("parameters", config.parameters, &Resources::SetSceneParams);
    // Done even if something was faulty, so being loaded doesn't mean that all of it is in force;
    // the answer tells that.
    resources.MarkLoaded();
    return isWhole;
}

}  // namespace hearth
