#include "server/core/AccountStore.h"

#include <algorithm>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/record/ImplementRecord.h"
#include "engine/record/Json.h"

namespace hearth {

IMPLEMENT_RECORD(server::PlatformLink)
IMPLEMENT_RECORD(server::UserToken)
IMPLEMENT_RECORD(server::SyncStamp)
IMPLEMENT_RECORD(server::ServerChange)
IMPLEMENT_RECORD(server::SyncHistory)
IMPLEMENT_RECORD(server::OrderState)
IMPLEMENT_RECORD(server::ShopState)
IMPLEMENT_RECORD(server::DailyCounts)
IMPLEMENT_RECORD(server::Account)

namespace server {

AccountStore::AccountStore(std::filesystem::path folder) : folder_(std::move(folder)) {
    if (!std::filesystem::exists(folder_)) return;
    for (const auto& file : std::filesystem::directory_iterator(folder_)) {
        if (file.path().extension() != ".json") continue;
        try {
            std::string saved = ReadFile(file.path()).value_or("");
            Account account = FromJson<Account>(saved);
            const int id = account.profile->id;
            if (ParseInt(file.path().stem().string()) != id)
                throw FormatError("it holds profile " + std::to_string(id));
            entries_.emplace(id, Entry{std::move(account), std::move(saved)});
        } catch (const Error& error) {
            LogException(error, file.path().string() + " is put aside");
            std::error_code ignored;
            std::filesystem::rename(file.path(), file.path().string() + ".broken", ignored);
        }
    }
}

Account* AccountStore::Find(int profileId) {
    const auto entry = entries_.find(profileId);
    return entry == entries_.end() ? nullptr : &entry->second.account;
}

Account* AccountStore::FindByToken(std::string_view tokenDigest) {
    for (auto& [id, entry] : entries_)
        if (std::ranges::find(entry.account.tokens, tokenDigest, &UserToken::digest) != entry.account.tokens.end())
            return &entry.account;
    return nullptr;
}

Account* AccountStore::FindByLink(int platformId, std::string_view userId) {
    for (auto& [id, entry] : entries_)
        for (const PlatformLink& link : entry.account.links)
            if (link.platformId == platformId && link.userId == userId) return &entry.account;
    return nullptr;
}

Account& AccountStore::Create() {
    const int id = entries_.empty() ? 1001 : entries_.rbegin()->first + 1;
    Account& account = entries_[id].account;
    account.profile = MakeShared<ProfileStructure>();
    account.profile->id = id;
    return account;
}

void AccountStore::Save(const Account& account) {
    const int id = account.profile->id;
    std::string json = ToJson(account, JsonForm::Store);
    std::string& saved = entries_.at(id).saved;
    if (json == saved) return;
    ReplaceFile(folder_ / (std::to_string(id) + ".json"), json);
    saved = std::move(json);
}

void AccountStore::Restore(Account& account) {
    const Entry& entry = entries_.at(account.profile->id);
    if (!entry.saved.empty()) account = FromJson<Account>(entry.saved);
}

}  // namespace server
}  // namespace hearth
