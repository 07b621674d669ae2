#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace hearth {

using Bytes = std::vector<std::uint8_t>;

// The bytes of commands, written at one position and read at another. Numbers are stored most significant byte first.
// "Get" and "Set" take an index and move nothing; "Read" and "Write" work at their position and move it on. Writing
// makes room by itself. A read that asks for more than was written throws IndexError and moves nothing.
class HeapByteBuf {
public:
    explicit HeapByteBuf(int capacity) : array_(static_cast<std::size_t>(capacity)) {}
    // Takes the bytes over, ready to be read from their start to their end.
    explicit HeapByteBuf(Bytes bytes) : array_(std::move(bytes)), writerIndex_(Capacity()) {}
    HeapByteBuf(Bytes bytes, int readerIndex, int writerIndex) : array_(std::move(bytes)) {
        SetIndex(readerIndex, writerIndex);
    }

    int Capacity() const { return static_cast<int>(array_.size()); }
    int ReaderIndex() const { return readerIndex_; }
    int WriterIndex() const { return writerIndex_; }
    void SetReaderIndex(int index) { SetIndex(index, writerIndex_); }
    void SetWriterIndex(int index) { SetIndex(readerIndex_, index); }
    void SetIndex(int readerIndex, int writerIndex);
    int ReadableBytes() const { return writerIndex_ - readerIndex_; }
    int WritableBytes() const { return Capacity() - writerIndex_; }
    bool IsReadable() const { return readerIndex_ < writerIndex_; }
    bool IsWritable() const { return writerIndex_ < Capacity(); }

    // Forgets what was written and keeps the room for it.
    void Clear() { readerIndex_ = writerIndex_ = 0; }
    // Moves what is still to be read to the front.
    void Compact();
    // Grows by doubling, up to 2 GB.
    void EnsureWritable(int count);

    void MarkReaderIndex() { markedReaderIndex_ = readerIndex_; }
    void ResetReaderIndex() { SetReaderIndex(markedReaderIndex_); }
    void MarkWriterIndex() { markedWriterIndex_ = writerIndex_; }
    // Goes back to the mark even when it lies before the reader.
    void ResetWriterIndex() { writerIndex_ = markedWriterIndex_; }

    std::int8_t GetSByte(int index) const { return static_cast<std::int8_t>(Load(index, 1)); }
    std::uint8_t GetByte(int index) const { return static_cast<std::uint8_t>(Load(index, 1)); }
    std::int16_t GetShort(int index) const { return static_cast<std::int16_t>(Load(index, 2)); }
    int GetUnsignedShort(int index) const { return static_cast<int>(Load(index, 2)); }
    int GetMedium(int index) const { return static_cast<std::int32_t>(Load(index, 3) << 8) >> 8; }
    int GetUnsignedMedium(int index) const { return static_cast<int>(Load(index, 3)); }
    std::int32_t GetInt(int index) const { return static_cast<std::int32_t>(Load(index, 4)); }
    std::int64_t GetUnsignedInt(int index) const { return static_cast<std::int64_t>(Load(index, 4)); }
    std::int64_t GetLong(int index) const { return static_cast<std::int64_t>(Load(index, 8)); }
    char16_t GetChar(int index) const { return static_cast<char16_t>(Load(index, 2)); }
    float GetFloat(int index) const;
    double GetDouble(int index) const;
    void GetBytes(int index, std::span<std::uint8_t> target) const;

    void SetByte(int index, int value) { Store(index, 1, static_cast<std::uint64_t>(value)); }
    void SetShort(int index, int value) { Store(index, 2, static_cast<std::uint64_t>(value)); }
    void SetMedium(int index, int value) { Store(index, 3, static_cast<std::uint64_t>(value)); }
    void SetInt(int index, std::int32_t value) { Store(index, 4, static_cast<std::uint64_t>(value)); }
    void SetLong(int index, std::int64_t value) { Store(index, 8, static_cast<std::uint64_t>(value)); }
    void SetChar(int index, int value) { SetShort(index, value); }
    void SetFloat(int index, float value);
    void SetDouble(int index, double value);
    void SetBytes(int index, std::span<const std::uint8_t> source);
    void SetZero(int index, int length);

    std::int8_t ReadSByte() { return GetSByte(Take(1)); }
    std::uint8_t ReadByte() { return GetByte(Take(1)); }
    std::int16_t ReadShort() { return GetShort(Take(2)); }
    int ReadUnsignedShort() { return GetUnsignedShort(Take(2)); }
    int ReadMedium() { return GetMedium(Take(3)); }
    int ReadUnsignedMedium() { return GetUnsignedMedium(Take(3)); }
    std::int32_t ReadInt() { return GetInt(Take(4)); }
    std::int64_t ReadUnsignedInt() { return GetUnsignedInt(Take(4)); }
    std::int64_t ReadLong() { return GetLong(Take(8)); }
    char16_t ReadChar() { return GetChar(Take(2)); }
    float ReadFloat() { return GetFloat(Take(4)); }
    double ReadDouble() { return GetDouble(Take(8)); }
    void ReadBytes(std::span<std::uint8_t> target);
    // Checks that they are there before it makes room for them.
    Bytes ReadBytes(int count);
    // UTF-8 of `length` bytes; what is malformed becomes U+FFFD.
    std::string ReadString(int length);
    void SkipBytes(int count) { Take(count); }

    void WriteSByte(int value) { SetByte(Claim(1), value); }
    void WriteByte(int value) { SetByte(Claim(1), value); }
    void WriteShort(int value) { SetShort(Claim(2), value); }
    void WriteMedium(int value) { SetMedium(Claim(3), value); }
    void WriteInt(std::int32_t value) { SetInt(Claim(4), value); }
    void WriteLong(std::int64_t value) { SetLong(Claim(8), value); }
    void WriteChar(int value) { SetChar(Claim(2), value); }
    void WriteFloat(float value) { SetFloat(Claim(4), value); }
    void WriteDouble(double value) { SetDouble(Claim(8), value); }
    void WriteBytes(std::span<const std::uint8_t> source);
    void WriteZero(int length);

    // The whole storage; only what is readable has a meaning.
    const Bytes& Array() const { return array_; }
    std::span<const std::uint8_t> Readable() const;

    // "0 of 12 bytes"
    std::string ToText() const;

private:
    void CheckRange(int index, std::size_t length) const;
    std::uint64_t Load(int index, int width) const;
    void Store(int index, int width, std::uint64_t value);
    int Take(int count);
    int Claim(int count);

    Bytes array_;
    int markedReaderIndex_ = 0;
    int markedWriterIndex_ = 0;
    int readerIndex_ = 0;
    int writerIndex_ = 0;
};

// A text as bytes: their number in 16 bits, then its UTF-8. A text of 65,536 bytes or more is refused.
void WriteString(HeapByteBuf& buf, std::string_view text);
std::string ReadString(HeapByteBuf& buf);
void SkipString(HeapByteBuf& buf);

}  // namespace hearth
