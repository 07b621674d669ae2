/*
 * Packs a text as Base64 of a version byte, a seed of four bytes and the text encrypted with
 * AES-128 in CBC mode. The seed is drawn anew for each text, and Cipher derives both key and start
 * block from it. It travels in the header, so that a reader with the same generator can derive
 * them again.
 */
#include "data/platform/StringScrambler.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <memory>
#include <vector>

#include "core/random/RandomInt.h"
#include "engine/base/Error.h"
#include "engine/base/Random.h"

namespace hearth {

namespace {

constexpr std::uint8_t FormatVersion = 1;
constexpr std::size_t Block = 16, Header = 5;

struct Cipher {
    std::array<std::uint8_t, Block> key, start;

    // The order of the draws belongs to the format: key and start take turns, byte by byte.
    // Filling the whole key first would give other bytes for the same seed, and texts made earlier
    // could no longer be read.
    explicit Cipher(std::int32_t seed) {
        RandomInt random(seed);
        for (std::size_t i = 0; i < Block; ++i) {
            key[i] = static_cast<std::uint8_t>(random.nextInt(256));
            start[i] = static_cast<std::uint8_t>(random.nextInt(256));
        }
    }
};

std::string Base64(const std::vector<std::uint8_t>& bytes) {
    // Four characters for each begun group of three bytes: 21 bytes make 7 groups and 28
    // characters. EVP_EncodeBlock also writes a closing zero, which falls on the string's own
    // terminator.
    std::string text(4 * ((bytes.size() + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
    return text;
}

}  // namespace

std::string StringScrambler::RandomLetters(int least, int most) {
    Random& random = Random::Get();
    std::string letters(static_cast<std::size_t>(random.Int(least, most + 1)), ' ');
    for (char& letter : letters) letter = static_cast<char>(random.Int('a', 'z' + 1));
    return letters;
}

std::string StringScrambler::Scramble(std::string_view text) {
    std::array<std::uint8_t, 4> seed;
    if (RAND_bytes(seed.data(), seed.size()) != 1) throw Error("no randomness to scramble a text");
    seed[0] &= 0x7f;  // no negative number
    // The highest byte comes first: 1, 2, 3, 4 give 16909060. The header gets the same masked
    // bytes, so both sides start from one number.
    const Cipher cipher(seed[0] << 24 | seed[1] << 16 | seed[2] << 8 | seed[3]);

    // Padding adds 1 to 16 bytes, hence the spare block. A text of 5 bytes gets 26 here and is cut
    // to 21 below; one of 16 bytes fills all 37.
    std::vector<std::uint8_t> bytes(Header + text.size() + Block);
    bytes[0] = FormatVersion;
    std::copy(seed.begin(), seed.end(), bytes.begin() + 1);
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    int body = 0, end = 0;
    std::uint8_t* const out = bytes.data() + Header;
    if (EVP_EncryptInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, cipher.key.data(), cipher.start.data()) != 1 ||
        EVP_EncryptUpdate(context.get(), out, &body, reinterpret_cast<const std::uint8_t*>(text.data()),
                          static_cast<int>(text.size())) != 1 ||
        EVP_EncryptFinal_ex(context.get(), out + body, &end) != 1)
        throw Error("a text can't be scrambled");
    bytes.resize(Header + static_cast<std::size_t>(body + end));
    return Base64(bytes);
}

}  // namespace hearth
