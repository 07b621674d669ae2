#pragma once

#include <filesystem>
#include <functional>
#include <map>
#include <string_view>

#include "engine/base/Files.h"
#include "server/core/Account.h"

namespace hearth::server {

// Nothing of a player can be read any more.
class DamagedSaveError : public FileError {
public:
    using FileError::FileError;
};

// All accounts, each in a file named after its number. What was saved once is never lost, and never half there. The
// save before the last is kept too: it takes over when the newest can't be read.
class AccountStore {
public:
    // Brings an account, whose newest save can't be read, up to date from elsewhere; false when it can't. It gets the
    // save before, or an empty one that has only its number.
    using Mend = std::function<bool(Account&)>;

    // Reads what the folder holds. Throws DamagedSaveError when nothing of a player can be read: whoever went on
    // from here would begin anew and lose all.
    explicit AccountStore(std::filesystem::path folder, const Mend& mend = nullptr);

    Account* Find(int profileId);
    // Its token counts as the newest from then on: whoever plays is the last to be forgotten.
    Account* FindByToken(std::string_view tokenDigest);
    Account* FindByLink(int platformId, std::string_view userId);
    // Whether any player has got what was paid for with this receipt.
    bool KnowsReceipt(const std::string& receipt) const;

    // None when there are more, or none at all.
    Account* FindOnly();

    // A new one with this number, or the next free one; it holds no profile yet but for that.
    Account& Create(int profileId = 0);
    // On disk when it returns. Costs no writing when nothing has changed.
    void Save(const Account& account);
    // Puts aside what is saved of it now, for whoever wants it back.
    void KeepOld(const Account& account);
    // As it was saved last: undoes a request that was refused half-way.
    void Restore(Account& account);

private:
    struct Entry {
        Account account;
        std::string saved;
    };
    std::filesystem::path FileOf(int profileId) const;
    void Read(int profileId, const Mend& mend);

    std::filesystem::path folder_;
    std::map<int, Entry> entries_;
};

}  // namespace hearth::server
