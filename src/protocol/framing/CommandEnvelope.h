#pragma once

#include <memory>
#include <string>

#include "engine/base/Error.h"
#include "engine/record/Record.h"
#include "protocol/framing/HeapByteBuf.h"

namespace hearth {

struct NetMessage;

// Kept as it came, so that a kind nobody knows is refused by whoever opens the envelope.
enum class PayloadEncoding : std::uint8_t { JSON = 0, COMPRESSED_JSON = 1 };
BOOST_DESCRIBE_ENUM(PayloadEncoding, JSON, COMPRESSED_JSON)

// The form in which every message travels: its number, and its JSON, plain or compressed.
struct CommandEnvelope {
    static constexpr std::int16_t Id = 1;  // in the header that stands before it

    std::int16_t commandId = 0;
    PayloadEncoding encoding = PayloadEncoding::JSON;
    Bytes payload;

    // Puts a message in, with every field. Its JSON is compressed from `compressFrom` bytes on; 0 or less means never.
    static CommandEnvelope Pack(const NetMessage& message, std::int32_t compressFrom = 0);
    // Takes it out. How much it may unpack to is limited, in size as in depth. Throws for a number or an encoding that
    // nobody knows, and for a payload that is no such message.
    std::shared_ptr<NetMessage> Unpack() const;

    // For the log: a long payload only shows its beginning.
    std::string ToText() const;
};

// Bytes that are no command.
class ProtocolException : public Error {
public:
    ProtocolException(std::string message, CommandEnvelope partial,
                      std::source_location where = std::source_location::current())
        : Error("ProtocolException", std::move(message), where), partial(std::move(partial)) {}

    const CommandEnvelope partial;  // as far as it was read
};

}  // namespace hearth
