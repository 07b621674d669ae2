#include "protocol/framing/CommandHeaderCodec.h"

#include <atomic>

#include "engine/base/Error.h"

namespace hearth {

namespace {

constexpr std::uint8_t AlwaysSet = 0x57;

// Each marker stands in one of two places: in the flags, or in a free bit of the number that it belongs to.
constexpr std::uint8_t LengthHighInFlags = 0x08, LengthLowInFlags = 0x20, IdInFlags = 0x80;
constexpr std::uint32_t HighBitOfLength = 0x80000000, LowBitOfLength = 0x40000000;
constexpr std::uint16_t BitOfId = 0x8000;

std::atomic<unsigned> headersWritten = 0;

}  // namespace

void CommandHeaderCodec::WriteHeader(HeapByteBuf& buf, std::int16_t id, std::int32_t length) {
    if (id < 0 || length < 0 || length > CommandHeader::MaxLength) throw Error("IllegalVarValuesException");
    const bool isSecondForm = headersWritten++ % 2 != 0;
    buf.WriteByte(AlwaysSet | (isSecondForm ? LengthLowInFlags : LengthHighInFlags | IdInFlags));
    buf.WriteShort(id | (isSecondForm ? BitOfId : 0));
    buf.WriteInt(static_cast<std::int32_t>(static_cast<std::uint32_t>(length) |
                                           (isSecondForm ? HighBitOfLength : LowBitOfLength)));
}

CommandHeader CommandHeaderCodec::ReadHeader(HeapByteBuf& buf) {
    const std::uint8_t flags = buf.ReadByte();
    const auto id = static_cast<std::uint16_t>(buf.ReadShort());
    const auto length = static_cast<std::uint32_t>(buf.ReadInt());
    const auto isMarked = [flags](bool inNumber, std::uint8_t inFlags) { return inNumber != ((flags & inFlags) != 0); };
    if ((flags & AlwaysSet) != AlwaysSet || !isMarked(length & HighBitOfLength, LengthHighInFlags) ||
        !isMarked(length & LowBitOfLength, LengthLowInFlags) || !isMarked(id & BitOfId, IdInFlags))
        throw Error("IllegalCommandHeaderException");
    return {static_cast<std::int16_t>(id & 0x7FFF), static_cast<std::int32_t>(length & CommandHeader::MaxLength)};
}

}  // namespace hearth
