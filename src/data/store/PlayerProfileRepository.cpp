/*
 * Stores two snapshots of the profile: in front the last one the server sent, at the back the
 * profile as it stands in the game. Load takes the back one; ToText renews it just before the
 * table is written.
 */
#include "data/store/PlayerProfileRepository.h"

#include "core/GameRegister.h"
#include "core/GameSettings.h"
#include "engine/record/ImplementRecord.h"
#include "protocol/record/ProfileRecords.h"

namespace hearth {

IMPLEMENT_RECORD(ProfileDaoHeader)
IMPLEMENT_RECORD(PlayerProfileRepository::Data)

PlayerProfileRepository::PlayerProfileRepository()
    : StoredTableOf("profile.db"), profile_(GameRegister::Get<PlayerProfile>()) {
    // With any other number of them, both begin as the present profile.
    if (data_.body.size() == 2) return;
    data_.body.assign(2, CreateSnapshot());
    Save();
}

void PlayerProfileRepository::Load() {
    profile_.Apply(data_.body.back(), true);
    isLoaded_ = true;
}

void PlayerProfileRepository::ApplyServerSnapshot(const ProfileStructure& record, bool full) {
    profile_.Apply(record, full);
    data_.body.front() = record;
    data_.header.server = GameSettings::MainServerUrl();
    // A partial snapshot doesn't make an unloaded profile count as loaded.
    isLoaded_ = isLoaded_ || full;
    Save();
}

void PlayerProfileRepository::Wipe() {
    profile_.Reset();
    data_.body.assign(2, CreateSnapshot());
    isLoaded_ = true;
    Save();
}

std::string PlayerProfileRepository::ToText() {
    // Before the profile is loaded, this would replace the stored progress with an unfilled one.
    if (isLoaded_) data_.body.back() = CreateSnapshot();
    return StoredTableOf::ToText();
}

}  // namespace hearth
