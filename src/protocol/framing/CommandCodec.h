#pragma once

#include <span>
#include <vector>

#include "protocol/framing/CommandEnvelope.h"

namespace hearth {

// Turns commands into the bytes of an HTTP body and back: one after the other, each behind its header.
class CommandCodec {
public:
    // `buf` is only room to write in; what it held is gone.
    static Bytes EncodeCommands(std::span<const CommandEnvelope> commands, HeapByteBuf& buf);
    static Bytes EncodeCommand(const CommandEnvelope& command, HeapByteBuf& buf) {
        return EncodeCommands({&command, 1}, buf);
    }

    // Appends every whole command to `result`. A last one that was cut off is dropped with a log line. Bytes that are
    // no command throw; `result` keeps those before them, and `position` always tells where the reading stopped.
    static void DecodeCommands(std::span<const std::uint8_t> body, std::size_t& position,
                               std::vector<CommandEnvelope>& result);
};

}  // namespace hearth
