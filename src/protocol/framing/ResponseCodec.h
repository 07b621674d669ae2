#pragma once

#include <deque>
#include <functional>
#include <memory>

#include "engine/record/Shared.h"
#include "protocol/framing/CommandEnvelope.h"

namespace hearth {

struct GameRequest;

// Stands between the game's messages and the road to the server: numbers every request, puts it into its envelope, and
// gives every response the request that it answers.
class ResponseCodec {
public:
    // Asked for each message: from how many bytes on it is compressed.
    explicit ResponseCodec(std::function<int()> compressFrom) : compressFrom_(std::move(compressFrom)) {}

    // A request gets its `id` here. Numbers go up for the whole process and never come again.
    CommandEnvelope Encode(const std::shared_ptr<NetMessage>& message);
    // Throws what CommandEnvelope::Unpack throws. A response to none of the last 20 requests comes without its request.
    std::shared_ptr<NetMessage> Decode(const CommandEnvelope& envelope) const;

private:
    static constexpr std::size_t MaxRecentRequests = 20;

    std::function<int()> compressFrom_;
    std::deque<Shared<GameRequest>> recentRequests_;  // newest first
};

}  // namespace hearth
