/*
 * Changes what a player owns, by awards, by elapsed time and by payment, and draws by chance. One
 * table ties each balance to its profile field and to the refusal for lacking it, so giving and
 * paying go by the same list. Items become single grid items in a board's inbox, while buffs and
 * event experience have branches of their own. Everything works directly on the session's profile,
 * and nothing here saves it.
 */
#include "server/core/Awards.h"

#include <algorithm>

#include "server/core/Board.h"

namespace hearth::server {

namespace {

// Callers add in 64 bits first, so a sum too big for an int stops at the top instead of
// overflowing: 2147483640 + 100 gives 2147483647. A sum below zero becomes 0.
int Clamped(std::int64_t value) {
    return static_cast<int>(std::clamp<std::int64_t>(value, 0, INT32_MAX));
}

struct Balance {
    AssetKind kind;
    int ProfileStructure::* amount;
    ServerResultCode notEnough;
};
// A kind that is not in this table, such as CASH, passes through Pay without cost.
constexpr Balance Balances[] = {
    {AssetKind::CREDITS, &ProfileStructure::credits, ServerResultCode::NOT_ENOUGH_CREDITS},
    {AssetKind::STARS, &ProfileStructure::stars, ServerResultCode::NOT_ENOUGH_STARS},
    {AssetKind::ENERGY, &ProfileStructure::energy, ServerResultCode::NOT_ENOUGH_ENERGY},
    {AssetKind::EXPERIENCE, &ProfileStructure::exp, ServerResultCode::NOT_ENOUGH_EXPERIENCE},
    {AssetKind::ADS_VIEWS, &ProfileStructure::adsViews, ServerResultCode::ADVERTISING_VALIDATION_ERROR},
};

const Balance* FindBalance(AssetKind kind) {
    const Balance* const balance = std::ranges::find(Balances, kind, &Balance::kind);
    return balance == std::end(Balances) ? nullptr : balance;
}

// One that still runs goes on for so much longer.
void StartBuff(Session& session, int buffId, int seconds) {
    std::vector<BuffStateStructure>& buffs = *session.Profile().buffStates;
    auto buff = std::ranges::find(buffs, buffId, &BuffStateStructure::buffId);
    if (buff == buffs.end()) buff = buffs.insert(buffs.end(), {.buffId = buffId});
    // One that has run out begins anew from now, so the time since then is not counted. With now
    // at 1000, 600 more seconds end at 1600 if it expired at 400, but at 1900 if it runs until
    // 1300.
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
        // The answer names the board that really got the award, which is the main one when the
        // event is gone.
        award.boardId = board.id;
        if (award.assetKind == AssetKind::ITEM) {
            // A count of 0 or less still gives one item. A count of 3 gives three entries of count
            // 1, since each item has its own uid.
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
        if (const Balance* const balance = FindBalance(award.assetKind))
            profile.*balance->amount = Clamped(std::int64_t{profile.*balance->amount} + award.count);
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
    // At least a minute, so a parameter of 0 can't divide by zero.
    const int period = std::max(60, session.content.Parameter(NamedParameters::EnergyRestorePeriod));
    const int restored = std::max(0, session.now - profile.energyUpdateTime) / period;
    // Without this, the min below would cut energy that awards had raised above the limit.
    if (profile.energy >= EnergyRestoreLimit || restored == 0) return;
    profile.energy = std::min(EnergyRestoreLimit, profile.energy + restored);
    // Moves on by whole periods only, so the rest counts towards the next one: with a period of
    // 120 and 300 seconds gone, 2 energy come back and 60 seconds stay.
    profile.energyUpdateTime += restored * period;
}

void Pay(Session& session, AssetKind kind, int amount) {
    const Balance* const balance = FindBalance(kind);
    if (!balance) return;
    int& left = session.Profile().*balance->amount;
    // Thrown before this balance changes; having exactly the amount is enough.
    if (left < amount) throw Refusal(balance->notEnough);
    left -= amount;
}

std::size_t DrawWeighted(Random& random, const std::vector<std::pair<int, float>>& choice) {
    double left = 0;
    for (const auto& [id, chance] : choice) left += chance;
    // The chances need not add up to 100. With 70 and 30, a Unit of 0.8 makes 80; that is past the
    // first 70, so index 1 is drawn. The last entry is never compared, so rounding can't lead past
    // the end. An empty list gives 0, which the caller must not use as an index.
    left *= random.Unit();
    std::size_t drawn = 0;
    while (drawn + 1 < choice.size() && left >= choice[drawn].second) left -= choice[drawn++].second;
    return drawn;
}

}  // namespace hearth::server
