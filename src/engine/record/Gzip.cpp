/*
 * Packs and unpacks gzip with libdeflate, which works on whole buffers and so needs the room for
 * its output beforehand. Packing asks for an upper bound; unpacking guesses, and tries again with
 * more room until a member fits or the limit is reached. Each thread keeps its own compressor and
 * decompressor.
 */
#include "engine/record/Gzip.h"

#include <libdeflate.h>

#include <algorithm>
#include <cstring>
#include <memory>

#include "engine/base/Error.h"

namespace hearth {

std::string GzipBytes(std::string_view bytes) {
    // Making a compressor costs more than a small message does.
    thread_local const std::unique_ptr<libdeflate_compressor, decltype(&libdeflate_free_compressor)> compressor(
        libdeflate_alloc_compressor(6), &libdeflate_free_compressor);
    std::string packed(libdeflate_gzip_compress_bound(compressor.get(), bytes.size()), '\0');
    packed.resize(libdeflate_gzip_compress(compressor.get(), bytes.data(), bytes.size(), packed.data(), packed.size()));
    return packed;
}

std::string GunzipBytes(std::string_view packed, std::size_t limit) {
    thread_local const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
        libdeflate_alloc_decompressor(), &libdeflate_free_decompressor);
    std::string bytes;
    std::size_t done = 0;
    do {
        // A member ends in its length. It is only a hint: the text may lie, and another member may follow.
        std::uint32_t hint = 0;
        if (packed.size() >= 18) std::memcpy(&hint, packed.data() + packed.size() - 4, 4);
        // The hint is held to 1000 times the input, so that a false length of 4 GB in a short text
        // doesn't claim that much memory.
        std::size_t room = std::min<std::size_t>(limit - done, std::min<std::size_t>(hint, 1000 * packed.size()));
        for (;;) {
            bytes.resize(done + room);
            std::size_t used = 0;
            std::size_t written = 0;
            const libdeflate_result result = libdeflate_gzip_decompress_ex(
                decompressor.get(), packed.data(), packed.size(), bytes.data() + done, room, &used, &written);
            if (result == LIBDEFLATE_SUCCESS) {
                done += written;
                packed.remove_prefix(used);
                break;
            }
            if (result != LIBDEFLATE_INSUFFICIENT_SPACE) throw FormatError("corrupt gzip data");
            if (room == limit - done)
                throw FormatError("gzip data unpacks to more than " + std::to_string(limit) + " bytes");
            // From a hint of 0 the room grows to 1024, then 3072, and stops at what the limit
            // leaves.
            room = std::min(limit - done, 2 * room + 1024);
        }
    } while (!packed.empty());
    // The last try may have had more room than it filled.
    bytes.resize(done);
    return bytes;
}

}  // namespace hearth
