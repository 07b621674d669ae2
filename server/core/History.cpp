/*
 * Keeps track of what each device has been sent, and puts back what a lost answer had changed. A
 * Watch takes a snapshot before the server works on the profile, its Change tells the difference,
 * and Note gives the profile a new stamp and files the change under that time. When a game later
 * names an older stamp, HasLostAnswersSince finds the changes after it and RepeatLostAnswers
 * applies them to the boards that the game sent. The stamps, changes and digests of applied states
 * lie in the account's history, and the session's device decides whose they are.
 */
#include "server/core/History.h"

#include <algorithm>
#include <iterator>
#include <ranges>
#include <utility>

#include "engine/record/Json.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/core/Digest.h"

namespace hearth::server {

namespace {

// A device that was offline for long sends many states at once, all on one stamp.
constexpr std::size_t MostChanges = 20, MostStates = 200;
// Counted for each device by itself, while the two limits above hold for the whole history.
constexpr int MostStamps = 20;

// Keeps each item as JSON text and not as a pointer, since items are changed in place: a kept
// pointer would show the new state and Change would find no difference.
std::map<int, std::string> ItemsOf(ProfileStructure& profile) {
    std::map<int, std::string> items;
    for (const Board& board : AllBoards(profile))
        for (const GridItems* place : board.Places())
            for (const Shared<GridItemStructure>& item : *place)
                if (item) items[item->uid] = ToJson(*item);
    return items;
}

// Only the numbers are kept, so a bubble that has gone is noticed, but not one that has changed.
std::set<int> BubblesOf(ProfileStructure& profile) {
    std::set<int> uids;
    for (const Board& board : AllBoards(profile))
        for (const Shared<BubbleItemStructure>& bubble : board.bubbles)
            if (bubble) uids.insert(bubble->uid);
    return uids;
}

std::string DigestOf(const SyncStateStructure& state) {
    return Digest(ToJson(state));
}

ServerChange BalancesOf(const ProfileStructure& profile) {
    return {.stars = profile.stars, .credits = profile.credits, .energy = profile.energy, .exp = profile.exp};
}

// Gives a fresh number to those items of the board whose number is also in `items`. With
// gridItemUidSeq at 57, the first such item becomes 58. `items` must hold no null, which is so for
// the lists that Change makes.
void Renumber(ProfileStructure& profile, const Board& board, const GridItems& items) {
    for (const GridItems* place : board.Places())
        for (const Shared<GridItemStructure>& item : *place)
            if (item && std::ranges::any_of(items, [&](const auto& known) { return known->uid == item->uid; }))
                item->uid = ++profile.gridItemUidSeq;
}

// Adds in 64 bits, so that the sum can't overflow before it is cut to the range: 30 and -50 give
// 0, not -20.
void Add(int& balance, int change) {
    balance = static_cast<int>(std::clamp<std::int64_t>(std::int64_t{balance} + change, 0, INT32_MAX));
}

}  // namespace

// Times rise strictly even within one second: with now and syncTime both at 100, the profile gets
// 101. Other methods find a stamp by its time alone and rely on that.
void History::Stamp(bool tellsAll) {
    ProfileStructure& profile = session_.Profile();
    // There may be no later one left when the calendar has begun anew.
    profile.syncTime = profile.syncTime == INT32_MAX ? session_.now : std::max(session_.now, profile.syncTime + 1);
    // The last stamp is looked up before the new one is added, or the search would find the new
    // one.
    const auto isOfThisDevice = [&](const SyncStamp& stamp) { return stamp.device == session_.device; };
    const auto last = std::find_if(history_.stamps.rbegin(), history_.stamps.rend(), isOfThisDevice);
    const auto isNews = [&](const ServerChange& change) {
        return change.time > last->time && change.device != session_.device;
    };
    // Once set, the mark passes from stamp to stamp until an answer tells all. The test for rend
    // must stay in front, because isNews reads `last`.
    const bool missesNews = !tellsAll && (last == history_.stamps.rend() || last->missesNews ||
                                          std::ranges::any_of(history_.changes, isNews));
    history_.stamps.push_back({.time = profile.syncTime, .device = session_.device, .missesNews = missesNews});
    // Of each device: one that looks on for a day must not push out what another one has. The oldest is what the device
    // named last, and still has when all answers since then were lost.
    if (std::ranges::count_if(history_.stamps, isOfThisDevice) > MostStamps) {
        // With 21 stamps of this device, the first stays and the second goes.
        const auto oldest = std::ranges::find_if(history_.stamps, isOfThisDevice);
        history_.stamps.erase(std::find_if(oldest + 1, history_.stamps.end(), isOfThisDevice));
    }
}

// The named stamp itself stays, since the device may name it again.
void History::ForgetStampsBefore(int stamp) {
    std::erase_if(history_.stamps,
                  [&](const SyncStamp& known) { return known.time < stamp && known.device == session_.device; });
}

// The time alone isn't enough: another device may have been given that stamp.
bool History::IsKnown(int stamp) const {
    return std::ranges::any_of(history_.stamps, [&](const SyncStamp& known) {
        return known.time == stamp && known.device == session_.device;
    });
}

// Takes the newest stamp of this device on which a state was added. If the request names that
// stamp or an earlier one, the game hasn't heard the answer to that state and should be sending it
// again. States that come without it show that it is gone. A request with no states proves nothing
// and gives false.
bool History::HasForgotten(const InitialSyncRequest& request) const {
    const auto last = std::ranges::find_if(
        history_.stamps.rbegin(), history_.stamps.rend(),
        [&](const SyncStamp& known) { return known.device == session_.device && !known.lastState.empty(); });
    return last != history_.stamps.rend() && last->time >= request.lastSynTime && !request.syncStates.empty() &&
           std::ranges::find(request.syncStates, last->lastState, DigestOf) == request.syncStates.end();
}

// A state with merge actions is known by its digest, one without them by its recordId under its
// stamp. The digest is set as lastState in both cases, also when the state turns out to be a
// repeat, because HasForgotten compares with what came last. A plain state on an unknown stamp
// counts as new each time.
bool History::Add(int stamp, const SyncStateStructure& state) {
    const std::string digest = DigestOf(state);
    const auto known = std::ranges::find(history_.stamps, stamp, &SyncStamp::time);
    if (known != history_.stamps.end()) known->lastState = digest;
    if (state.mergeActions.empty())
        // It looks like any other with the same board, so only its number tells them apart.
        return known == history_.stamps.end() || known->plainRecords.insert(state.recordId).second;
    if (std::ranges::find(history_.appliedStates, digest) != history_.appliedStates.end()) return false;
    history_.appliedStates.push_back(digest);
    // The oldest digest goes first; a state that comes again after that counts as new.
    if (history_.appliedStates.size() > MostStates) history_.appliedStates.erase(history_.appliedStates.begin());
    return true;
}

bool History::Has(const SyncStateStructure& state) const {
    return std::ranges::find(history_.appliedStates, DigestOf(state)) != history_.appliedStates.end();
}

// A state that was applied before and comes again shows that the game never got the answer to it,
// nor what was told beside it.
bool History::MissesNews(const InitialSyncRequest& request) const {
    const auto stamp = std::ranges::find(history_.stamps, request.lastSynTime, &SyncStamp::time);
    return (stamp != history_.stamps.end() && stamp->missesNews) ||
           std::ranges::any_of(request.syncStates, [this](const SyncStateStructure& state) { return Has(state); });
}

void History::ForgetOtherDevices() {
    std::erase_if(history_.stamps, [&](const SyncStamp& stamp) { return stamp.device != session_.device; });
}

// Marks the stamps that other devices hold now; those of this device keep the mark they had.
void History::NoteTime() {
    for (SyncStamp& stamp : history_.stamps) stamp.missesTime |= stamp.device != session_.device;
}

bool History::MissesTime(int stamp) const {
    const auto known = std::ranges::find(history_.stamps, stamp, &SyncStamp::time);
    return known != history_.stamps.end() && known->missesTime;
}

// Those that this device has heard of are kept: another one may still miss them.
bool History::HasLostAnswersSince(int stamp) {
    bool hasLost = false;
    for (ServerChange& change : history_.changes) {
        if (change.time <= stamp) continue;
        hasLost = true;
        // TakeVideo looks for this mark, so this has to run before it. A change made for another
        // device makes the result true as well, but isn't marked.
        change.isMissed |= change.device == session_.device;
    }
    return hasLost;
}

// The key is cleared once it has matched, so one lost answer excuses one purchase. Changes without
// a video hold an empty key, so `purchaseKey` must not be empty.
bool History::TakeVideo(const std::string& purchaseKey) {
    const auto change = std::ranges::find_if(history_.changes, [&](const ServerChange& known) {
        return known.isMissed && known.device == session_.device && known.paidByVideo == purchaseKey;
    });
    if (change == history_.changes.end()) return false;
    change->paidByVideo.clear();
    return true;
}

void History::ForgetVideos() {
    for (ServerChange& change : history_.changes)
        if (change.device == session_.device) change.paidByVideo.clear();
}

// Works through the changes from the oldest to the newest. Energy that came back with time is
// counted first, as Watch does it too, so the differences in energy don't contain it.
void History::RepeatLostAnswers(int stamp, const std::set<int>& boards) {
    ProfileStructure& profile = session_.Profile();
    RestoreEnergy(session_);
    for (const ServerChange& change : history_.changes) {
        if (change.time <= stamp) continue;
        server::Add(profile.stars, change.stars);
        server::Add(profile.credits, change.credits);
        server::Add(profile.energy, change.energy);
        server::Add(profile.exp, change.exp);
        const auto isTaken = [&](const auto& item) {
            return item && std::ranges::find(change.takenUids, item->uid) != change.takenUids.end();
        };
        // Boards that the game sent lack the server's changes. The other ones are the server's own
        // and have them already, so nothing is replaced or taken there.
        for (const int id : boards) {
            const std::optional<Board> board = FindBoard(profile, id);
            if (!board) continue;
            for (const Shared<GridItemStructure>& changed : change.changed)
                for (GridItems* const place : board->Places())
                    std::ranges::replace_if(
                        *place, [&](const auto& item) { return item && item->uid == changed->uid; },
                        MakeShared<GridItemStructure>(*changed));
            // A taken item leaves an empty cell in the grid, so that the others keep their places.
            // The inventory closes up, and inbox and bubbles just get shorter.
            std::ranges::replace_if(board->mergeGrid, isTaken, nullptr);
            if (board->inventory) {
                std::ranges::replace_if(*board->inventory, isTaken, nullptr);
                CloseGaps(*board->inventory);
            }
            std::erase_if(board->inbox, isTaken);
            std::erase_if(board->bubbles, isTaken);
        }
        // The game may have given the same numbers to items of its own meanwhile.
        for (const auto& [id, items] : change.given) {
            // A board that the game didn't send still holds the given items, so only their numbers
            // are renewed. On one that it sent they go into its inbox, and when the board is gone,
            // into that of the profile.
            const std::optional<Board> board = FindBoard(profile, id);
            if (board && !boards.contains(id)) {
                Renumber(profile, *board, items);
                continue;
            }
            for (const Shared<GridItemStructure>& item : items) {
                GridItems& inbox = board ? board->inbox : profile.inbox;
                inbox.push_back(MakeShared<GridItemStructure>(*item));
                inbox.back()->uid = ++profile.gridItemUidSeq;
            }
        }
    }
}

// Must be made before the server touches the profile, since all that happens later counts as its
// change.
History::Watch::Watch(Session& session)
    : session_(session), items_(ItemsOf(session.Profile())), bubbles_(BubblesOf(session.Profile())) {
    // Here, since it is no change of the server's: the game counts it too.
    RestoreEnergy(session);
    before_ = BalancesOf(session.Profile());
}

// Leaves device and time empty; Note fills them in.
ServerChange History::Watch::Change() const {
    ProfileStructure& profile = session_.Profile();
    ServerChange change = BalancesOf(profile);
    change.stars -= before_.stars;
    change.credits -= before_.credits;
    change.energy -= before_.energy;
    change.exp -= before_.exp;
    std::set<int> left;
    for (const Board& board : AllBoards(profile))
        for (const GridItems* place : board.Places())
            for (const Shared<GridItemStructure>& item : *place) {
                if (!item) continue;
                left.insert(item->uid);
                // An item whose number wasn't there before was given, and one whose text differs
                // was changed. From numbers 3, 5, 9 to 3, 9, 12, the 12 is given and the 5 is
                // taken.
                const auto before = items_.find(item->uid);
                if (before != items_.end() && before->second == ToJson(*item)) continue;
                GridItems& list = before == items_.end() ? change.given[board.id] : change.changed;
                list.push_back(MakeShared<GridItemStructure>(*item));
            }
    // set_difference needs both sides sorted, which the keys of a map and a set are. Items and
    // bubbles share one list, and RepeatLostAnswers looks for its numbers in both.
    std::ranges::set_difference(std::views::keys(items_), left, std::back_inserter(change.takenUids));
    std::ranges::set_difference(bubbles_, BubblesOf(profile), std::back_inserter(change.takenUids));
    change.paidByVideo = session_.paidByVideo;
    return change;
}

void History::Note(ServerChange change, bool tellsAll) {
    // Comes first, because the change is filed under the syncTime that this sets.
    Stamp(tellsAll);
    change.device = session_.device;
    change.time = session_.Profile().syncTime;
    history_.changes.push_back(std::move(change));
    if (history_.changes.size() <= MostChanges) return;
    // Nobody can go on from before that any more.
    const int forgotten = history_.changes.front().time;
    // A device on an earlier stamp would need the change that is dropped here. A stamp of just
    // that time stays, as its profile had the change in it.
    std::erase_if(history_.stamps, [=](const SyncStamp& stamp) { return stamp.time < forgotten; });
    history_.changes.erase(history_.changes.begin());
}

}  // namespace hearth::server
