#include "protocol/StringScrambler.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <memory>
#include <span>
#include <vector>

#include "engine/base/Error.h"
#include "engine/base/Random.h"
#include "engine/base/RandomInt.h"

namespace hearth {

namespace {

using Bytes = std::vector<std::uint8_t>;

constexpr std::uint8_t FormatVersion = 1;
constexpr std::size_t Block = 16, Header = 5;

enum class Way { Decrypt, Encrypt };

// The header holds the seed of the key. None when the text can't have been encrypted with it.
std::optional<Bytes> Translate(Way way, std::span<const std::uint8_t> header, std::span<const std::uint8_t> text) {
    RandomInt random(header[1] << 24 | header[2] << 16 | header[3] << 8 | header[4]);
    std::array<std::uint8_t, Block> key, start;
    for (std::size_t i = 0; i < Block; ++i) {
        key[i] = static_cast<std::uint8_t>(random.nextInt(256));
        start[i] = static_cast<std::uint8_t>(random.nextInt(256));
    }
    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    Bytes bytes(text.size() + Block);
    int body = 0, end = 0;
    if (EVP_CipherInit_ex(context.get(), EVP_aes_128_cbc(), nullptr, key.data(), start.data(), static_cast<int>(way)) !=
            1 ||
        EVP_CipherUpdate(context.get(), bytes.data(), &body, text.data(), static_cast<int>(text.size())) != 1 ||
        EVP_CipherFinal_ex(context.get(), bytes.data() + body, &end) != 1)
        return std::nullopt;
    bytes.resize(static_cast<std::size_t>(body + end));
    return bytes;
}

std::string Base64(const Bytes& bytes) {
    std::string text(4 * ((bytes.size() + 2) / 3), '\0');
    EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
    return text;
}

// Empty when it is none.
Bytes FromBase64(std::string_view text) {
    Bytes bytes(text.size());
    const int size = EVP_DecodeBlock(bytes.data(), reinterpret_cast<const unsigned char*>(text.data()),
                                     static_cast<int>(text.size()));
    const std::size_t padding = text.size() - (text.find_last_not_of('=') + 1);
    bytes.resize(size < 0 || padding > 2 ? 0 : static_cast<std::size_t>(size) - padding);
    return bytes;
}

}  // namespace

std::string StringScrambler::RandomLetters(int least, int most) {
    Random& random = Random::Get();
    std::string letters(static_cast<std::size_t>(random.Int(least, most + 1)), ' ');
    for (char& letter : letters) letter = static_cast<char>(random.Int('a', 'z' + 1));
    return letters;
}

std::string StringScrambler::Scramble(std::string_view text) {
    Bytes bytes(Header);
    if (RAND_bytes(bytes.data(), Header) != 1) throw Error("no randomness to scramble a text");
    bytes[0] = FormatVersion;
    bytes[1] &= 0x7f;  // no negative number
    const std::optional<Bytes> body =
        Translate(Way::Encrypt, bytes, {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
    if (!body) throw Error("a text can't be scrambled");
    bytes.insert(bytes.end(), body->begin(), body->end());
    return Base64(bytes);
}

std::optional<std::string> StringScrambler::Unscramble(std::string_view scrambled) {
    const Bytes bytes = FromBase64(scrambled);
    if (bytes.size() < Header + Block || bytes[0] != FormatVersion || bytes[1] > 0x7f) return std::nullopt;
    const std::optional<Bytes> text = Translate(Way::Decrypt, bytes, std::span(bytes).subspan(Header));
    return text ? std::optional<std::string>(std::in_place, text->begin(), text->end()) : std::nullopt;
}

}  // namespace hearth
