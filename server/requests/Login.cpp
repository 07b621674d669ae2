#include "server/requests/Login.h"

#include <algorithm>

#include "protocol/message/ServerSettingsPush.h"
#include "protocol/message/SyncMessages.h"
#include "server/core/History.h"
#include "server/requests/Catalog.h"
#include "server/requests/Orders.h"

namespace hearth::server {

namespace {

constexpr int DevicePlatform = 10;  // its accounts come from the device itself, not from a sign-in service

}  // namespace

void Greet(Session& session) {
    ServerSettingsPush settings;
    settings.serverTime = session.now;
    settings.httpConnectTimeout = 10;
    settings.httpTimeout = 20;
    settings.networkMonitorInterval = 15;
    settings.serverPingEnabled = true;
    settings.serverPingTimeout = 10;
    settings.fbTrackAllStatistic = settings.firebaseTrackAllStatistic = true;
    settings.netIncomeCoeff = "0.65";
    session.Push(settings);
    // All of it at every log-in: the game keeps only a part of the tables over a restart.
    session.Push(session.content.Configs());
}

void CountLogin(Session& session) {
    ++session.Profile().loginCount;
    // The game forgets at its end what it wanted to send again; one that stays open has sent it before it logs in.
    History(session).ForgetVideos();
    DayFromRegistrationPush day;
    day.dayFromReg = (session.now - session.account.registered) / 86400;
    session.PushAfter(day);
}

Shared<EnterAccountStructure> EnterAccountOf(Session& session) {
    Account& account = session.account;
    auto enter = MakeShared<EnterAccountStructure>();
    enter->regDate = account.registered;
    for (const PlatformLink& link : account.links)
        if (link.platformId != DevicePlatform) enter->platformUserId = link.userId;
    enter->tutorialStages = account.tutorialStages;
    const int wipes = account.wipeDay == session.Day() ? account.wipes : 0;
    enter->wipesRemaining = std::max(0, session.content.Rules().newPlayer.wipesPerDay - wipes);
    enter->productsCatalog = CatalogOf(session);
    enter->ingameTime = account.playedSeconds;
    enter->country = "DE";
    enter->diary = account.diary;
    enter->onLoginRewards = account.loginRewards;
    enter->familyAwards = account.collections;
    enter->questTasks = OrdersOf(session);
    // Whoever has repaired something knows how to play, also when it is lost which lessons there were.
    const bool needsLessons = !account.tutorialStages.empty() || session.Profile().completedQuestIds->empty();
    enter->showTutorial = needsLessons && session.content.Parameter(NamedParameters::TutorialMainAvailable);
    return enter;
}

}  // namespace hearth::server
