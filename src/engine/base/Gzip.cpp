/*
 * Packs and unpacks whole gzip buffers with libdeflate, which writes into a buffer that must be
 * large enough from the start. Gzip() therefore asks for an upper bound and cuts the result down;
 * Gunzip() guesses, and doubles the buffer until the data fits or `largest` is reached. Each call
 * makes its own compressor or decompressor, so calls on several threads share nothing.
 */
#include "engine/base/Gzip.h"

#include <libdeflate.h>

#include <algorithm>
#include <memory>
#include <new>

#include "engine/base/Error.h"

namespace hearth {

namespace {

constexpr int UsualLevel = 6;
constexpr std::string_view Magic = "\x1f\x8b";
// No deflate stream unpacks to more than this many times its size.
constexpr std::size_t LargestRatio = 1032;

template <class Object, void (*Free)(Object*)>
struct Freer {
    void operator()(Object* object) const { Free(object); }
};
using Compressor = std::unique_ptr<libdeflate_compressor, Freer<libdeflate_compressor, libdeflate_free_compressor>>;
using Decompressor =
    std::unique_ptr<libdeflate_decompressor, Freer<libdeflate_decompressor, libdeflate_free_decompressor>>;

// The last four bytes tell the unpacked size. They can lie, so they are only the first guess.
std::size_t GuessSize(std::string_view packed) {
    std::size_t size = 0;
    // The size is stored with its lowest byte first, so going backwards from the end builds it: 10
    // 27 00 00 gives 0x2710, which is 10000.
    for (std::size_t i = 0; i < 4 && i < packed.size(); ++i)
        size = size << 8 | static_cast<unsigned char>(packed[packed.size() - 1 - i]);
    // Packed data of 20 bytes gets a guess of at most 20 * 1032 + 64 = 20704, whatever its end
    // claims; the least of 64 gives the doubling something to start from.
    return std::clamp<std::size_t>(size, 64, packed.size() * LargestRatio + 64);
}

}  // namespace

std::string Gzip(std::string_view bytes) {
    const Compressor compressor(libdeflate_alloc_compressor(UsualLevel));
    if (!compressor) throw std::bad_alloc();
    std::string packed(libdeflate_gzip_compress_bound(compressor.get(), bytes.size()), '\0');
    packed.resize(libdeflate_gzip_compress(compressor.get(), bytes.data(), bytes.size(), packed.data(), packed.size()));
    return packed;
}

std::string Gunzip(std::string_view packed, std::size_t largest) {
    const Decompressor decompressor(libdeflate_alloc_decompressor());
    if (!decompressor) throw std::bad_alloc();
    std::string bytes;
    std::size_t done = 0;
    // Several members in a row are one text; whatever else follows the last one is ignored.
    do {
        bytes.resize(std::min(done + GuessSize(packed), largest));
        std::size_t read = 0, written = 0;
        for (;;) {
            // Each try unpacks the member from its start again, to the place behind the members
            // already done. `read` then tells where the next one begins.
            const libdeflate_result result =
                libdeflate_gzip_decompress_ex(decompressor.get(), packed.data(), packed.size(), bytes.data() + done,
                                              bytes.size() - done, &read, &written);
            if (result == LIBDEFLATE_SUCCESS) break;
            if (result != LIBDEFLATE_INSUFFICIENT_SPACE) throw FormatError("damaged gzip data");
            if (bytes.size() == largest)
                throw FormatError("gzip data that unpacks to more than " + std::to_string(largest) + " bytes");
            bytes.resize(std::min(bytes.size() * 2, largest));
        }
        done += written;
        packed.remove_prefix(read);
    } while (packed.starts_with(Magic));
    bytes.resize(done);
    return bytes;
}

}  // namespace hearth
