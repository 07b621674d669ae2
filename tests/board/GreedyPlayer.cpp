/*
 * Plays the game without a person until a level is reached and notes how long things take. Each
 * turn looks at the board through plan_ and does the first useful thing from a fixed list; when
 * there is none, it lets time pass. Actions go through the same controller and services as a
 * player's, and Spend() charges their seconds. Time spent playing and time spent waiting are
 * counted apart, and both move the engine on. The figures are gathered in Now(), and Why tells
 * where the play got stuck.
 */
#include "GreedyPlayer.h"

#include <algorithm>

#include "data/resources/ChoiceRewardBoxResource.h"
#include "data/resources/CurrencyItemResource.h"
#include "data/resources/EventBoardsConfig.h"
#include "protocol/message/ProgressMessages.h"

namespace hearth {

namespace {

// What each kind of action costs a player, in seconds of play. These numbers decide the minutes
// that are reported.
constexpr double TapSeconds = 1, DragSeconds = 1.6, OrderSeconds = 6, LevelSeconds = 12, QuestSeconds = 20;

}  // namespace

// Energy is counted where it is spent and not by taps, since a tap can be free. The listener holds
// this object, so the player must not be moved or destroyed while the controller can still raise
// the event.
GreedyPlayer::GreedyPlayer(ShippedGame& play, bool restores) : play_(play), restores_(restores) {
    play.controller.OnEnergySpent.Add([this](int amount) { Now().energy += amount; });
}

// --- Time ---

void GreedyPlayer::PassTime(double seconds, double step) {
    play_.run.engine.RunFor(seconds, step);
    // Only the first sight of a family is kept, in minutes of play, because try_emplace leaves an
    // existing entry alone.
    for (const int cell : plan_.Cells()) FirstSeen.try_emplace(At(cell)->ItemRes->family, played_ / 60);
}

// The seconds are added before the engine runs, so a family first seen during an action is dated
// to its end. The time passes in two equal steps, for a drag of 1.6 seconds twice 0.8.
void GreedyPlayer::Spend(double seconds) {
    played_ += seconds;
    Now().minutes += seconds / 60;
    PassTime(seconds, seconds / 2);
}

std::string GreedyPlayer::Text(const QuestTaskStructure& order) const {
    std::string text;
    for (const int id : order.requiredItems) text += (text.empty() ? "" : " ") + play_.resources.GetItem(id)->Key();
    return text;
}

// Where it came to an end.
std::string GreedyPlayer::Describe() const {
    std::string text = "level " + std::to_string(play_.profile.Level()) + ", orders:";
    for (const QuestTaskStructure& task : play_.tasks.ActiveTasks()) text += " (" + Text(task) + ")";
    // The board is printed in its rows. ? stands for hidden and goes before # for locked, so an
    // item that is both shows as hidden; - is an empty cell.
    for (int cell = 0; cell < BoardGridGeometry::Cells; ++cell) {
        const Item item = play_.controller.GetItem(cell, true);
        text += (cell % BoardGridGeometry::Columns == 0 ? "\n" : " ") + (item ? (item->isHidden   ? "?"
                                                                                 : item->isLocked ? "#"
                                                                                                  : "") +
                                                                                    item->ItemRes->Key()
                                                                              : "-");
    }
    return text + "\ninbox " + std::to_string(play_.profile.inbox.size());
}

// --- What to do ---

bool GreedyPlayer::PlayTo(int level) {
    while (play_.profile.Level() < level) {
        if (Act()) continue;
        // Something may still be on its way: a recharge, a craft, energy.
        Wait();
        // Gives up after more than 2880 minutes, two days, of waiting without a single order
        // handed in. Time spent on actions does not count here.
        if (waitedSinceOrder_ > 2 * 24 * 60) {
            Why = Describe();
            return false;
        }
    }
    return true;
}

bool GreedyPlayer::Act() {
    // The plan has to be fresh, since all the steps below choose from it. That is also why a turn
    // ends with the first step that did something: the plan may no longer fit the board.
    plan_.Look();
    // Keeps the time at which an order was first seen. HandIn() measures from there.
    for (const QuestTaskStructure& task : play_.tasks.ActiveTasks()) openSince_.try_emplace(task.id, played_);
    // The order is the player's strategy. Things that give something at once come first, tapping
    // comes last because it costs energy and fills the board, and room is made just before it.
    return LevelUp() || HandIn() || Restore() || TakeCurrency() || Merge() || Bake() || UseBooster() || OpenBox() ||
           TakeFromInbox() || MakeRoom() || MoveHive() || Tap();
}

bool GreedyPlayer::LevelUp() {
    if (!play_.LevelUp()) return false;
    Spend(LevelSeconds);
    return true;
}

bool GreedyPlayer::Restore() {
    if (!restores_) return false;
    for (const QuestParamsStructure& quest : play_.profile.UnlockedQuestsParams()) {
        // A quest that is still out of reach is passed over, and a later one may fit.
        if (quest.requiredLevel > play_.profile.Level() || quest.requiredStars > play_.profile.Stars()) continue;
        const auto request = MakeShared<CompleteQuestRequest>();
        request->questId = quest.id;
        play_.run.sync.ApplyProfile(*play_.Ask<CompleteQuestResponse>(request).profile, true);
        ++Now().quests;
        Spend(QuestSeconds);
        // The answer has brought a new profile, so the list in this loop is not used any further.
        return true;
    }
    return false;
}

bool GreedyPlayer::HandIn() {
    // Picks one item on the board or elsewhere for each one required and does not count an item
    // twice. If an order wants two of a kind and there is one, one uid is found for two
    // requirements and the order is left for later.
    for (const QuestTaskStructure& task : play_.tasks.ActiveTasks()) {
        std::vector<int> uids;
        for (const int id : task.requiredItems)
            for (const GridItemHolder& holder : play_.tasks.GetItemHolders(id))
                if (std::ranges::find(uids, holder.Item->uid) == uids.end()) {
                    uids.push_back(holder.Item->uid);
                    break;
                }
        if (uids.size() != task.requiredItems.size()) continue;
        // Copied before the order is completed, because its entry in the active tasks may be gone
        // by the time the figures are written.
        const int id = task.id;
        const std::string items = Text(task);
        // -1 means no answer yet, 0 refused and 1 accepted. The answer may come later, so the
        // engine is run in small steps until it is there.
        int isDone = -1;
        play_.tasks.CompleteTask(task, uids, [&](bool isAccepted) { isDone = isAccepted; });
        while (isDone == -1) play_.run.engine.RunFor(0.05, 0.05);
        if (!isDone) continue;
        ++Now().orders;
        waitedSinceOrder_ = 0;
        Spend(OrderSeconds);
        if (FirstOrder < 0) FirstOrder = played_ / 60;
        // In minutes, with the handing in itself included. An order first seen at 600 seconds and
        // handed in at 894 was open for (894 + 6 - 600) / 60 = 5.
        const double open = (played_ - openSince_[id]) / 60;
        Now().openTime += open;
        if (open > Now().longest) {
            Now().longest = open;
            Now().longestOrder = items;
        }
        return true;
    }
    return false;
}

bool GreedyPlayer::TakeCurrency() {
    for (const int cell : plan_.Cells()) {
        if (!At(cell)->ItemRes->Is<CurrencyItemResource>()) continue;
        play_.controller.TapGenerator(cell);
        Spend(TapSeconds);
        return true;
    }
    return false;
}

bool GreedyPlayer::Merge() {
    const PlayerPlan::Move merge = plan_.FindMerge();
    if (!merge) return false;
    play_.controller.DropOnCell(merge.from, true, merge.to);
    ++Now().merges;
    Spend(DragSeconds);
    return true;
}

bool GreedyPlayer::Bake() {
    for (const int cell : plan_.Cells()) {
        const Item bench = At(cell);
        if (!bench->IsBench()) continue;
        // The finished item needs a cell, so without a free one it is left in the bench.
        if (bench->IsBenchCrafted() && plan_.FreeCells() > 0) {
            play_.controller.TapGenerator(cell);
            Spend(TapSeconds);
            return true;
        }
        // A bench that is at work, or that still has something to give out, takes nothing new.
        if (bench->IsBenchCrafting() || !bench->guaranteedItems.empty()) continue;
        for (const auto& recipe : bench->ItemRes->benchRecipes) {
            // Only what an order made it wish for.
            std::vector<int> cells;
            for (const GenericAwardStructure& required : recipe->requireItems)
                for (const int from : plan_.Cells())
                    if (At(from)->itemId == required.itemId && plan_.IsWanted(required.itemId)) {
                        cells.push_back(from);
                        break;
                    }
            // Nothing is put in until the whole recipe is at hand. Otherwise single ingredients
            // would lie in the bench and be missing elsewhere.
            if (cells.size() != recipe->requireItems.size()) continue;
            for (const int from : cells) {
                play_.controller.DropOnCell(from, true, cell);
                Spend(DragSeconds);
            }
            return true;
        }
    }
    return false;
}

bool GreedyPlayer::UseBooster() {
    const PlayerPlan::Move use = plan_.FindBoosterUse();
    if (!use) return false;
    play_.controller.DropOnCell(use.from, true, use.to);
    Spend(DragSeconds);
    return true;
}

bool GreedyPlayer::OpenBox() {
    for (const int cell : plan_.Cells()) {
        const Item item = At(cell);
        const ItemResource& kind = *item->ItemRes;
        // A chest that is not open yet. One is unlocked at a time, so while one is running the
        // others are passed over and the search goes on to other boxes.
        if (kind.needUnlock && item->storedItems <= 0) {
            if (play_.recharge.IsUnlockRunning()) continue;
            play_.recharge.StartUnlock(item->uid);
            Spend(TapSeconds);
            return true;
        }
        if (kind.Is<ChoiceRewardBoxResource>()) {
            const auto request = MakeShared<ChoiceBoxRequest>();
            request->uid = item->uid;
            play_.run.sync.ApplyProfile(*play_.Ask<ChoiceBoxResponse>(request).userProfile, true);
            std::vector<int> chosen;
            // The item is fetched again, because the answer has just been applied to the profile
            // and the content is to be read from what is on the board now. The first ones are
            // taken, as many as the box allows.
            for (const GenericAwardStructure& award : play_.controller.GetItem(cell, true)->guaranteedItems)
                if (std::ssize(chosen) < kind.dropsPerRecharge) chosen.push_back(award.itemId);
            play_.controller.OpenChoiceBox(cell, chosen);
            Spend(LevelSeconds);
            return true;
        }
    }
    return false;
}

bool GreedyPlayer::TakeFromInbox() {
    // Leaves some room for merging: with fewer than 3 free cells the inbox waits. The cells are
    // checked first because the call after it already takes the item out.
    if (plan_.FreeCells() < 3 || play_.controller.TakeFromInbox() == -1) return false;
    Spend(TapSeconds);
    return true;
}

bool GreedyPlayer::Tap() {
    // Noted at the moment the player would like to tap and cannot. Running dry while there is
    // still something else to do does not count.
    if (play_.profile.Energy() == 0 && FirstEnergyShortage < 0) FirstEnergyShortage = played_ / 60;
    const int cell = plan_.FindGenerator();
    if (cell == -1 || !play_.controller.TapGenerator(cell)) return false;
    ++Now().taps;
    Spend(TapSeconds);
    return true;
}

bool GreedyPlayer::MakeRoom() {
    // What is not needed is sold even when there is still room. The inventory is used only when
    // the board is full and a slot is free.
    if (const int surplus = plan_.FindSurplus(); surplus != -1) {
        play_.controller.SellAt(surplus);
        Spend(DragSeconds);
        return true;
    }
    if (plan_.FreeCells() > 0 || !plan_.HasFreeSlot()) return false;
    for (const int cell : plan_.Cells()) {
        // Generators and benches stay on the board, where they are needed. The first other item
        // goes.
        if (At(cell)->ItemRes->IsGenerator() || At(cell)->IsBench()) continue;
        play_.controller.MoveToInventory(cell, -1);
        Spend(DragSeconds);
        return true;
    }
    return false;
}

bool GreedyPlayer::MoveHive() {
    // The hive drops by itself onto the cells around it, so it is worth a drag to a place with
    // more room.
    const PlayerPlan::Move move = plan_.FindRoomForHive();
    if (!move) return false;
    play_.controller.DropOnCell(move.from, true, move.to);
    Spend(DragSeconds);
    return true;
}

// A person comes back when there is enough to go on with.
void GreedyPlayer::Wait() {
    // Without energy the wait covers 20 restore periods at once. If a period were 90 seconds, that
    // would be 1800 seconds or 30 minutes. With energy left, something else is awaited, and 10
    // seconds are enough before looking again.
    const double seconds = play_.profile.Energy() == 0 ? 20 * EnergyService::GetRestorePeriod() : 10;
    Now().waited += seconds / 60;
    // Counted apart from the minutes of play. HandIn() sets it back to 0, and PlayTo() gives up
    // when it grows too large.
    waitedSinceOrder_ += seconds / 60;
    PassTime(seconds, seconds);
}

}  // namespace hearth
