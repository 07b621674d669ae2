#include "server/requests/Gifts.h"

#include <utility>

#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/requests/Catalog.h"

namespace hearth::server {

namespace {

void GiveOne(Session& session, const Gift& gift) {
    session.account.loginRewards.push_back({.type = gift.type,
                                            .messageRu = gift.messageRu,
                                            .messageEn = gift.messageEn,
                                            .messageLocKey = gift.messageLocKey,
                                            .reward = Give(session, session.content.Awards(gift.awards))});
    session.account.gifts.hasLetterComeLast = !gift.daily;
}

// An event is soon over, and who is owed something has waited already.
bool CanWait(const Gift& gift) {
    return gift.duringEvent == 0 && gift.type != LoginRewardType::Compensation;
}

}  // namespace

bool IsLetterDue(Session& session, const Gift& gift) {
    ProfileStructure& profile = session.Profile();
    return !gift.daily && profile.level >= gift.fromLevel &&
           (gift.afterRepair == 0 || profile.completedQuestIds->contains(gift.afterRepair)) &&
           (gift.duringEvent == 0 || FindEvent(profile, gift.duringEvent));
}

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
    for (const Gift& gift : session.content.Rules().gifts)
        if (gift.daily) daily.push_back(&gift);
    const int lastDay = std::exchange(given.day, session.Day());
    const bool isDailyDue = lastDay != 0 && lastDay != session.Day() && !daily.empty();
    // One window is enough: what else is due waits for the next log-in, and the present of today for the next day. In
    // the mornings letters take turns with it: else few are left for the other visits of a day.
    const bool isDailysTurn = isDailyDue && given.hasLetterComeLast;
    for (const Gift& gift : session.content.Rules().gifts) {
        const bool waits = isDailysTurn && CanWait(gift);
        if (!waits && IsLetterDue(session, gift) && given.letters.insert(gift.Letter()).second)
            return GiveOne(session, gift);
    }
    if (isDailyDue) GiveOne(session, *daily[static_cast<std::size_t>(given.next++) % daily.size()]);
}

void ForgetGiftsSeen(Session& session, int stamp) {
    GiftsGiven& given = session.account.gifts;
    if (session.device != given.shownTo) return;
    if (stamp >= given.shownSince) session.account.loginRewards.clear();
    given.shownTo.clear();
}

}  // namespace hearth::server
