/*
 * Declares the row in which settings are kept between runs, and the table around it.
 * SaveFromSettings fills the row from the GameSettings and ApplyToSettings copies it back, unless
 * another version of the game wrote it. At most one row is in use, and the header is empty.
 */
#pragma once

#include <string>
#include <vector>

#include "data/store/StoredTable.h"

namespace hearth {

// Those of the GameSettings that outlive the run, under their names.
struct SettingsRecord {
    // Compared as a whole text, not by order, so an older game rejects the row of a newer one too.
    std::string version;  // of the game that wrote them
    // The defaults from here on are only what a fresh row starts with; SaveFromSettings overwrites
    // each of them before the row is written.
    bool EnableBinary = false;
    int HttpConnectTimeout = 0;
    int HttpTimeout = 0;
    bool FbTrackAllStatistic = false;
    bool FbTrackRevenue = false;
    bool FirebaseTrackAllStatistic = false;
    bool FirebaseTrackRevenue = false;
    // A text and not a number, because GameSettings gives and takes it in that form.
    std::string NetIncomeCoeff;
    int FbExtraTrackingFlags = 0;
    int AppsFlyerExtraTrackingFlags = 0;
    int FirebaseExtraTrackingFlags = 0;
    int UncompressedThresholdInBytes = 0;
    std::string ConnectionReportUrl;
    int NetworkMonitorInterval = 0;
    bool ServerPingEnabled = false;
    int ServerPingTimeout = 0;
    bool IsInterstitialEnabled = false;
    int InterstitialLevelStart = 0;
    int InterstitialCooldownAfterRewarded = 0;
    int InterstitialCooldownAfterInterstitial = 0;
    bool IsInterstitialOnQuestStageStartEnabled = false;
    bool IsInterstitialOnDailyQuestStartEnabled = false;
    bool IsInterstitialOnEventQuestEnabled = false;
    int RateAppPopupLevel = 0;
    int CrossPromoPopupLevel = 0;
    bool IsOfferWallEnabled = false;
    bool IsSocialNetworkButtonsEnabled = false;
    std::string DefaultLanguage;
    bool IsGdprPopupEnabled = false;
    bool IsCoinsSectionEnabled = false;
    bool IsCrystalsSectionsByViewAdsEnabled = false;
    bool IsBattlePassByViewAdsEnabled = false;
    bool IsBannerAdsEnabled = false;
    bool IsPaymentMethodsRuHintEnabled = false;
};
// Boost.Describe knows just the members named here. A field that is left out still compiles, but
// code that goes through the description passes over it.
BOOST_DESCRIBE_STRUCT(SettingsRecord, (),
                      (version, EnableBinary, HttpConnectTimeout, HttpTimeout, FbTrackAllStatistic, FbTrackRevenue,
                       FirebaseTrackAllStatistic, FirebaseTrackRevenue, NetIncomeCoeff, FbExtraTrackingFlags,
                       AppsFlyerExtraTrackingFlags, FirebaseExtraTrackingFlags, UncompressedThresholdInBytes,
                       ConnectionReportUrl, NetworkMonitorInterval, ServerPingEnabled, ServerPingTimeout,
                       IsInterstitialEnabled, InterstitialLevelStart, InterstitialCooldownAfterRewarded,
                       InterstitialCooldownAfterInterstitial, IsInterstitialOnQuestStageStartEnabled,
                       IsInterstitialOnDailyQuestStartEnabled, IsInterstitialOnEventQuestEnabled, RateAppPopupLevel,
                       CrossPromoPopupLevel, IsOfferWallEnabled, IsSocialNetworkButtonsEnabled, DefaultLanguage,
                       IsGdprPopupEnabled, IsCoinsSectionEnabled, IsCrystalsSectionsByViewAdsEnabled,
                       IsBattlePassByViewAdsEnabled, IsBannerAdsEnabled, IsPaymentMethodsRuHintEnabled))

struct SettingsTableHeader {};
// StoredTableOf wants a header type, so even an empty one is described.
BOOST_DESCRIBE_STRUCT(SettingsTableHeader, (), ())

// The settings as the server gave them last.
class SettingsTable : public StoredTableOf<SettingsTableHeader, SettingsRecord> {
public:
    // Reads the file through the base class and empties the table if it has more than one row.
    SettingsTable();

    void SaveFromSettings();
    // Those of another version of the game are thrown away.
    void ApplyToSettings();
    // Forgets the stored row; the GameSettings in force stay as they are.
    void Wipe();
};

}  // namespace hearth
