#pragma once

#include <string>
#include <vector>

#include "protocol/record/AwardRecords.h"

namespace hearth {

// Tells the marketing services what players come to: levels, watched advertisements, days and hours of play, earned and
// spent money. Call these at every such moment; they know themselves which of them count. Whatever goes wrong stays
// here.
namespace MarketingAnalytics {

void SendLevelUpEvent(int level);
void SendLevelUpMultiplesOfFiveEvent(int level);
void SendSpecificLevelUpEvent(int level);
void SendSpentTimeEvent(int minutes);
void SendSessionCountMoreEvent(int sessionCount);
void SendDayRetentionEvent(int dayFromRegistration);

// By the name of the placement.
void SendAdWatchedEvent(const std::string& placementName);
void SendAdWatchedTotalCountEvent(int totalAdsViewsCount);
void SendAdWatchedMultiplesOfTimeEvent(int totalAdsViewsCount);
void SendInterstitialEvent(const std::string& placementName);

void SendEarnVirtualCurrencyEvent(const std::string& currencyName, int value);
void SendSpendVirtualCurrencyEvent(const std::string& itemName, const std::string& currencyName, int value);
// The first award of stars, if there is one.
void SendEarnStarsFromAwards(const std::vector<GenericAwardStructure>& awards);

}  // namespace MarketingAnalytics

}  // namespace hearth
