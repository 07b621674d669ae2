/*
 * Keeps a player's orders open and settles them when items are handed in. Complete takes the
 * items, gives the awards, removes the order and lets FillOrders open another, first from the
 * fixed opening list and then by DrawOrder. The state lies in account.orders: the open orders, the
 * place in the opening list, the last id, and the item lists used before, oldest first. A
 * completed order also feeds the piggy bank and the daily count.
 */
#include "server/requests/Orders.h"

#include <algorithm>
#include <functional>

#include "protocol/message/ProgressMessages.h"
#include "server/core/Awards.h"
#include "server/requests/Catalog.h"
#include "server/requests/Requests.h"

namespace hearth::server {

namespace {

// Items and awards are worked out now and stored, so an open order keeps them.
QuestTaskStructure OrderFrom(Session& session, const OrderTemplate& order, int id) {
    return {.id = id,
            .complexity = order.complexity,
            .requiredItems = session.content.ItemIds(order.items),
            .awards = session.content.Awards(order.awards)};
}

// One of a difficulty that is not open yet. All others come before the same is wanted again.
const OrderTemplate* DrawOrder(Session& session) {
    const std::vector<QuestTaskStructure>& active = session.account.orders.active;
    const std::vector<std::string>& recent = session.account.orders.recent;
    const int level = session.Profile().level;
    std::vector<const OrderTemplate*> fitting, any;
    for (const OrderTemplate& order : session.content.Rules().orders.later) {
        // Both ends belong to the range: 3 to 5 suits levels 3, 4 and 5.
        if (level < order.fromLevel || level > order.toLevel) continue;
        any.push_back(&order);
        if (std::ranges::find(active, order.complexity, &QuestTaskStructure::complexity) == active.end())
            fitting.push_back(&order);
    }
    // When each difficulty that suits the level is open already, a second order of one is better
    // than none.
    std::vector<const OrderTemplate*>& choice = fitting.empty() ? any : fitting;
    if (choice.empty()) return nullptr;
    const auto isNew = [&](const OrderTemplate* order) {
        return std::ranges::find(recent, order->items) == recent.end();
    };
    // With A, B, C used in that order and only B and C to choose from, B is taken, as it was used
    // longest ago. With B and D, the draw is among the new ones, here D.
    if (std::ranges::none_of(choice, isNew))
        return *std::ranges::min_element(choice, {}, [&](const OrderTemplate* order) {
            return std::ranges::find(recent, order->items) - recent.begin();
        });
    std::erase_if(choice, std::not_fn(isNew));
    return choice[static_cast<std::size_t>(session.random.Int(0, static_cast<int>(choice.size())))];
}

// Takes the named items off the board and out of the inventory, when they are what the order asks for.
void HandIn(Session& session, const QuestTaskStructure& order, const std::vector<int>& uids) {
    ProfileStructure& profile = session.Profile();
    std::vector<int> wanted = order.requiredItems;
    const std::set<int> handedIn(uids.begin(), uids.end());
    if (handedIn.size() != uids.size()) throw Refusal(ServerResultCode::TASK_COMPLETE_ERROR, "an item twice");
    for (GridItems* items : {&profile.mergeGrid, &*profile.inventory}) {
        for (Shared<GridItemStructure>& item : *items) {
            // Items with flags set can't be handed in; they are passed over, so the order stays
            // short of them.
            if (!item || item->flags != 0 || !handedIn.contains(item->uid)) continue;
            const auto match = std::ranges::find(wanted, item->itemId);
            if (match == wanted.end()) continue;
            // One entry goes for each item, so an order for two of a kind needs two different
            // uids.
            wanted.erase(match);
            item = nullptr;
        }
    }
    // On the board a null is a free cell and stays where it is; only the inventory is closed up.
    CloseGaps(*profile.inventory);
    // Both tests are needed: three uids for an order of two items can leave nothing wanted, yet
    // one of them was not asked for.
    if (!wanted.empty() || uids.size() != order.requiredItems.size())
        throw Refusal(ServerResultCode::TASK_COMPLETE_ERROR, "these items are not what the order asks for");
}

// The amount stops at maxBorder: 95 plus 10 with a border of 100 gives 100, and filledDate is set.
// A full bank returns early, so that date isn't moved by later orders.
void FillPiggyBank(Session& session) {
    const Shared<PiggyBankStructure>& bank = session.Profile().piggyBank;
    if (!bank || bank->currentAmount >= bank->maxBorder) return;
    bank->currentAmount = std::min(bank->maxBorder, bank->currentAmount + session.content.Rules().piggyBank.byOrder);
    if (bank->currentAmount == bank->maxBorder) bank->filledDate = session.now;
}

void Complete(Session& session, const CompleteTaskRequest& request, CompleteTaskResponse& response) {
    std::vector<QuestTaskStructure>& active = session.account.orders.active;
    const auto order = std::ranges::find(active, request.taskId, &QuestTaskStructure::id);
    if (order == active.end()) throw Refusal(ServerResultCode::TASK_COMPLETE_ERROR, "no such order");
    HandIn(session, *order, request.gridItems);
    response.completedTaskId = order->id;
    response.transactions = Give(session, order->awards);
    // The iterator ends here, so the id and awards are read before. FillOrders comes after, when
    // the place and the difficulty are free again.
    active.erase(order);
    FillOrders(session);
    FillPiggyBank(session);
    ++DailyCountsOf(session).done[ProductType::DailyQuest_CompleteTasks];
}

}  // namespace

Shared<QuestTasksStructure> OrdersOf(Session& session) {
    return MakeShared(QuestTasksStructure{.activeTasks = session.account.orders.active});
}

// Orders whose items no longer exist go first, as they could not be completed. With 3 at once, 1
// left open and 1 opening order to go, that one is opened and the other is drawn. Fewer stay open
// when no template suits the level.
void FillOrders(Session& session) {
    OrderState& state = session.account.orders;
    const auto isGone = [&](int item) { return !session.content.Item(item); };
    std::erase_if(state.active,
                  [&](const QuestTaskStructure& order) { return std::ranges::any_of(order.requiredItems, isGone); });
    const Orders& orders = session.content.Rules().orders;
    while (std::ssize(state.active) < orders.atOnce) {
        const OrderTemplate* next = state.opening < std::ssize(orders.opening)
                                        ? &orders.opening[static_cast<std::size_t>(state.opening++)]
                                        : DrawOrder(session);
        if (!next) return;
        state.active.push_back(OrderFrom(session, *next, ++state.lastId));
        // Moving the entry to the end keeps each item list in there once and the oldest in front,
        // as DrawOrder expects.
        std::erase(state.recent, next->items);
        state.recent.push_back(next->items);
    }
}

void AddOrders(Requests& requests) {
    requests.On<CompleteTaskRequest, CompleteTaskResponse>(Complete);
}

}  // namespace hearth::server
