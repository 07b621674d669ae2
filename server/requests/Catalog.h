#pragma once

#include "server/core/Session.h"

namespace hearth::server {

// All that the player can buy now, with what was bought already.
Shared<ProductsCatalogStructure> CatalogOf(Session& session);
// The same with the sale that the game was told of last. It asks for the next one some time after its end.
Shared<ProductsCatalogStructure> LastCatalogOf(Session& session);

void CountPurchase(Session& session, CatalogSectionId section, const PurchaseVariantStructure& variant);

void RenewFlashSale(Session& session);

// How much the player has done of what the daily quests count, from 0 every day.
DailyCounts& DailyCountsOf(Session& session);
// Throws the refusal while one of today's quests is not done.
void CheckDailyQuests(Session& session);

}  // namespace hearth::server
