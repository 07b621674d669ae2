/*
 * Saves a listed group of GameSettings on construction and writes the values back on destruction.
 * Each setting becomes one stored function that refers to the setting and owns a copy of its
 * earlier value. A test therefore makes the object before it changes anything and lets it live
 * until the changes should end.
 */
#pragma once

#include <functional>
#include <vector>

#include "core/GameSettings.h"

namespace hearth {

// Settings hold for the whole program, and so also for the tests after one in which a server has set them. While this
// lives they may change; afterwards they are as before.
class KeptSettings {
public:
    // Only settings named here are put back. One that a test changes but this list lacks would
    // stay changed for the tests that follow.
    KeptSettings() {
        using S = GameSettings;
        Keep(S::MainServer, S::PlatformId, S::DefaultLanguage, S::ConnectionType, S::ConnectionReportUrl,
             S::HttpConnectTimeout, S::HttpTimeout, S::ChannelFirstDelay, S::ChannelSecondDelay, S::EnableBinary,
             S::UncompressedThresholdInBytes, S::NetworkMonitorInterval, S::ServerPingEnabled, S::ServerPingTimeout,
             S::FbExtraTrackingFlags, S::AppsFlyerExtraTrackingFlags, S::FirebaseExtraTrackingFlags,
             S::FbTrackAllStatistic, S::FbTrackRevenue, S::FirebaseTrackAllStatistic, S::FirebaseTrackRevenue,
             S::NetIncomeCoeff, S::BindDeviceActive, S::BindDeviceSessionCount, S::BindDeviceMinLevel,
             S::EnergyRestoreLimit, S::EnergyRestorePeriod, S::EnergyAdsButtonHidden, S::EnergyAdsButtonHideMinValue,
             S::IsGdprPopupEnabled, S::IsInterstitialEnabled, S::InterstitialLevelStart,
             S::InterstitialCooldownAfterRewarded, S::InterstitialCooldownAfterInterstitial,
             S::IsInterstitialOnQuestStageStartEnabled, S::IsInterstitialOnDailyQuestStartEnabled,
             S::IsInterstitialOnEventQuestEnabled, S::IsBannerAdsEnabled, S::IsCoinsSectionEnabled,
             S::IsCrystalsSectionsByViewAdsEnabled, S::IsBattlePassByViewAdsEnabled, S::IsPaymentMethodsRuHintEnabled,
             S::IsOfferWallEnabled, S::BundleMinPlayerLevel, S::PiggyBankUnlockLevel, S::FirstGiftMarathonId,
             S::InstantOfferExpireOffset, S::WelcomeOfferMinLevel, S::OfferReminderSessionDuration,
             S::OfferReminderIdleDuration, S::OfferReminderNoEnergyTaps, S::IsHalloweenPopupEnabled,
             S::GeneratorBoostDailyRequiredLevel, S::IsVisibleMeta, S::ShowMergeMenuFirstTime,
             S::ShowMergeMenuSubsequentTimes, S::IsSocialNetworkButtonsEnabled, S::RateAppPopupLevel,
             S::CrossPromoPopupLevel, S::LevelUpAuto, S::ScreenplaysEnabled, S::TutorialMainAvailable,
             S::TutorialEventAvailable, S::TutorialSkipAvailable, S::TutorialEnergyMaxLevel);
    }
    // A copy would hold the same functions and write the old values back a second time, at its own
    // end.
    KeptSettings(const KeptSettings&) = delete;
    // Also runs when a test leaves early through a failed ASSERT or an exception, so the settings
    // are restored then too.
    ~KeptSettings() {
        for (const auto& putBack : putBack_) putBack();
    }

private:
    // Expands to one KeepOne call per setting, from left to right. The parameters are references,
    // since a copy would be what gets restored instead of the setting.
    template <class... T>
    void Keep(T&... settings) {
        (KeepOne(settings), ...);
    }
    template <class T>
    void KeepOne(T& setting) {  // one function for each type, not for each setting: many tests compile them
        // The setting is captured by reference and its value by copy, at this moment. The setting
        // must outlive this object, which static members do.
        putBack_.push_back([&setting, before = setting] { setting = before; });
    }

    std::vector<std::function<void()>> putBack_;
};

}  // namespace hearth
