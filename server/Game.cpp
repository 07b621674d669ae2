#include "server/Game.h"

#include <algorithm>

#include "engine/record/Gzip.h"
#include "protocol/framing/ByteBufPool.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/message/ServerSettingsPush.h"
#include "protocol/message/ShopMessages.h"
#include "protocol/message/SyncMessages.h"
#include "server/requests/Catalog.h"
#include "server/requests/Times.h"

namespace hearth::server {

namespace {

// A game that was away for days sends less.
constexpr std::size_t LargestRequest = 16 << 20;
constexpr std::ptrdiff_t MostRecords = 300'000;
constexpr int RepeatsComeWithin = 300;

std::string Encode(std::span<const CommandEnvelope> commands) {
    std::unique_ptr<HeapByteBuf> buf = ByteBufPool::Get().Acquire();
    const Bytes bytes = CommandCodec::EncodeCommands(commands, *buf);
    ByteBufPool::Get().Release(std::move(buf));
    return {bytes.begin(), bytes.end()};
}

// None unless the body is one whole request. Nobody knows yet who sends it, and a few bytes could unpack to anything.
std::shared_ptr<GameRequest> Decode(std::string_view body) {
    try {
        std::vector<CommandEnvelope> commands;
        std::size_t position = 0;
        CommandCodec::DecodeCommands({reinterpret_cast<const std::uint8_t*>(body.data()), body.size()}, position,
                                     commands);
        if (commands.size() != 1 || position != body.size()) return nullptr;
        Bytes& payload = commands[0].payload;
        if (commands[0].encoding == PayloadEncoding::COMPRESSED_JSON) {
            const std::string json =
                GunzipBytes({reinterpret_cast<const char*>(payload.data()), payload.size()}, LargestRequest);
            payload.assign(json.begin(), json.end());
            commands[0].encoding = PayloadEncoding::JSON;
        }
        if (std::ranges::count(payload, '{') > MostRecords) throw FormatError("a request with too many records");
        return std::dynamic_pointer_cast<GameRequest>(commands[0].Unpack());
    } catch (const Error& error) {
        LogWarning("server: " + error.Message());
    }
    return nullptr;
}

}  // namespace

Game::Game(const std::filesystem::path& content, const std::filesystem::path& accounts, std::uint64_t seed,
           Rescue rescue, bool takesSlips)
    : content_(content, takesSlips),
      accounts_(accounts, [&](Account& account) { return rescue.Mend(account); }),
      random_(seed) {
    rescue.Reunite(accounts_);
}

Answer Game::Handle(std::string_view body, const Headers& headers, int now) {
    const std::shared_ptr<GameRequest> request = Decode(body);
    if (!request) return {.isUnderstood = false};

    const Identity identity = Identify(accounts_, headers);
    if (!identity.account) return Refuse(*request, identity.error);

    const auto* const sync = dynamic_cast<const InitialSyncRequest*>(request.get());
    const bool isNew = identity.account->registered == 0;
    // Only whoever says that it has no game yet begins one. The device of somebody whom this server has lost may hold
    // the last copy that there is, and a new game would take its place.
    if (isNew && (!sync || sync->lastSynTime != 0)) return Refuse(*request, ServerResultCode::ILLEGAL_STATE);

    const std::pair sender(identity.account->profile->id, identity.device);
    if (const auto last = last_.find(sender); last != last_.end() && last->second.request == body)
        return last->second.answer;
    std::erase_if(last_, [&](const auto& last) {
        return last.first == sender || std::abs(now - last.second.time) > RepeatsComeWithin;
    });

    Session session(*identity.account, accounts_, content_, random_, now, identity.device);
    std::shared_ptr<GameResponse> response;
    try {
        response = Play(session, *request, !identity.newToken.empty());
    } catch (...) {
        accounts_.Restore(session.account);  // it would be saved with the next request
        throw;
    }

    std::vector<CommandEnvelope> commands = std::move(session.before);
    if (response) commands.push_back(CommandEnvelope::Pack(*response));
    for (std::vector<CommandEnvelope>* more : {&session.after, &pushes_}) {
        commands.insert(commands.end(), more->begin(), more->end());
        more->clear();
    }
    Answer answer{.body = Encode(commands), .newToken = identity.newToken};
    // A synchronisation knows by itself what it has seen already.
    if (!sync) last_[sender] = {now, std::string(body), answer};
    return answer;
}

std::shared_ptr<GameResponse> Game::Play(Session& session, const GameRequest& request, bool hasNewToken) {
    const bool isNew = session.account.registered == 0;
    if (isNew)
        StartOver(session);
    else if (session.account.lastSeen == 0)  // the device's copy goes on
        CountAwardsAsTaken(session);
    // Time between two requests counts as play when it is short.
    const int pause = session.now - session.account.lastSeen;
    if (pause > 0 && pause <= 300) session.account.playedSeconds += pause;
    if (pause < 0) PutTimesRight(session);
    session.account.lastSeen = session.now;
    // A refused request goes back to what was saved, which must not cost the player any of this.
    if (isNew || pause < 0 || hasNewToken) accounts_.Save(session.account);

    if (refusesSync_ && typeid(request) == typeid(InitialSyncRequest)) {
        refusesSync_ = false;
        session.account.history = {};
    }
    const std::shared_ptr<GameResponse> response = requests_.Handle(session, request);
    if (pause < 0) {
        // The game has a catalogue whose sections end by the old clock.
        ProductsCatalogPush catalog;
        catalog.productsCatalog = CatalogOf(session);
        session.PushAfter(catalog);
    }
    accounts_.Save(session.account);
    return response;
}

Answer Game::Refuse(const GameRequest& request, ServerResultCode code) const {
    const std::shared_ptr<GameResponse> refusal = requests_.Refuse(request, code);
    if (!refusal) return {};
    return {.body = Encode(std::vector{CommandEnvelope::Pack(*refusal)})};
}

void Game::PushConfigs(ConfigUpdateType type) {
    pushes_.push_back(CommandEnvelope::Pack(content_.NextVersion(type)));
}

void Game::PushVersion(int lowest) {
    VersionPush push;
    push.version = lowest;
    pushes_.push_back(CommandEnvelope::Pack(push));
}

}  // namespace hearth::server
