/*
 * Decodes a Vorbis file piece by piece, starting over at its end, and adds it to a buffer of
 * samples that may already hold other sound. MixInto glides from the volume it last reached to the
 * one now wanted, so that changes don't click.
 */
#include "engine/sound/MusicStream.h"

#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Files.h"

namespace hearth {

MusicStream::MusicStream(const std::filesystem::path& file) : file_(std::make_unique<OggVorbis_File>()) {
    if (ov_fopen(file.c_str(), file_.get()) != 0) throw FileError("not a piece of music: " + file.string());
    const vorbis_info* info = ov_info(file_.get(), -1);
    // Samples go into the mix unconverted; another rate would change speed and pitch.
    if (info->channels != 2 || info->rate != 44100) {
        // The destructor doesn't run when a constructor throws, so the file is closed by hand.
        ov_clear(file_.get());
        throw FileError("music has two channels of 44100 samples a second: " + file.string());
    }
}

MusicStream::~MusicStream() {
    ov_clear(file_.get());
}

bool MusicStream::Read(std::span<std::int16_t> samples) {
    bool isAtStart = false;
    while (!samples.empty()) {
        // May give less than asked for. With 1000 samples wanted and 600 left, it gives 1200
        // bytes, then 0 at the end, and after the jump back the other 400 samples.
        const long bytes = ov_read(file_.get(), reinterpret_cast<char*>(samples.data()),
                                   static_cast<int>(samples.size_bytes()), 0, 2, 1, nullptr);
        if (bytes > 0) {
            samples = samples.subspan(static_cast<std::size_t>(bytes) / 2);
            isAtStart = false;
        } else if (bytes != OV_HOLE) {
            if (isAtStart || ov_pcm_seek(file_.get(), 0) != 0) return false;  // there is nothing in it
            isAtStart = true;
        }
    }
    return true;
}

void MusicStream::MixInto(std::span<std::int16_t> samples) {
    const float volume = volume_;
    // Silent and staying so: the file isn't read, so the music waits at its place.
    if (volume <= 0 && reached_ <= 0) return;
    std::array<std::int16_t, 1024> piece;
    const float step = (volume - reached_) / static_cast<float>(samples.size());
    while (!samples.empty()) {
        const std::span<std::int16_t> now(piece.data(), std::min(piece.size(), samples.size()));
        if (!Read(now)) return;
        for (std::size_t i = 0; i < now.size(); ++i) {
            reached_ += step;
            // Summed in a wider type and then cut: 30000 + 5000 gives 32767, where 16 bits would
            // wrap to -30536.
            const long sum = samples[i] + std::lrint(reached_ * static_cast<float>(now[i]));
            samples[i] = static_cast<std::int16_t>(std::clamp(sum, -32768l, 32767l));
        }
        samples = samples.subspan(now.size());
    }
    // Clears the rounding error of the many steps, so that a fade to 0 ends at exactly 0 and the
    // test at the top holds.
    reached_ = volume;
}

}  // namespace hearth
