/*
 * Hashes a text with OpenSSL's one-shot SHA-256 and writes the 32 bytes out as 64 hex digits.
 */
#include "server/core/Digest.h"

#include <openssl/evp.h>

#include <array>

#include "protocol/framing/Hex.h"

namespace hearth::server {

std::string Digest(std::string_view text) {
    std::array<std::uint8_t, 32> digest{};
    EVP_Digest(text.data(), text.size(), digest.data(), nullptr, EVP_sha256(), nullptr);
    return ToHex(digest);
}

}  // namespace hearth::server
