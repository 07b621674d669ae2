/*
 * Draws 32 bytes from OpenSSL's random generator and returns them in hex; when that fails it
 * throws and gives no key.
 */
#include "server/core/RandomKey.h"

#include <openssl/rand.h>

#include <array>

#include "engine/base/Error.h"
#include "protocol/framing/Hex.h"

namespace hearth::server {

std::string RandomKey() {
    std::array<std::uint8_t, 32> bytes{};
    if (RAND_bytes(bytes.data(), static_cast<int>(bytes.size())) != 1) throw Error("no random bytes for a key");
    return ToHex(bytes);
}

}  // namespace hearth::server
