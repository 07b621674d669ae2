/*
 * Signs an outgoing command and checks an incoming one with an MD5 digest over the command's bytes
 * followed by the shared secret. Signing and checking both go through Digest, so the two ends
 * agree only if they hold the same secret. The secret is one unlocked variable for the whole
 * process, so it has to be set before the first command.
 */
#include "protocol/framing/CommandSignature.h"

#include <openssl/crypto.h>
#include <openssl/evp.h>

#include <array>

#include "engine/base/Error.h"
#include "engine/base/Log.h"

namespace hearth {

namespace {

Bytes secret;

std::array<std::uint8_t, CommandSignature::Size> Digest(std::span<const std::uint8_t> bytes) {
    // A copy, because the secret has to follow the command's bytes in one run. MD5 yields 16
    // bytes, just what Size gives the array.
    Bytes all(bytes.begin(), bytes.end());
    all.insert(all.end(), secret.begin(), secret.end());
    std::array<std::uint8_t, CommandSignature::Size> digest{};
    if (!EVP_Digest(all.data(), all.size(), digest.data(), nullptr, EVP_md5(), nullptr)) throw Error("no MD5");
    return digest;
}

}  // namespace

void CommandSignature::SetSecret(std::string_view text) {
    secret.assign(text.begin(), text.end());
}

void CommandSignature::SignCommand(HeapByteBuf& buf, int start) {
    buf.MarkReaderIndex();
    buf.SetReaderIndex(start);
    const auto digest = Digest(buf.Readable());
    buf.SkipBytes(buf.ReadableBytes());
    buf.WriteBytes(digest);
}

bool CommandSignature::CheckSignature(HeapByteBuf& buf, int commandLength) {
    try {
        // For a commandLength of 100 the digest covers 84 bytes and the trailer is the 16 after
        // them. Below 16 this turns negative, passes the next test and is refused by Take.
        const int covered = commandLength - Size;
        if (buf.ReadableBytes() < covered)
            throw Error("readableBytes [" + std::to_string(buf.ReadableBytes()) + "] < commandLength [" +
                        std::to_string(commandLength) + "]");
        const auto expected = Digest(buf.ReadBytes(covered));
        std::array<std::uint8_t, Size> found{};
        buf.ReadBytes(found);
        // Takes the same time wherever the first difference lies, which a plain comparison would
        // not.
        return CRYPTO_memcmp(found.data(), expected.data(), Size) == 0;
    } catch (const std::exception& error) {
        LogError("in secure check: " + std::string(error.what()));
        return false;
    }
}

}  // namespace hearth
