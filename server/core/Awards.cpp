#include "server/core/Awards.h"

#include <algorithm>

#include "server/core/Board.h"

namespace hearth::server {

namespace {

constexpr int EnergyLimit = 100;  // what time gives back ends here

int Clamped(std::int64_t value) {
    return static_cast<int>(std::clamp<std::int64_t>(value, 0, INT32_MAX));
}

int* BalanceOf(ProfileStructure& profile, AssetKind kind) {
    switch (kind) {
        case AssetKind::CREDITS:
            return &profile.credits;
        case AssetKind::STARS:
            return &profile.stars;
        case AssetKind::ENERGY:
            return &profile.energy;
        case AssetKind::EXPERIENCE:
            return &profile.exp;
        case AssetKind::ADS_VIEWS:
            return &profile.adsViews;
        default:
            return nullptr;
    }
}

// One that still runs goes on for so much longer.
void StartBuff(Session& session, int buffId, int seconds) {
    std::vector<BuffStateStructure>& buffs = *session.Profile().buffStates;
    auto buff = std::ranges::find(buffs, buffId, &BuffStateStructure::buffId);
    if (buff == buffs.end()) buff = buffs.insert(buffs.end(), {.buffId = buffId});
    if (buff->expired <= session.now) buff->activated = buff->expired = session.now;
    buff->expired += seconds;
}

}  // namespace

std::vector<GenericAwardStructure> Give(Session& session, const std::vector<GenericAwardStructure>& awards,
                                        int boardId) {
    ProfileStructure& profile = session.Profile();
    // An event may have ended meanwhile.
    const Board board = FindBoard(profile, boardId).value_or(*FindBoard(profile, MainBoard));
    std::vector<GenericAwardStructure> given;
    for (GenericAwardStructure award : awards) {
        award.boardId = board.id;
        if (award.assetKind == AssetKind::ITEM) {
            const int count = std::max(award.count, 1);
            award.count = 1;
            for (int i = 0; i < count; ++i) {
                const Shared<GridItemStructure> item = NewItem(profile, award.itemId);
                board.inbox.push_back(item);
                award.itemUid = item->uid;
                given.push_back(award);
            }
            continue;
        }
        if (int* const balance = BalanceOf(profile, award.assetKind))
            *balance = Clamped(std::int64_t{*balance} + award.count);
        else if (award.assetKind == AssetKind::ACTIVATE_BUFF)
            StartBuff(session, award.itemId, award.count * 60);
        else if (GameBoardStructure* const event = FindEvent(profile, board.id);
                 event && award.assetKind == AssetKind::GameBoardEvent_BpExperience)
            event->bpExperience = Clamped(std::int64_t{event->bpExperience} + award.count);
        given.push_back(award);
    }
    return given;
}

void RestoreEnergy(Session& session) {
    ProfileStructure& profile = session.Profile();
    const int period = std::max(60, session.content.Parameter("energy.restore.period"));
    const int restored = std::max(0, session.now - profile.energyUpdateTime) / period;
    if (profile.energy >= EnergyLimit || restored == 0) return;
    profile.energy = std::min(EnergyLimit, profile.energy + restored);
    profile.energyUpdateTime += restored * period;
}

void Pay(Session& session, AssetKind kind, int amount) {
    int* const balance = BalanceOf(session.Profile(), kind);
    if (!balance) return;
    if (*balance < amount) {
        switch (kind) {
            case AssetKind::STARS:
                throw Refusal(ServerResultCode::NOT_ENOUGH_STARS);
            case AssetKind::CREDITS:
                throw Refusal(ServerResultCode::NOT_ENOUGH_CREDITS);
            case AssetKind::ENERGY:
                throw Refusal(ServerResultCode::NOT_ENOUGH_ENERGY);
            case AssetKind::EXPERIENCE:
                throw Refusal(ServerResultCode::NOT_ENOUGH_EXPERIENCE);
            default:
                throw Refusal(ServerResultCode::ADVERTISING_VALIDATION_ERROR);
        }
    }
    *balance -= amount;
}

std::size_t DrawWeighted(Random& random, const std::vector<std::pair<int, float>>& choice) {
    double left = 0;
    for (const auto& [id, chance] : choice) left += chance;
    left *= random.Unit();
    std::size_t drawn = 0;
    while (drawn + 1 < choice.size() && left >= choice[drawn].second) left -= choice[drawn++].second;
    return drawn;
}

}  // namespace hearth::server
