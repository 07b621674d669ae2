#pragma once

#include <string>
#include <vector>

#include "engine/record/Record.h"
#include "protocol/record/AccountRecords.h"
#include "protocol/record/CatalogRecords.h"

// The tables that the server plays by and does not send. Awards are texts, "STARS:5, TOOL_BOX_1"; so are lists of
// items.
namespace hearth::server {

// What a player begins with.
struct NewPlayer {
    int level = 0, energy = 0, stars = 0, credits = 0;
    int inventorySlots = 0;
    std::string inbox;
    int wipesPerDay = 0;  // how often one may begin again
    // 9 rows of 7 cells, each an InitialGridCell: "TOOLS_2🕸📦", and "" for a free one.
    std::vector<std::vector<std::string>> board;
};
BOOST_DESCRIBE_STRUCT(NewPlayer, (), (level, energy, stars, credits, inventorySlots, inbox, wipesPerDay, board))

// An order that may be asked for while the player's level is in range.
struct OrderTemplate {
    int fromLevel = 0, toLevel = 0;
    TaskComplexity complexity{};  // there is always one order of each
    std::string items, awards;
};
BOOST_DESCRIBE_STRUCT(OrderTemplate, (), (fromLevel, toLevel, complexity, items, awards))

struct Orders {
    int atOnce = 0;
    std::vector<OrderTemplate> opening;  // the first ones, in this order; they get the numbers 1, 2, 3 and so on
    std::vector<OrderTemplate> later;    // drawn from, for ever
};
BOOST_DESCRIBE_STRUCT(Orders, (), (atOnce, opening, later))

// One thing for sale.
struct ShopProduct {
    CatalogSectionId section{};
    ProductType type{};
    std::string name;     // also the beginning of its purchase keys
    std::string content;  // what it gives
    std::string prices;   // "CREDITS:10, ADVERTISING": one way to buy it each
    int limit = 0;        // purchases in the section's time
    int fromLevel = 0;
    int required = 0;  // of daily quests: how often
    AdPlacementKind adPlacement{};
    std::string meta;
    int days = 0, pauseDays = 0;  // it goes after so many days and comes back after the pause; 0: it stays
};
BOOST_DESCRIBE_STRUCT(ShopProduct, (),
                      (section, type, name, content, prices, limit, fromLevel, required, adPlacement, meta, days,
                       pauseDays))

struct FlashSale {
    int seconds = 0, cells = 0;
    std::string items;  // with chances; sold for their storePrice
    int refreshPrice = 0, adRefreshes = 0;
};
BOOST_DESCRIBE_STRUCT(FlashSale, (), (seconds, cells, items, refreshPrice, adRefreshes))

struct InstantOffer {
    std::string content, prices, meta;
    int seconds = 0, pauseSeconds = 0;
};
BOOST_DESCRIBE_STRUCT(InstantOffer, (), (content, prices, meta, seconds, pauseSeconds))

struct Shop {
    std::vector<ShopProduct> products;
    FlashSale flashSale;
    InstantOffer instantOffer;
};
BOOST_DESCRIBE_STRUCT(Shop, (), (products, flashSale, instantOffer))

struct PiggyBank {
    int fromLevel = 0, minBorder = 0, maxBorder = 0, byOrder = 0;
    std::string paymentId;
};
BOOST_DESCRIBE_STRUCT(PiggyBank, (), (fromLevel, minBorder, maxBorder, byOrder, paymentId))

struct MarathonStep {
    std::string stepType, awards;
    std::string paymentId;  // of a step that is bought
    bool forAd = false;
};
BOOST_DESCRIBE_STRUCT(MarathonStep, (), (stepType, awards, paymentId, forAd))

struct Marathon {
    int id = 0;
    std::string name;  // by which the one before it calls it
    int seconds = 0;
    std::vector<MarathonStep> steps;
};
BOOST_DESCRIBE_STRUCT(Marathon, (), (id, name, seconds, steps))

// An event with a board of its own, or one that the merges of the main board drive. They take turns in the order of
// their rows, and each lasts its days from when the player is there.
struct EventBoard {
    int boardId = 0;
    GameBoardType type{};
    int fromLevel = 0, days = 0;
    std::string titleKey, skinName;
    std::vector<std::vector<std::string>> board;  // as a new player's

    // Two hours less than its days: whoever comes at the same hour each day finds the next one.
    int Seconds() const { return days * 86400 - 7200; }
};
BOOST_DESCRIBE_STRUCT(EventBoard, (), (boardId, type, fromLevel, days, titleKey, skinName, board))

// Waits for the player at a log-in, with a letter.
struct Gift {
    LoginRewardType type{};
    bool daily = false;  // one of those that take turns, one a day from the second day on; any other comes once
    int fromLevel = 0, afterRepair = 0;  // what that waits for, and
    int duringEvent = 0;                 // it comes only while there is the board with this number
    std::string awards;
    std::string messageEn, messageRu, messageLocKey;  // both languages, or the key of the text

    std::string Letter() const { return messageLocKey + messageEn; }
};
BOOST_DESCRIBE_STRUCT(Gift, (),
                      (type, daily, fromLevel, afterRepair, duringEvent, awards, messageEn, messageRu, messageLocKey))

struct GameRules {
    NewPlayer newPlayer;
    Orders orders;
    Shop shop;
    PiggyBank piggyBank;
    std::vector<Marathon> marathons;
    std::vector<EventBoard> events;
    std::vector<Gift> gifts;
};
BOOST_DESCRIBE_STRUCT(GameRules, (), (newPlayer, orders, shop, piggyBank, marathons, events, gifts))

}  // namespace hearth::server
