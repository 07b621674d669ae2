#pragma once

#include <filesystem>
#include <map>
#include <string_view>

#include "server/core/Account.h"

namespace hearth::server {

// All accounts, each in a file named after its number. What was saved once is never lost, and never half there.
class AccountStore {
public:
    // Reads what the folder holds. A file that can't be read is put aside.
    explicit AccountStore(std::filesystem::path folder);

    Account* Find(int profileId);
    Account* FindByToken(std::string_view tokenDigest);
    Account* FindByLink(int platformId, std::string_view userId);

    // A new one with the next free number; it holds no profile yet but for that.
    Account& Create();
    // On disk when it returns. Costs no writing when nothing has changed.
    void Save(const Account& account);
    // As it was saved last: undoes a request that was refused half-way.
    void Restore(Account& account);

private:
    struct Entry {
        Account account;
        std::string saved;
    };
    std::filesystem::path folder_;
    std::map<int, Entry> entries_;
};

}  // namespace hearth::server
