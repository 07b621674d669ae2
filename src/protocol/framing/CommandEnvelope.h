#pragma once

#include <string>

#include "protocol/framing/HeapByteBuf.h"
#include "protocol/framing/NetMessage.h"

namespace hearth {

// Kept as it came, so that a kind nobody knows is refused by who opens the envelope.
enum class PayloadEncoding : std::uint8_t { JSON = 0, COMPRESSED_JSON = 1 };

// The binary form in which messages travel: which message it is, and its JSON, plain or compressed.
struct CommandEnvelope : NetMessage {
    static constexpr std::int16_t Id = 1;

    std::int16_t commandId = 0;
    PayloadEncoding encoding = PayloadEncoding::JSON;
    Bytes payload;

    std::string ToText() const;
};

}  // namespace hearth
