#pragma once

#include <optional>
#include <span>

#include "protocol/framing/CommandEnvelope.h"
#include "protocol/framing/HeapByteBuf.h"

namespace hearth {

// Cuts what comes over a connection, in pieces of any length, into commands. Bytes that belong to none are skipped.
class CommandStream {
public:
    static constexpr int LargestBody = 16 << 20;

    void Add(std::span<const std::uint8_t> bytes) { buf_.WriteBytes(bytes); }
    // None while its last bytes are awaited.
    std::optional<CommandEnvelope> Next();

private:
    HeapByteBuf buf_{1024};
};

}  // namespace hearth
