#include "server/requests/Accounts.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "protocol/StringScrambler.h"
#include "protocol/message/AccountMessages.h"
#include "protocol/message/SyncMessages.h"
#include "server/core/Awards.h"
#include "server/core/Board.h"
#include "server/core/Digest.h"
#include "server/core/RandomKey.h"
#include "server/requests/Collections.h"
#include "server/requests/Quests.h"
#include "server/requests/Requests.h"

namespace hearth::server {

namespace {

constexpr std::size_t MostTokens = 10;
constexpr std::size_t LongestName = 64;

// Whoever links an account first shows the key that it is opened with from then on. Some phones scramble theirs anew
// for each sign-in: then what it says counts. Only the phone's maker could tell whether that is true.
std::string KeyDigest(std::string_view key) {
    const std::optional<std::string> text = StringScrambler::Unscramble(key);
    return Digest(text && text->starts_with("gameCenterId:") ? std::string_view(*text).substr(0, text->find('\n'))
                                                             : key);
}

bool IsKeyRight(const PlatformLink& link, std::string_view key) {
    return link.keyDigest == KeyDigest(key);
}

const PlatformLink* LinkOf(const Account& account, int platformId, std::string_view userId) {
    const auto link = std::ranges::find_if(
        account.links, [&](const PlatformLink& l) { return l.platformId == platformId && l.userId == userId; });
    return link == account.links.end() ? nullptr : &*link;
}

std::string Shortened(std::string text) {
    std::size_t end = std::min(text.size(), LongestName);
    while (end < text.size() && end > 0 && (text[end] & 0xC0) == 0x80) --end;  // never through a character
    text.resize(end);
    return text;
}

void SetName(Session& session, const ProfileNameRequest& request, ProfileNameResponse& response) {
    session.Profile().lang = Shortened(request.lang);
    session.Profile().name = Shortened(request.name);
    response.lang = session.Profile().lang;
    response.name = session.Profile().name;
}

void FindPlatformAccount(Session& session, const PlatformAccountRequest& request, PlatformAccountResponse& response) {
    Account* const owner = session.accounts.FindByLink(request.platformId, request.platformUserId);
    if (!owner) return;
    if (!IsKeyRight(*LinkOf(*owner, request.platformId, request.platformUserId), request.platformToken))
        throw Refusal(ServerResultCode::UNAUTHORIZED);
    response.profileStructure = owner->profile;
}

void LinkProfile(Session& session, const LinkProfileRequest& request, LinkProfileResponse& response) {
    if (request.platformUserId.empty() || request.platformToken.empty())
        throw Refusal(ServerResultCode::INVALID_ARGUMENT);
    Account* account = session.accounts.FindByLink(request.platformId, request.platformUserId);
    if (account) {
        // Whoever holds the account's key may go on with its profile, and with no other.
        if (!IsKeyRight(*LinkOf(*account, request.platformId, request.platformUserId), request.platformToken))
            throw Refusal(ServerResultCode::UNAUTHORIZED);
        if (request.linkProfileId != account->profile->id) throw Refusal(ServerResultCode::LINK_EXISTS);
    } else {
        account = &session.account;
        if (request.linkProfileId != account->profile->id) throw Refusal(ServerResultCode::INVALID_ARGUMENT);
        account->links.push_back({request.platformId, request.platformUserId, KeyDigest(request.platformToken)});
    }
    response.token = IssueToken(*account, session.device);
    response.profileStructure = account->profile;
    session.accounts.Save(*account);
}

void Wipe(Session& session, const WipeProgressRequest& request, WipeProgressResponse&) {
    Account& account = session.account;
    if (account.wipeDay != session.Day()) {
        account.wipeDay = session.Day();
        account.wipes = 0;
    }
    const bool isCode = request.confirmationCode.size() == 4 &&
                        std::ranges::all_of(request.confirmationCode, [](char c) { return c >= '0' && c <= '9'; });
    if (!isCode) throw Refusal(ServerResultCode::CONFIRMATION_CODE_ERROR);
    if (account.wipes >= session.content.Rules().newPlayer.wipesPerDay)
        throw Refusal(ServerResultCode::WIPE_LIMIT_REACHED);
    ++account.wipes;
    StartOver(session);
}

}  // namespace

std::string IssueToken(Account& account, const std::string& device) {
    const std::string token = RandomKey();
    if (account.tokens.size() == MostTokens) account.tokens.erase(account.tokens.begin());
    account.tokens.push_back({Digest(token), device});
    return token;
}

Identity Identify(AccountStore& accounts, const Headers& headers) {
    const auto header = [&](const std::string& name) {
        const auto found = headers.find("x-tarn-" + name);
        return found == headers.end() ? std::string() : found->second;
    };
    const std::string device = header("device");
    if (const std::string token = header("user-token"); !token.empty())
        return {.account = accounts.FindByToken(Digest(token)), .device = device};

    const int platformId = ParseInt(header("platform")).value_or(0);
    const std::string userId = header("platform-user"), key = header("platform-token");
    if (platformId <= 0 || userId.empty() || key.empty()) return {.error = ServerResultCode::REQUEST_HEADER_MISSING};
    Account* account = accounts.FindByLink(platformId, userId);
    if (!account) {
        account = &accounts.Create();
        account->links.push_back({platformId, userId, KeyDigest(key)});
    } else if (!IsKeyRight(*LinkOf(*account, platformId, userId), key)) {
        return {};
    }
    return {.account = account, .device = device, .newToken = IssueToken(*account, device)};
}

void LinkDevice(Account& account, const DeviceCopy& device) {
    if (!LinkOf(account, device.platformId, device.accountId))
        account.links.push_back({device.platformId, device.accountId, KeyDigest(device.key)});
}

void StartOver(Session& session) {
    Account& account = session.account;
    const ProfileStructure old = session.Profile();
    const NewPlayer& rules = session.content.Rules().newPlayer;

    Account fresh;
    fresh.registered = account.registered ? account.registered : session.now;
    fresh.lastSeen = session.now;
    fresh.playedSeconds = account.playedSeconds;
    fresh.links = account.links;
    fresh.tokens = account.tokens;
    fresh.wipes = account.wipes;
    fresh.wipeDay = account.wipeDay;
    fresh.begunAnew = old.syncTime;
    for (const UserToken& token : account.tokens)
        if (token.device != session.device) fresh.devicesToHear.insert(token.device);
    fresh.shop.receipts = account.shop.receipts;  // what was paid once is given once
    fresh.profile = MakeShared<ProfileStructure>();
    account = std::move(fresh);

    ProfileStructure& profile = session.Profile();
    profile.id = old.id;
    profile.syncTime = old.syncTime;
    profile.lang = old.lang;
    profile.name = old.name;
    profile.level = rules.level;
    profile.stars = rules.stars;
    profile.credits = rules.credits;
    profile.energy = rules.energy;
    profile.energyUpdateTime = session.now;
    profile.inventory = GridItems(static_cast<std::size_t>(rules.inventorySlots));
    profile.mergeGrid = BuildGrid(session, rules.board);
    profile.completedQuestIds.emplace();
    profile.unlockedItemIds.emplace();
    profile.globalDropCount.emplace();
    profile.buffStates.emplace();
    profile.obtainedGenerators.emplace();
    Give(session, session.content.Awards(rules.inbox));
    for (const Shared<GridItemStructure>& item : profile.mergeGrid)
        if (item && item->flags == 0) profile.unlockedItemIds->insert(item->itemId);
    OpenQuests(session);
    FillOrders(session);
}

void AddAccounts(Requests& requests) {
    requests.On<ProfileNameRequest, ProfileNameResponse>(SetName);
    requests.OnPlain<PlatformAccountRequest, PlatformAccountResponse>(FindPlatformAccount);
    requests.OnPlain<LinkProfileRequest, LinkProfileResponse>(LinkProfile);
    requests.On<WipeProgressRequest, WipeProgressResponse>(Wipe);
}

}  // namespace hearth::server
