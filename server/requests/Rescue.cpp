/*
 * Compares the profile that a device kept with the server's accounts, and goes on from the
 * device's copy where that is newer or the account is gone. Mend changes one account without
 * saving it; Reunite searches the whole store, links the device and saves. Both replace a profile
 * through TakeOver. A no from the player in Mend is remembered and also keeps Reunite from taking
 * the copy, so Mend has to come first.
 */
#include "server/requests/Rescue.h"

#include <algorithm>
#include <iterator>
#include <utility>

#include "engine/base/Log.h"
#include "protocol/record/ProfileRecords.h"
#include "server/requests/Accounts.h"
#include "server/requests/Collections.h"
#include "server/requests/Gifts.h"
#include "server/requests/Quests.h"

namespace hearth::server {

namespace {

// The device goes on from here as if nothing had happened.
void TakeOver(Account& account, const DeviceCopy& device) {
    const int id = account.profile->id;
    account.profile = MakeShared(*device.profile);
    account.profile->id = id;
    // All earlier stamps go: with a copy of time 500 the history holds just 500 for this device,
    // the same as the profile's syncTime.
    account.history = {.stamps = {{.time = account.profile->syncTime, .device = device.device}}};
    if (account.registered == 0) account.registered = account.profile->syncTime;
    LinkDevice(account, device);
}

}  // namespace

Rescue::Rescue(std::optional<DeviceCopy> device, std::function<bool()> isWanted, std::string serverKey)
    : device_(std::move(device)), isWanted_(std::move(isWanted)), serverKey_(std::move(serverKey)) {}

bool Rescue::IsFromThisServer() const {
    // The slashes make the key match as a whole path segment: key ab is found in /ab/ but not in
    // /abc/.
    return device_->server.find("/" + serverKey_ + "/") != std::string::npos;
}

// Whoever has played with a server elsewhere finds the game there again.
bool Rescue::IsFromThisMachine() const {
    return device_->server.empty() || device_->server.starts_with("http://127.0.0.1:");
}

bool Rescue::Mend(Account& account) {
    if (!device_ || !device_->profile || !IsFromThisMachine()) return false;
    const ProfileStructure& copy = *device_->profile;
    // Equal times are no gain: a copy of 500 against a save of 500 is turned down before the
    // player is asked.
    if (copy.id != account.profile->id || copy.syncTime <= account.profile->syncTime) return false;
    isRefused_ = isWanted_ && !isWanted_();
    if (isRefused_) return false;
    TakeOver(account, *device_);
    return true;
}

void Rescue::Reunite(AccountStore& accounts) const {
    if (!device_) return;
    Account* account = accounts.FindByLink(device_->platformId, device_->accountId);
    const ProfileStructure* const copy = device_->profile.get();
    if (!account) {
        // The device has lost its name too.
        account = !copy ? accounts.FindOnly() : IsFromThisServer() ? accounts.Find(copy->id) : nullptr;
        // The link is saved even if the copy is then refused or isn't newer.
        if (account) {
            LinkDevice(*account, *device_);
            accounts.Save(*account);
        }
    }
    if (!copy || isRefused_) return;
    if (!account) {
        if (!IsFromThisMachine()) return;
        account = &accounts.Create(copy->id);
        LogWarning("server: profile " + std::to_string(copy->id) + " is missing; what the device has goes on");
    } else {
        // Each stamp is saved here before it is sent.
        const bool isOutdated = copy->syncTime > account->profile->syncTime;
        // After a successful Mend both times are equal, so the copy isn't taken a second time.
        if (!isOutdated || copy->id != account->profile->id || !IsFromThisServer()) return;
        LogWarning("server: profile " + std::to_string(copy->id) + " is an old copy; what the device has goes on");
        accounts.KeepOld(*account);
        // The first lessons would find another board. Whoever has repaired something gets none when there is no list.
        if (account->profile->completedQuestIds->empty() && !copy->completedQuestIds->empty())
            account->tutorialStages.clear();
    }
    TakeOver(*account, *device_);
    account->lastSeen = 0;
    accounts.Save(*account);
}

void CountAwardsAsTaken(Session& session) {
    Account& account = session.account;
    // The loop reaches only families that the account already lists, so they are filled in first.
    FillCollections(session);
    for (FamilyAwardStateStructure& family : account.collections) {
        std::ranges::move(std::exchange(family.levelAwards, {}), std::back_inserter(family.awardedLevels));
        if (family.collectionStatus == CollectionStatus::UNLOCKED) family.collectionStatus = CollectionStatus::AWARDED;
    }
    // New photos have to be in the diary before the loop below, or they would stay unread.
    AddMissingPhotos(session);
    for (DiaryRecordStructure& photo : account.diary)
        if (photo.readDate == 0) photo.readDate = session.now;
    for (const Gift& gift : session.content.Rules().gifts)
        if (IsLetterDue(session, gift)) account.gifts.letters.insert(gift.Letter());
    account.gifts.prizes.clear();
    account.gifts.eventPrizes.clear();
    account.daily = {};
    // The step lands one below the first visible one: if that is 4, marathonStep becomes 3.
    // Without visible steps it stays as it was.
    if (const auto& marathon = session.Profile().giftMarathon; marathon && !marathon->visibleSteps.empty())
        account.marathonStep = marathon->visibleSteps.front().step - 1;
    // Whoever has got so far knows what the first orders teach.
    if (session.Profile().level > 1)
        account.orders.opening = static_cast<int>(session.content.Rules().orders.opening.size());
}

}  // namespace hearth::server
