/*
 * Lowers stored times that lie further ahead than the present clock can explain. A time is capped
 * at now, or at now plus the full length that belongs to it, and is never raised, so a second call
 * with the same clock changes nothing more.
 */
#include "server/requests/Times.h"

#include <algorithm>

namespace hearth::server {

bool IsSurelyWrong(int now) {
    constexpr int ThisVersion = 1'767'225'600;  // 2026-01-01
    return now < ThisVersion;
}

void PutTimesRight(Session& session) {
    const int now = session.now;
    const GameRules& rules = session.content.Rules();
    ProfileStructure& profile = session.Profile();
    const auto notLaterThan = [](int& time, int latest) { time = std::min(time, latest); };

    // This stands before the return, so even a surely wrong clock lowers it.
    notLaterThan(profile.energyUpdateTime, now);  // it goes on coming back
    if (IsSurelyWrong(now)) return;
    notLaterThan(session.account.registered, now);
    for (BuffStateStructure& buff : *profile.buffStates) {
        // The length must be taken before either end is lowered. With now at T, a buff from T+5000
        // to T+5600 becomes T to T+600; one that has already begun stays as it is.
        const int seconds = buff.expired - buff.activated;
        notLaterThan(buff.activated, now);
        notLaterThan(buff.expired, now + seconds);
    }
    for (GameBoardStructure& board : profile.gameBoards) {
        // Several events can share a board, so the longest sets the cap. A board without an event
        // keeps its finish.
        int longest = 0;  // of its rows
        for (const EventBoard& event : rules.events)
            if (event.boardId == board.boardId) longest = std::max(longest, event.Seconds());
        if (longest > 0) notLaterThan(board.finish, now + longest);
    }
    if (profile.giftMarathon)
        for (const Marathon& marathon : rules.marathons)
            if (marathon.id == profile.giftMarathon->id)
                notLaterThan(profile.giftMarathon->expiryTime, now + marathon.seconds);

    ShopState& shop = session.account.shop;
    for (auto& [key, boughtAt] : shop.offerPayments) notLaterThan(boughtAt, now);
    for (auto& [name, since] : shop.offeredSince) notLaterThan(since, now);
    notLaterThan(shop.flashSaleEnds, now + rules.shop.flashSale.seconds);
    notLaterThan(shop.instantOfferEnds, now + rules.shop.instantOffer.seconds);
    notLaterThan(shop.instantOfferFrom, now + rules.shop.instantOffer.pauseSeconds);
}

}  // namespace hearth::server
