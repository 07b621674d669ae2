#pragma once

#include <memory>

#include "engine/base/Error.h"
#include "protocol/framing/HeapByteBuf.h"
#include "protocol/framing/NetMessage.h"

namespace hearth {

// Writes one kind of command as bytes and reads it back.
class ICommandSerializer {
public:
    virtual ~ICommandSerializer() = default;

    // With its header, at the buffer's write position.
    virtual void Serialize(const NetMessage& command, HeapByteBuf& buf) const = 0;
    // The body alone; id and length stood in its header. Throws ProtocolException for a body that is none.
    virtual std::shared_ptr<NetMessage> Deserialize(HeapByteBuf& buf, std::int16_t id, std::int32_t length) const = 0;
};

// Bytes that are no command.
class ProtocolException : public Error {
public:
    ProtocolException(std::string message, std::shared_ptr<const NetMessage> partial,
                      std::source_location where = std::source_location::current())
        : Error("ProtocolException", std::move(message), where), partial(std::move(partial)) {}

    // As far as it was read.
    const std::shared_ptr<const NetMessage> partial;
};

}  // namespace hearth
