#include "server/core/History.h"

#include <openssl/evp.h>

#include <algorithm>
#include <array>
#include <utility>

#include "engine/record/Json.h"
#include "protocol/framing/Hex.h"

namespace hearth::server {

namespace {

// A device that was offline for long sends many states at once, all on one stamp.
constexpr std::size_t MostStamps = 20, MostChanges = 20, MostStates = 200;

template <class List>
void KeepNewest(List& list, std::size_t most) {
    if (list.size() > most) list.erase(list.begin(), list.end() - static_cast<std::ptrdiff_t>(most));
}

// All items that the player has on the main board and beside it.
std::map<int, Shared<GridItemStructure>> ItemsOf(const ProfileStructure& profile) {
    std::map<int, Shared<GridItemStructure>> items;
    for (const GridItems* list : {&profile.mergeGrid, &profile.inbox, &*profile.inventory})
        for (const Shared<GridItemStructure>& item : *list)
            if (item) items.emplace(item->uid, item);
    return items;
}

ServerChange BalancesOf(const ProfileStructure& profile) {
    return {.stars = profile.stars,
            .credits = profile.credits,
            .energy = profile.energy,
            .exp = profile.exp,
            .adsViews = profile.adsViews};
}

void Add(int& balance, int change) {
    balance = static_cast<int>(std::clamp<std::int64_t>(std::int64_t{balance} + change, 0, INT32_MAX));
}

}  // namespace

void History::Stamp() {
    ProfileStructure& profile = session_.Profile();
    profile.syncTime = std::max(session_.now, profile.syncTime + 1);
    history_.stamps.push_back({profile.syncTime, session_.device, {}});
    KeepNewest(history_.stamps, MostStamps);
}

bool History::IsKnown(int stamp) const {
    return std::ranges::any_of(history_.stamps, [&](const SyncStamp& known) {
        return known.time == stamp && known.device == session_.device;
    });
}

bool History::Add(int stamp, const SyncStateStructure& state) {
    if (state.mergeActions.empty()) {
        // It looks like any other with the same board, so only its number tells them apart.
        const auto known = std::ranges::find(history_.stamps, stamp, &SyncStamp::time);
        return known == history_.stamps.end() || known->plainRecords.insert(state.recordId).second;
    }
    const std::string json = ToJson(state);
    std::array<std::uint8_t, 32> digest{};
    EVP_Digest(json.data(), json.size(), digest.data(), nullptr, EVP_sha256(), nullptr);
    const std::string text = ToHex(digest);
    if (std::ranges::find(history_.appliedStates, text) != history_.appliedStates.end()) return false;
    history_.appliedStates.push_back(text);
    KeepNewest(history_.appliedStates, MostStates);
    return true;
}

void History::ForgetOtherDevices() {
    std::erase_if(history_.stamps, [&](const SyncStamp& stamp) { return stamp.device != session_.device; });
}

bool History::HasLostAnswersSince(int stamp) {
    std::erase_if(history_.changes, [&](const ServerChange& change) { return change.time <= stamp; });
    for (ServerChange& change : history_.changes)
        if (!change.boughtForVideo.empty())
            session_.account.shop.unansweredVideos.push_back(std::exchange(change.boughtForVideo, {}));
    return !history_.changes.empty();
}

void History::RepeatLostAnswers() {
    ProfileStructure& profile = session_.Profile();
    for (const ServerChange& change : history_.changes) {
        server::Add(profile.stars, change.stars);
        server::Add(profile.credits, change.credits);
        server::Add(profile.energy, change.energy);
        server::Add(profile.exp, change.exp);
        server::Add(profile.adsViews, change.adsViews);
        for (GridItems* list : {&profile.mergeGrid, &*profile.inventory})
            for (Shared<GridItemStructure>& item : *list)
                if (item && std::ranges::find(change.takenUids, item->uid) != change.takenUids.end()) item = nullptr;
        std::erase_if(profile.inbox, [&](const Shared<GridItemStructure>& item) {
            return item && std::ranges::find(change.takenUids, item->uid) != change.takenUids.end();
        });
        // The device may have given the same numbers to items of its own meanwhile.
        for (const Shared<GridItemStructure>& item : change.givenItems) {
            profile.inbox.push_back(MakeShared<GridItemStructure>(*item));
            profile.inbox.back()->uid = ++profile.gridItemUidSeq;
        }
    }
}

History::Watch::Watch(Session& session)
    : session_(session), before_(BalancesOf(session.Profile())), items_(ItemsOf(session.Profile())) {}

void History::Watch::Note() {
    ProfileStructure& profile = session_.Profile();
    ServerChange change = BalancesOf(profile);
    change.stars -= before_.stars;
    change.credits -= before_.credits;
    change.energy -= before_.energy;
    change.exp -= before_.exp;
    change.adsViews -= before_.adsViews;
    for (const auto& [uid, item] : ItemsOf(profile))
        if (!items_.erase(uid)) change.givenItems.push_back(MakeShared<GridItemStructure>(*item));
    for (const auto& [uid, item] : items_) change.takenUids.push_back(uid);

    History history(session_);
    history.Stamp();
    history.ForgetOtherDevices();
    change.time = profile.syncTime;
    change.boughtForVideo = session_.boughtForVideo;
    history.history_.changes.push_back(std::move(change));
    KeepNewest(history.history_.changes, MostChanges);
}

}  // namespace hearth::server
