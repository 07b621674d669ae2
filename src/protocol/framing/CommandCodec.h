#pragma once

#include <memory>
#include <span>
#include <vector>

#include "protocol/framing/ProtocolSerializerRegistry.h"

namespace hearth {

// Turns commands into the bytes of an HTTP body and back: one after the other, each behind its header.
class CommandCodec {
public:
    // The registry outlives the codec.
    explicit CommandCodec(const ProtocolSerializerRegistry& registry) : registry_(registry) {}

    // `buf` is only room to write in; what it held is gone.
    Bytes EncodeCommand(const NetMessage& command, HeapByteBuf& buf) const;
    Bytes EncodeCommands(std::span<const std::shared_ptr<const NetMessage>> commands, HeapByteBuf& buf) const;

    // Appends every whole command to `result`. A last one that was cut off is dropped with a log line. Bytes that are
    // no command throw; `result` keeps those before them, and `position` always tells where the reading stopped.
    void DecodeCommands(std::span<const std::uint8_t> body, std::size_t& position,
                        std::vector<std::shared_ptr<NetMessage>>& result) const;

private:
    const ProtocolSerializerRegistry& registry_;
};

}  // namespace hearth
