/*
 * Keeps a growing byte array with a reader and a writer position. Relative reads pass through Take
 * and relative writes mostly through Claim; both move a position on and return the old one, which
 * the indexed accessors then use. Numbers of all widths end in Load and Store, the one place that
 * fixes their byte order. The free functions at the end put texts with a length prefix on top of
 * this.
 */
#include "protocol/framing/HeapByteBuf.h"

#include <algorithm>
#include <bit>
#include <utility>

#include "engine/base/Error.h"
#include "engine/base/Text.h"
#include "protocol/framing/Utf8.h"

namespace hearth {

void HeapByteBuf::SetIndex(int readerIndex, int writerIndex) {
    // The order 0 <= reader <= writer <= capacity is what lets the other methods subtract
    // positions without a check.
    if (readerIndex < 0 || readerIndex > writerIndex || writerIndex > Capacity()) throw IndexError("");
    readerIndex_ = readerIndex;
    writerIndex_ = writerIndex;
}

// With the reader at 4 and the writer at 10, six bytes move to the front and the positions become
// 0 and 6. The marks are not moved along.
void HeapByteBuf::Compact() {
    std::copy(array_.begin() + readerIndex_, array_.begin() + writerIndex_, array_.begin());
    writerIndex_ -= readerIndex_;
    readerIndex_ = 0;
}

void HeapByteBuf::EnsureWritable(int count) {
    if (WritableBytes() >= count) return;
    // In 64 bits, so that neither the sum nor the doubling can overflow before the limit is
    // tested.
    const std::int64_t needed = std::int64_t{writerIndex_} + count;
    // At least 1, since doubling 0 would never end. With capacity 16, writer 10 and count 30, 40
    // bytes are needed and the capacity goes 16, 32, 64.
    std::int64_t capacity = std::max(Capacity(), 1);
    while (capacity < needed) capacity *= 2;
    // Tests the doubled capacity, not the need: starting from 16, 2^30 is the last size that
    // passes.
    if (capacity > INT32_MAX) throw Error("Maximum size of 2gb exceeded");
    array_.resize(static_cast<std::size_t>(capacity));
}

void HeapByteBuf::CheckRange(int index, std::size_t length) const {
    // Compares by subtraction because index + length could overflow; the length is tested first so
    // that the difference cannot wrap. The bound is the capacity, not the writer, so indexed
    // access also reaches bytes not yet written.
    if (index < 0 || length > array_.size() || static_cast<std::size_t>(index) > array_.size() - length)
        throw IndexError(Format("expected: 0 <= start({0}) <= start + length({1}) <= buf.capacity({2})", index, length,
                                array_.size()));
}

std::uint64_t HeapByteBuf::Load(int index, int width) const {
    CheckRange(index, static_cast<std::size_t>(width));
    std::uint64_t value = 0;
    // The bytes 01 02 give 1 * 256 + 2 = 258.
    for (int i = 0; i < width; ++i) value = value << 8 | array_[static_cast<std::size_t>(index + i)];
    return value;
}

void HeapByteBuf::Store(int index, int width, std::uint64_t value) {
    CheckRange(index, static_cast<std::size_t>(width));
    // Fills from the last byte backwards and drops the bits that do not fit: 300 stored in one
    // byte leaves 44.
    for (int i = width - 1; i >= 0; --i, value >>= 8)
        array_[static_cast<std::size_t>(index + i)] = static_cast<std::uint8_t>(value);
}

int HeapByteBuf::Take(int count) {
    // A negative count is refused too, as it would move the reader backwards.
    if (count < 0 || ReadableBytes() < count)
        throw IndexError("Not enough readable bytes - Need " + std::to_string(count) + ", maximum is " +
                         std::to_string(ReadableBytes()));
    return std::exchange(readerIndex_, readerIndex_ + count);
}

int HeapByteBuf::Claim(int count) {
    EnsureWritable(count);
    // Room is made first, so a failure to grow leaves the writer where it was.
    return std::exchange(writerIndex_, writerIndex_ + count);
}

float HeapByteBuf::GetFloat(int index) const {
    return std::bit_cast<float>(GetInt(index));
}
double HeapByteBuf::GetDouble(int index) const {
    return std::bit_cast<double>(GetLong(index));
}
void HeapByteBuf::SetFloat(int index, float value) {
    SetInt(index, std::bit_cast<std::int32_t>(value));
}
void HeapByteBuf::SetDouble(int index, double value) {
    SetLong(index, std::bit_cast<std::int64_t>(value));
}

void HeapByteBuf::GetBytes(int index, std::span<std::uint8_t> target) const {
    CheckRange(index, target.size());
    std::copy_n(array_.begin() + index, target.size(), target.begin());
}

void HeapByteBuf::SetBytes(int index, std::span<const std::uint8_t> source) {
    CheckRange(index, source.size());
    std::copy(source.begin(), source.end(), array_.begin() + index);
}

void HeapByteBuf::SetZero(int index, int length) {
    // Returns before the range check, so a length of 0 is accepted with any index.
    if (length == 0) return;
    if (length < 0) throw ArgumentError("length must be 0 or greater than 0.");
    CheckRange(index, static_cast<std::size_t>(length));
    std::fill_n(array_.begin() + index, length, std::uint8_t{0});
}

void HeapByteBuf::ReadBytes(std::span<std::uint8_t> target) {
    const int count = static_cast<int>(std::min<std::size_t>(target.size(), INT32_MAX));
    GetBytes(Take(count), target);
}

Bytes HeapByteBuf::ReadBytes(int count) {
    const auto begin = array_.begin() + Take(count);
    return {begin, begin + count};
}

std::string HeapByteBuf::ReadString(int length) {
    if (length == 0) return {};
    const int index = Take(length);
    // Can come out longer than `length`, since one malformed byte turns into the three bytes of
    // U+FFFD.
    return FromUtf8({reinterpret_cast<const char*>(array_.data()) + index, static_cast<std::size_t>(length)});
}

void HeapByteBuf::WriteBytes(std::span<const std::uint8_t> source) {
    if (source.size() > INT32_MAX) throw Error("Maximum size of 2gb exceeded");
    // Claim may move the storage, so `source` must not be a view into this same buffer.
    SetBytes(Claim(static_cast<int>(source.size())), source);
}

void HeapByteBuf::WriteZero(int length) {
    EnsureWritable(length);
    // Clear leaves old bytes in the storage, hence the explicit zeros. A negative length throws
    // here, before the writer moves.
    SetZero(writerIndex_, length);
    writerIndex_ += length;
}

std::span<const std::uint8_t> HeapByteBuf::Readable() const {
    // A view, not a copy: it ends with the next write that grows the storage.
    return std::span(array_).subspan(static_cast<std::size_t>(readerIndex_), static_cast<std::size_t>(ReadableBytes()));
}

std::string HeapByteBuf::ToText() const {
    return std::to_string(readerIndex_) + " of " + std::to_string(writerIndex_) + " bytes";
}

void WriteString(HeapByteBuf& buf, std::string_view text) {
    // Tested before anything is written, so a refused text leaves no stray length behind. "abc"
    // becomes 00 03 61 62 63.
    if (text.size() > UINT16_MAX)
        throw ArgumentError("encoded string too long: " + std::to_string(text.size()) + " bytes");
    buf.WriteShort(static_cast<int>(text.size()));
    buf.WriteBytes({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

std::string ReadString(HeapByteBuf& buf) {
    // If the text is cut short, this throws with the two length bytes already consumed.
    return buf.ReadString(buf.ReadUnsignedShort());
}

void SkipString(HeapByteBuf& buf) {
    buf.SkipBytes(buf.ReadUnsignedShort());
}

}  // namespace hearth
