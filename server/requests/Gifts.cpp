#include "server/requests/Gifts.h"

#include <utility>

#include "server/core/Awards.h"
#include "server/requests/Catalog.h"

namespace hearth::server {

namespace {

void GiveOne(Session& session, const Gift& gift) {
    session.account.loginRewards.push_back({.type = gift.type,
                                            .messageRu = gift.messageRu,
                                            .messageEn = gift.messageEn,
                                            .messageLocKey = gift.messageLocKey,
                                            .reward = Give(session, session.content.Awards(gift.awards))});
}

}  // namespace

void GiveGifts(Session& session) {
    GiftsGiven& given = session.account.gifts;
    DailyCountsOf(session);  // with this log-in a new day may begin
    const auto bringLate = [&](std::vector<GenericAwardStructure>& prizes, const char* letter) {
        if (!prizes.empty())
            session.account.loginRewards.push_back(
                {.messageLocKey = letter, .reward = Give(session, MergeSameRewards(std::exchange(prizes, {})))});
    };
    bringLate(given.prizes, "gift.dailyQuests");
    bringLate(given.eventPrizes, "gift.event");
    std::vector<const Gift*> daily;
    bool hasLetter = false;
    for (const Gift& gift : session.content.Rules().gifts) {
        if (gift.Letter().empty())
            daily.push_back(&gift);
        else if (session.Profile().level >= gift.fromLevel && given.letters.insert(gift.Letter()).second) {
            GiveOne(session, gift);
            hasLetter = true;
        }
    }
    // One window is enough: the present that would come today comes the next day.
    const int lastDay = std::exchange(given.day, session.Day());
    if (hasLetter || lastDay == 0 || lastDay == session.Day() || daily.empty()) return;
    GiveOne(session, *daily[static_cast<std::size_t>(given.next++) % daily.size()]);
}

void ForgetGiftsSeen(Session& session, int stamp) {
    if (stamp >= session.account.gifts.shownSince) session.account.loginRewards.clear();
}

}  // namespace hearth::server
