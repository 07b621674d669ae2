/*
 * Fills a small sound cache from real files and checks which clip is dropped when room runs out.
 */
#include "engine/sound/SoundMemory.h"

#include <gtest/gtest.h>

#include "engine/sound/SoundFolder.h"

namespace hearth {
namespace {

TEST(SoundMemory, ForgetsWhatWasHeardLongestAgoAndNothingThatPlays) {
    const std::vector<SoundFile> files = SoundFiles("effects/Emmy");
    ASSERT_GE(files.size(), 4u);
    const auto& first = files[0].file;
    const auto& second = files[1].file;
    const std::size_t size = SoundClip(first).size;
    ASSERT_GT(size, 50'000u);

    SoundMemory memory(size * 5 / 2);  // room for two
    const std::shared_ptr<SoundClip> playing = memory.Get(second);
    memory.Get(first);
    // Asking again also makes second the more recently heard, so first goes when the third file
    // arrives.
    EXPECT_EQ(memory.Get(second), playing) << "read only once";
    memory.Get(files[2].file);
    EXPECT_FALSE(memory.Has(first));
    EXPECT_TRUE(memory.Has(second));
    // Dropping second from the memory doesn't free the clip, since playing shares its ownership.
    memory.Get(files[3].file);
    EXPECT_FALSE(memory.Has(second));
    EXPECT_GT(playing->size, 0u) << "whoever plays it still has it";

    memory.Add(first, std::make_shared<SoundClip>(first));
    EXPECT_FALSE(memory.Has(first)) << "what may be heard never drives out what was";
}

}  // namespace
}  // namespace hearth
