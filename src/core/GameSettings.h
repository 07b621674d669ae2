#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "protocol/record/NamedParameters.h"

namespace hearth {

// One game server: where commands go and where statistics go.
struct MainServer {
    std::string Name;
    std::string Url;
    std::string StatsUrl;
    bool IsProduction = false;

    bool IsTest() const { return !IsProduction; }
};

// The switches and numbers that hold for the whole game, each with what it is until somebody says otherwise. The server
// sets most of them: some when it shakes hands, some as named parameters of its configuration. Nobody is told of a
// change, so they are read where they are used. Main thread only.
struct GameSettings {
    // The build and the player's device. Start-up sets the server and the platform.
    static inline hearth::MainServer MainServer;
    static const std::string& MainServerUrl() { return MainServer.Url; }
    static std::string AppVersion();  // "0.1.0.0"
    static inline std::string PlatformId;
    static inline std::string DefaultLanguage = "English";

    // The connection. Times are in milliseconds, those of the monitor in seconds.
    static inline std::string ConnectionType = "http";
    static inline std::string ConnectionReportUrl;
    static inline int HttpConnectTimeout = 10000;
    static inline int HttpTimeout = 20000;
    static inline int ChannelFirstDelay = 1000;
    static inline int ChannelSecondDelay = 1000;
    static inline bool EnableBinary = false;
    static inline int UncompressedThresholdInBytes = -1;  // messages from this size on are packed; -1: none
    static inline int NetworkMonitorInterval = 15;
    static inline bool ServerPingEnabled = true;
    static inline int ServerPingTimeout = 10;

    // What the statistics services are told. The flags are bits.
    static inline int FbExtraTrackingFlags = (1 << 28) - 1;
    static inline int AppsFlyerExtraTrackingFlags = (1 << 24) - 1;
    static inline int FirebaseExtraTrackingFlags = (1 << 24) - 1;
    static bool HasFbExtraTrackingFlag(int flag) { return (flag & FbExtraTrackingFlags) != 0; }
    static bool HasAppsFlyerExtraTrackingFlag(int flag) { return (flag & AppsFlyerExtraTrackingFlags) != 0; }
    static bool HasFirebaseExtraTrackingFlag(int flag) { return (flag & FirebaseExtraTrackingFlags) != 0; }
    static inline bool FbTrackAllStatistic = true;
    static inline bool FbTrackRevenue = true;
    static inline bool FirebaseTrackAllStatistic = true;
    static inline bool FirebaseTrackRevenue = true;
    // The share of a payment that is left after the store's part.
    static inline double NetIncomeCoeff = 0.65;
    static std::string NetIncomeCoeffAsString();
    // A text that is no number above 0 changes nothing.
    static void SetNetIncomeCoeffAsString(std::string_view text);

    // The offer to link the game with an account.
    static inline bool BindDeviceActive = true;
    static inline int BindDeviceSessionCount = 1;
    static inline int BindDeviceMinLevel = 1;

    // Energy comes back by itself only while there is less than this.
    static inline int EnergyRestoreLimit = hearth::EnergyRestoreLimit;
    static inline int EnergyRestorePeriod = NamedParameters::EnergyRestorePeriod.otherwise;
    static inline bool EnergyAdsButtonHidden = false;
    static inline int EnergyAdsButtonHideMinValue = 0;

    // Advertising. Cooldowns are in seconds.
    static inline bool IsGdprPopupEnabled = true;
    static inline bool IsInterstitialEnabled = false;
    static inline int InterstitialLevelStart = 3;
    static inline int InterstitialCooldownAfterRewarded = 180;
    static inline int InterstitialCooldownAfterInterstitial = 90;
    static inline bool IsInterstitialOnQuestStageStartEnabled = false;
    static inline bool IsInterstitialOnDailyQuestStartEnabled = false;
    static inline bool IsInterstitialOnEventQuestEnabled = false;
    static inline bool IsBannerAdsEnabled = false;

    // The shop and its offers.
    static inline bool IsCoinsSectionEnabled = false;
    static inline bool IsCrystalsSectionsByViewAdsEnabled = false;
    static inline bool IsBattlePassByViewAdsEnabled = false;
    static inline bool IsPaymentMethodsRuHintEnabled = false;
    static inline bool IsOfferWallEnabled = true;
    static inline int BundleMinPlayerLevel = 1;
    static inline int PiggyBankUnlockLevel = -1;
    static inline int FirstGiftMarathonId = NamedParameters::FirstGiftMarathonId.otherwise;
    static inline int InstantOfferExpireOffset = 0;
    static inline int WelcomeOfferMinLevel = 4;
    // An offer is shown again after so many seconds of play, or without a touch, or taps for which energy was missing.
    static inline int OfferReminderSessionDuration = 300;
    static inline int OfferReminderIdleDuration = 240;  // 0 for never
    static inline int OfferReminderNoEnergyTaps = 5;
    static inline bool IsHalloweenPopupEnabled = false;
    static inline int GeneratorBoostDailyRequiredLevel = 0;

    // Screens, tutorial and story.
    static inline bool IsVisibleMeta = true;  // whether there is a home to go back to from the board
    static inline bool ShowMergeMenuFirstTime = false;
    static inline bool ShowMergeMenuSubsequentTimes = false;
    static inline bool IsSocialNetworkButtonsEnabled = true;
    static inline int RateAppPopupLevel = 8;
    static inline int CrossPromoPopupLevel = 5;
    static inline bool LevelUpAuto = false;
    static inline bool ScreenplaysEnabled = false;
    static inline bool TutorialMainAvailable = NamedParameters::TutorialMainAvailable.otherwise;
    static inline bool TutorialEventAvailable = true;
    static inline bool TutorialSkipAvailable = true;
    static inline int TutorialEnergyMaxLevel = 1;
};

}  // namespace hearth
