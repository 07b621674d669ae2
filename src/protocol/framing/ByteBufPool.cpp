#include "protocol/framing/ByteBufPool.h"

#include <utility>

namespace hearth {

ByteBufPool& ByteBufPool::Get() {
    static ByteBufPool pool;
    return pool;
}

std::unique_ptr<HeapByteBuf> ByteBufPool::Acquire() {
    const std::lock_guard lock(mutex_);
    if (idle_.empty()) return std::make_unique<HeapByteBuf>(512);
    std::unique_ptr<HeapByteBuf> buf = std::move(idle_.back());
    idle_.pop_back();
    return buf;
}

void ByteBufPool::Release(std::unique_ptr<HeapByteBuf> buf) {
    const std::lock_guard lock(mutex_);
    if (std::ssize(idle_) >= limit_) return;
    buf->Clear();
    idle_.push_back(std::move(buf));
}

void ByteBufPool::SetMaxPooled(int limit) {
    const std::lock_guard lock(mutex_);
    limit_ = limit;
}

void ByteBufPool::Clear() {
    const std::lock_guard lock(mutex_);
    idle_.clear();
}

}  // namespace hearth
