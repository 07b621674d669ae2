/*
 * Numbers outgoing requests and keeps the latest, so that a response can be matched by requestId.
 */
#include "protocol/framing/ResponseCodec.h"

#include <algorithm>
#include <atomic>

#include "protocol/message/GameMessage.h"

namespace hearth {

CommandEnvelope ResponseCodec::Encode(const std::shared_ptr<NetMessage>& message) {
    // Shared by all codecs. The first request gets 1, which leaves 0 to mean that a response
    // answers none.
    static std::atomic<std::int32_t> lastId = 0;
    if (const auto request = std::dynamic_pointer_cast<GameRequest>(message)) {
        // Must precede Pack, or the envelope would carry the old id.
        request->id = ++lastId;
        if (recentRequests_.size() == MaxRecentRequests) recentRequests_.pop_back();
        recentRequests_.push_front(request);
    }
    return CommandEnvelope::Pack(*message, compressFrom_());
}

std::shared_ptr<NetMessage> ResponseCodec::Decode(const CommandEnvelope& envelope) const {
    std::shared_ptr<NetMessage> message = envelope.Unpack();
    if (const auto response = std::dynamic_pointer_cast<GameResponse>(message); response && response->requestId != 0) {
        const auto request =
            std::ranges::find(recentRequests_, response->requestId, [](const auto& r) { return r->id; });
        // The request stays remembered, so a second response to it finds it too.
        if (request != recentRequests_.end()) response->request = *request;
    }
    return message;
}

}  // namespace hearth
