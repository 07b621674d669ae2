#pragma once

#include <vector>

#include "data/model/PlayerProfile.h"
#include "data/store/StoredTable.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

struct ProfileDaoHeader {
    std::string server;  // the address of the one that sent the profile
};
BOOST_DESCRIBE_STRUCT(ProfileDaoHeader, (), (server))

// The player's profile on this device, twice: as the server sent it last, and as it is now.
class PlayerProfileRepository : public StoredTableOf<ProfileDaoHeader, ProfileStructure> {
public:
    PlayerProfileRepository();

    // Fills the live profile with what was saved. To be called once, after the configuration that was saved has been
    // registered: an item that no configuration knows would be lost. Until then nothing of the profile is written.
    // Throws for a faulty record, and then the same holds until the server's profile has come.
    void Load();
    bool IsLoaded() const { return isLoaded_; }
    // Takes over the server's profile, in full or in part (see PlayerProfile::Apply), and saves. Throws for a faulty
    // record; then nothing is changed.
    void ApplyServerSnapshot(const ProfileStructure& record, bool full);
    // The live profile becomes a new player's.
    void Wipe();

    const ProfileStructure& ServerSnapshot() const { return data_.body.front(); }
    const std::string& Server() const { return data_.header.server; }  // whose snapshot that is
    ProfileStructure CreateSnapshot() const { return profile_.ToStructure(); }

private:
    std::string ToText() override;

    PlayerProfile& profile_;
    bool isLoaded_ = false;
};

}  // namespace hearth
