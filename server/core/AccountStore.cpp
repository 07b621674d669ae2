/*
 * Keeps the players' accounts in memory, with a JSON file for each profile number and the save
 * before it next to that. The constructor gathers the numbers from the file names and loads each
 * through Read, which turns to the earlier save, or to the caller's `mend`, when the newest is
 * missing or damaged. After that the lookups hand out accounts to be changed in place, and nothing
 * reaches the disk until Save. Beside each account stands the text last written, by which Save
 * sees whether anything changed and to which Restore returns.
 */
#include "server/core/AccountStore.h"

#include <unistd.h>

#include <algorithm>
#include <optional>
#include <set>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/record/ImplementRecord.h"
#include "engine/record/Json.h"

namespace hearth {

namespace server {

// Until 2027 a save had a field for each thing that is counted on a day.
struct OldDailyCounts {
    int merges = 0, credits = 0, orders = 0;
};
BOOST_DESCRIBE_STRUCT(OldDailyCounts, (), (merges, credits, orders))
struct OldAccount {
    OldDailyCounts daily;
};
BOOST_DESCRIBE_STRUCT(OldAccount, (), (daily))

}  // namespace server

IMPLEMENT_RECORD(server::OldDailyCounts)
IMPLEMENT_RECORD(server::OldAccount)
IMPLEMENT_RECORD(server::PlatformLink)
IMPLEMENT_RECORD(server::UserToken)
IMPLEMENT_RECORD(server::SyncStamp)
IMPLEMENT_RECORD(server::ServerChange)
IMPLEMENT_RECORD(server::SyncHistory)
IMPLEMENT_RECORD(server::OrderState)
IMPLEMENT_RECORD(server::ShopState)
IMPLEMENT_RECORD(server::DailyCounts)
IMPLEMENT_RECORD(server::EventTurn)
IMPLEMENT_RECORD(server::GiftsGiven)
IMPLEMENT_RECORD(server::Account)

namespace server {

namespace {

// Adds to the whole name, so 1001.json becomes 1001.json.before; the constructor looks for this
// ending too.
std::filesystem::path SaveBefore(std::filesystem::path file) {
    return file += ".before";
}

Account EmptyAccount(int profileId) {
    Account account;
    account.profile = MakeShared<ProfileStructure>();
    account.profile->id = profileId;
    return account;
}

// Reads the same text twice, once in each form. Old counts are taken over only above zero, so a
// save in the new form keeps its own: merges = 3 becomes done[DailyQuest_MergeItems] = 3, while an
// absent field changes nothing.
Account FromSave(std::string_view json) {
    Account account = FromJson<Account>(json);
    const OldDailyCounts old = FromJson<OldAccount>(json).daily;
    for (const auto& [task, count] : {std::pair(ProductType::DailyQuest_MergeItems, old.merges),
                                      std::pair(ProductType::DailyQuest_SpentCredits, old.credits),
                                      std::pair(ProductType::DailyQuest_CompleteTasks, old.orders)})
        if (count > 0) account.daily.done[task] = count;
    return account;
}

// Throws when the file is there but holds no account of this number.
std::optional<std::pair<Account, std::string>> ReadAccount(const std::filesystem::path& file, int profileId) {
    std::optional<std::string> saved = ReadFile(file);
    if (!saved) return std::nullopt;
    Account account = FromSave(*saved);
    // Accounts are stored under the number in the file name, but Save goes by the one in the
    // profile. If the two differed, it would look for the wrong entry.
    if (account.profile->id != profileId) throw FormatError("it holds profile " + std::to_string(account.profile->id));
    return std::pair(std::move(account), std::move(*saved));
}

}  // namespace

AccountStore::AccountStore(std::filesystem::path folder, const Mend& mend) : folder_(std::move(folder)) {
    // Else the game would take each answer that can't be kept for a lost connection.
    MakeWritable(folder_);
    // A folder that doesn't exist yet passes; the loop below then finds nothing in it.
    if (access(folder_.c_str(), R_OK | W_OK | X_OK) != 0 && errno != ENOENT)
        throw FileError("can't write to " + folder_.string() + ": " + std::generic_category().message(errno));

    // A set, since 1001.json and 1001.json.before both give 1001, and either alone is enough for
    // the player to be found.
    std::set<int> ids;
    std::error_code missing;
    for (const auto& file : std::filesystem::directory_iterator(folder_, missing)) {
        const std::string name = file.path().filename().string();
        const std::size_t end = name.find(".json");
        if (end != name.npos && (name.ends_with(".json") || name.ends_with(".json.before")))
            if (const auto id = ParseInt(name.substr(0, end))) ids.insert(*id);
    }
    for (const int id : ids) Read(id, mend);
}

std::filesystem::path AccountStore::FileOf(int profileId) const {
    return folder_ / (std::to_string(profileId) + ".json");
}

void AccountStore::Read(int profileId, const Mend& mend) {
    const std::filesystem::path newest = FileOf(profileId);
    std::string problems;
    // Nothing comes back for a missing file as for a damaged one, but only damage is noted in
    // `problems`.
    const auto read = [&](const std::filesystem::path& file) -> std::optional<Entry> {
        try {
            if (auto found = ReadAccount(file, profileId))
                return Entry{std::move(found->first), std::move(found->second)};
        } catch (const Error& error) {
            problems += file.string() + " can't be read (" + error.Message() + "); ";
        }
        return std::nullopt;
    };
    std::optional<Entry> entry = read(newest);
    if (!entry) {
        // The newest is also missing when Save was interrupted between its two steps. `mend` then
        // gets the earlier account, or an empty one; what it accepts has no saved text, which
        // marks it below as not yet on disk.
        entry = read(SaveBefore(newest));
        Account account = entry ? entry->account : EmptyAccount(profileId);
        if (mend && mend(account)) entry = Entry{.account = std::move(account)};
    }
    if (!entry)
        throw DamagedSaveError("the player's progress is damaged, and nothing was changed: " + problems +
                               "remove what is left of it to begin a new game");
    if (!problems.empty()) {
        LogWarning("server: " + problems + (entry->saved.empty() ? "what the device has" : "the save before it") +
                   " goes on");
        // Else it would take the place of the good one at the next save.
        LayAside(newest);
    }
    // Asked before the entry is moved away.
    const bool isMended = entry->saved.empty();
    const Account& account = entries_.emplace(profileId, std::move(*entry)).first->second.account;
    if (isMended) Save(account);
}

Account* AccountStore::Find(int profileId) {
    const auto entry = entries_.find(profileId);
    return entry == entries_.end() ? nullptr : &entry->second.account;
}

// Moves the token it finds to the end, so they stand in order of last use: a, b, c becomes a, c, b
// when b is asked for. This reaches the disk with the next Save.
Account* AccountStore::FindByToken(std::string_view tokenDigest) {
    for (auto& [id, entry] : entries_) {
        std::vector<UserToken>& tokens = entry.account.tokens;
        const auto token = std::ranges::find(tokens, tokenDigest, &UserToken::digest);
        if (token == tokens.end()) continue;
        std::rotate(token, token + 1, tokens.end());
        return &entry.account;
    }
    return nullptr;
}

Account* AccountStore::FindByLink(int platformId, std::string_view userId) {
    for (auto& [id, entry] : entries_)
        for (const PlatformLink& link : entry.account.links)
            if (link.platformId == platformId && link.userId == userId) return &entry.account;
    return nullptr;
}

// Searches every account, so a receipt used for one profile is known for the others as well.
bool AccountStore::KnowsReceipt(const std::string& receipt) const {
    return std::ranges::any_of(entries_,
                               [&](const auto& entry) { return entry.second.account.shop.receipts.contains(receipt); });
}

// Gives nullptr for several accounts as well as for none.
Account* AccountStore::FindOnly() {
    return entries_.size() == 1 ? &entries_.begin()->second.account : nullptr;
}

// The wanted number is used only if it is positive and free. Otherwise it is one above the
// highest: with 1001 and 1005 taken, 1006.
Account& AccountStore::Create(int profileId) {
    if (profileId <= 0 || entries_.contains(profileId))
        profileId = entries_.empty() ? 1001 : entries_.rbegin()->first + 1;
    return entries_[profileId].account = EmptyAccount(profileId);
}

void AccountStore::Save(const Account& account) {
    const int id = account.profile->id;
    std::string json = ToJson(account, JsonForm::Store);
    std::string& saved = entries_.at(id).saved;
    // Writing the same again would also push the real predecessor out of the .before file.
    if (json == saved) return;
    // Whenever this is interrupted, one of the two is whole and has all that was promised.
    const std::filesystem::path file = FileOf(id);
    std::error_code isFirst;
    // Fails harmlessly when there is no file, at the first save or after a write that failed; the
    // .before file then stays as it is.
    std::filesystem::rename(file, SaveBefore(file), isFirst);
    ReplaceFile(file, json);
    // Only after the write: if that throws, the old text remains, so the next Save tries again and
    // Restore still has its state.
    saved = std::move(json);
}

// Copies what is on disk, without changes made since the last Save. The constructor passes over
// the ending .old, so this copy is never loaded.
void AccountStore::KeepOld(const Account& account) {
    const std::filesystem::path file = FileOf(account.profile->id);
    std::error_code isGone;
    std::filesystem::copy_file(file, file.string() + ".old", std::filesystem::copy_options::overwrite_existing, isGone);
}

void AccountStore::Restore(Account& account) {
    const Entry& entry = entries_.at(account.profile->id);
    // Without a saved text, as after Create, the account stays as it is. Otherwise its whole
    // content is replaced, so references into it must not be used afterwards.
    if (!entry.saved.empty()) account = FromSave(entry.saved);
}

}  // namespace server
}  // namespace hearth
