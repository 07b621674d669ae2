/*
 * Copies settings between the static GameSettings and the single row of the table. Both directions
 * run through ForEachSetting, so that one list of pairs decides what is kept, and the visitor
 * decides which side is written. The version of the game is stored with the row and checked before
 * anything is taken back.
 */
#include "data/store/SettingsTable.h"

#include "core/GameSettings.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

IMPLEMENT_RECORD(SettingsRecord)
IMPLEMENT_RECORD(SettingsTableHeader)
IMPLEMENT_RECORD(SettingsTable::Data)

namespace {

// Hands over each stored value with its setting. The share of the income has a form of its own.
template <class Record, class Visit>
void ForEachSetting(Record& record, Visit visit) {
    // The version and NetIncomeCoeff aren't in this list: both callers treat them by themselves. A
    // new setting needs a line here as well as its field in the record; without the line the field
    // keeps its default and the setting is never restored.
    visit(record.EnableBinary, GameSettings::EnableBinary);
    visit(record.HttpConnectTimeout, GameSettings::HttpConnectTimeout);
    visit(record.HttpTimeout, GameSettings::HttpTimeout);
    visit(record.FbTrackAllStatistic, GameSettings::FbTrackAllStatistic);
    visit(record.FbTrackRevenue, GameSettings::FbTrackRevenue);
    visit(record.FirebaseTrackAllStatistic, GameSettings::FirebaseTrackAllStatistic);
    visit(record.FirebaseTrackRevenue, GameSettings::FirebaseTrackRevenue);
    visit(record.FbExtraTrackingFlags, GameSettings::FbExtraTrackingFlags);
    visit(record.AppsFlyerExtraTrackingFlags, GameSettings::AppsFlyerExtraTrackingFlags);
    visit(record.FirebaseExtraTrackingFlags, GameSettings::FirebaseExtraTrackingFlags);
    visit(record.UncompressedThresholdInBytes, GameSettings::UncompressedThresholdInBytes);
    visit(record.ConnectionReportUrl, GameSettings::ConnectionReportUrl);
    visit(record.NetworkMonitorInterval, GameSettings::NetworkMonitorInterval);
    visit(record.ServerPingEnabled, GameSettings::ServerPingEnabled);
    visit(record.ServerPingTimeout, GameSettings::ServerPingTimeout);
    visit(record.IsInterstitialEnabled, GameSettings::IsInterstitialEnabled);
    visit(record.InterstitialLevelStart, GameSettings::InterstitialLevelStart);
    visit(record.InterstitialCooldownAfterRewarded, GameSettings::InterstitialCooldownAfterRewarded);
    visit(record.InterstitialCooldownAfterInterstitial, GameSettings::InterstitialCooldownAfterInterstitial);
    visit(record.IsInterstitialOnQuestStageStartEnabled, GameSettings::IsInterstitialOnQuestStageStartEnabled);
    visit(record.IsInterstitialOnDailyQuestStartEnabled, GameSettings::IsInterstitialOnDailyQuestStartEnabled);
    visit(record.IsInterstitialOnEventQuestEnabled, GameSettings::IsInterstitialOnEventQuestEnabled);
    visit(record.RateAppPopupLevel, GameSettings::RateAppPopupLevel);
    visit(record.CrossPromoPopupLevel, GameSettings::CrossPromoPopupLevel);
    visit(record.IsOfferWallEnabled, GameSettings::IsOfferWallEnabled);
    visit(record.IsSocialNetworkButtonsEnabled, GameSettings::IsSocialNetworkButtonsEnabled);
    visit(record.DefaultLanguage, GameSettings::DefaultLanguage);
    visit(record.IsGdprPopupEnabled, GameSettings::IsGdprPopupEnabled);
    visit(record.IsCoinsSectionEnabled, GameSettings::IsCoinsSectionEnabled);
    visit(record.IsCrystalsSectionsByViewAdsEnabled, GameSettings::IsCrystalsSectionsByViewAdsEnabled);
    visit(record.IsBattlePassByViewAdsEnabled, GameSettings::IsBattlePassByViewAdsEnabled);
    visit(record.IsBannerAdsEnabled, GameSettings::IsBannerAdsEnabled);
    visit(record.IsPaymentMethodsRuHintEnabled, GameSettings::IsPaymentMethodsRuHintEnabled);
}

}  // namespace

// The base class has read the file by now. No row or one row is fine; with more there is no
// telling which one counts, so all are dropped.
SettingsTable::SettingsTable() : StoredTableOf("settings.db") {
    if (data_.body.size() > 1) Wipe();
}

void SettingsTable::SaveFromSettings() {
    // Makes the row if there is none and keeps the one that is there, so front() is valid below.
    data_.body.resize(1);
    SettingsRecord& record = data_.body.front();
    record.version = GameSettings::AppVersion();
    ForEachSetting(record, [](auto& stored, const auto& setting) { stored = setting; });
    record.NetIncomeCoeff = GameSettings::NetIncomeCoeffAsString();
    Save();
}

void SettingsTable::ApplyToSettings() {
    // Nothing was stored, so the settings keep the values they have.
    if (data_.body.empty()) return;
    const SettingsRecord& record = data_.body.front();
    // The row is dropped when the texts differ at all: one written by "1.4" is of no use to "1.5",
    // nor the other way round. Wipe destroys the row that `record` refers to, so nothing may
    // follow it here.
    if (record.version != GameSettings::AppVersion()) return Wipe();
    ForEachSetting(record, [](const auto& stored, auto& setting) { setting = stored; });
    GameSettings::SetNetIncomeCoeffAsString(record.NetIncomeCoeff);
}

void SettingsTable::Wipe() {
    data_ = {};
    Save();
}

}  // namespace hearth
