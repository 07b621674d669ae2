#pragma once

#include <string_view>

#include "protocol/framing/HeapByteBuf.h"

namespace hearth {

// A trailer of 16 bytes that can prove a command to come from whoever knows the shared secret. Commands over HTTP carry
// none.
class CommandSignature {
public:
    static constexpr int Size = 16;

    // Empty from the start.
    static void SetSecret(std::string_view secret);
    // Appends the digest of what was written from `start` on.
    static void SignCommand(HeapByteBuf& buf, int start);
    // `commandLength` counts the trailer too. Reads both, and answers false for whatever is wrong.
    static bool CheckSignature(HeapByteBuf& buf, int commandLength);
};

}  // namespace hearth
