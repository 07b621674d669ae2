#pragma once

#include <memory>
#include <mutex>
#include <vector>

#include "protocol/framing/HeapByteBuf.h"

namespace hearth {

// Idle buffers that keep the room they have grown to, so that steady traffic allocates none. Any thread may ask.
class ByteBufPool {
public:
    static ByteBufPool& Get();

    // The one that came back last, or a new one of 512 bytes.
    std::unique_ptr<HeapByteBuf> Acquire();
    // Kept while fewer than the limit are idle.
    void Release(std::unique_ptr<HeapByteBuf> buf);

    // 128 from the start. Those that are idle already stay.
    void SetMaxPooled(int limit);
    void Clear();

private:
    std::mutex mutex_;
    std::vector<std::unique_ptr<HeapByteBuf>> idle_;
    int limit_ = 128;
};

}  // namespace hearth
