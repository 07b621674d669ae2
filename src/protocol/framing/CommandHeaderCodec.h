#pragma once

#include <cstdint>

#include "protocol/framing/HeapByteBuf.h"

namespace hearth {

// What stands before the body of every command: who can read the body, and its length.
struct CommandHeader {
    static constexpr int Size = 7;
    static constexpr std::int32_t MaxLength = 0x3FFFFFFF;

    std::int16_t id = 0;
    std::int32_t length = 0;
};

// Writes and reads headers. Three marker bits change their places from one written header to the next, for the whole
// process; a reader takes both forms and by them tells a header from anything else.
class CommandHeaderCodec {
public:
    static void WriteHeader(HeapByteBuf& buf, std::int16_t id, std::int32_t length);
    // Throws when the seven bytes are no header; they count as read then.
    static CommandHeader ReadHeader(HeapByteBuf& buf);
};

}  // namespace hearth
