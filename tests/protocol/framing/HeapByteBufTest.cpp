/*
 * Checks the byte buffer beneath the command codec: byte order, bounds, text encoding, growth and
 * compaction, and the pool that reuses buffers. Writes go to the writer index and reads advance a
 * separate reader index, so most tests write, read back, and then look at the indexes to see that
 * nothing moved or remained that shouldn't.
 */
#include "protocol/framing/HeapByteBuf.h"

#include <gtest/gtest.h>

#include "engine/base/Error.h"
#include "protocol/framing/ByteBufPool.h"

namespace hearth {
namespace {

TEST(HeapByteBuf, WritesTheHighestByteFirstAndReadsTheSameBack) {
    HeapByteBuf buf(0);
    // 74565 is 0x12345; just the low 16 bits are written, so the bytes are 23 and 45.
    buf.WriteShort(74565);
    buf.WriteMedium(-1);
    // Written twice so that the same three bytes can be read once as signed, giving -1, and once
    // as unsigned, giving 16777215.
    buf.WriteMedium(-1);
    buf.WriteInt(-1);
    buf.WriteLong(-2);
    buf.WriteFloat(1.5f);
    buf.WriteDouble(-0.1);
    buf.WriteChar(0x263A);
    EXPECT_EQ(buf.GetByte(0), 0x23);
    EXPECT_EQ(buf.GetByte(1), 0x45);
    buf.SkipBytes(2);
    EXPECT_EQ(buf.ReadMedium(), -1);
    EXPECT_EQ(buf.ReadUnsignedMedium(), 16777215);
    EXPECT_EQ(buf.ReadUnsignedInt(), 4294967295);
    EXPECT_EQ(buf.ReadLong(), -2);
    EXPECT_EQ(buf.ReadFloat(), 1.5f);
    EXPECT_EQ(buf.ReadDouble(), -0.1);
    EXPECT_EQ(buf.ReadChar(), 0x263A);
    EXPECT_FALSE(buf.IsReadable());
}

TEST(HeapByteBuf, AFailedReadMovesNothing) {
    HeapByteBuf buf(Bytes{1, 2});
    const auto messageOf = [&](auto read) {
        try {
            read();
        } catch (const IndexError& error) {
            return error.Message();
        }
        return std::string("no error");
    };
    EXPECT_EQ(messageOf([&] { buf.ReadString(3); }), "Not enough readable bytes - Need 3, maximum is 2");
    EXPECT_NE(messageOf([&] { buf.ReadInt(); }), "no error");
    EXPECT_NE(messageOf([&] { buf.ReadBytes(-1); }), "no error");
    // Adding such a count to an index could overflow an int, so the bounds check must hold for the
    // largest value too.
    EXPECT_NE(messageOf([&] { buf.ReadBytes(INT32_MAX); }), "no error");
    EXPECT_NE(messageOf([&] { buf.GetInt(INT32_MAX); }), "no error");
    EXPECT_NE(messageOf([&] { buf.SetReaderIndex(3); }), "no error");
    // None of the failed calls may move the reader, so that a caller can still read the bytes from
    // where it was.
    EXPECT_EQ(buf.ReaderIndex(), 0);
    EXPECT_EQ(buf.ReadString(0), "");
}

TEST(HeapByteBuf, TextsKeepTheirLimitAndLoseWhatIsNoText) {
    HeapByteBuf buf(8);
    WriteString(buf, "");
    WriteString(buf, std::string(65535, 'x'));
    EXPECT_THROW(WriteString(buf, std::string(65536, 'x')), ArgumentError);
    // Each text has a length of two bytes in front, which is why 65535 is the limit. The sum has
    // no part from the refused text: it was rejected before anything was written.
    EXPECT_EQ(buf.WriterIndex(), 2 + 2 + 65535);
    EXPECT_EQ(ReadString(buf), "");
    SkipString(buf);

    // A broken sequence becomes replacement characters and doesn't end the reading. A sequence
    // that begins well but is cut off gives one, and the z after it survives; bytes that can't
    // belong together give one each.
    const struct {
        std::string bytes, text;
    } cases[] = {
        {"a\xC3\xA9\xE2\x82\xAC\xF0\x9F\x8E\x88", "aé€🎈"},
        {"\xC0\xAF", "\uFFFD\uFFFD"},            // an overlong form
        {"\xED\xA0\x80", "\uFFFD\uFFFD\uFFFD"},  // half a surrogate pair
        {"\xE2\x82", "\uFFFD"},                  // cut off
        {"\xF0\x9Fz", "\uFFFDz"},
    };
    for (const auto& [bytes, text] : cases) {
        HeapByteBuf wrapped(Bytes(bytes.begin(), bytes.end()));
        EXPECT_EQ(wrapped.ReadString(wrapped.ReadableBytes()), text);
    }
}

TEST(HeapByteBuf, GrowsByDoublingAndCompacts) {
    // The wrapped bytes count as already written, so the buffer is full and a single further byte
    // doubles it from 100 to 200.
    HeapByteBuf buf(Bytes(100));
    buf.WriteByte(7);
    EXPECT_EQ(buf.Capacity(), 200);
    EXPECT_THROW(buf.EnsureWritable(INT32_MAX), Error);
    buf.SkipBytes(100);
    // Drops the 100 bytes already read and moves the one unread byte to the front.
    buf.Compact();
    EXPECT_EQ(buf.ReadableBytes(), 1);
    EXPECT_EQ(buf.ReadByte(), 7);
    buf.Compact();
    EXPECT_EQ(buf.ToText(), "0 of 0 bytes");
}

TEST(ByteBufPool, KeepsAsManyAsAllowedAndGivesTheLastBackFirst) {
    ByteBufPool pool;
    pool.SetMaxPooled(2);
    std::unique_ptr<HeapByteBuf> bufs[] = {pool.Acquire(), pool.Acquire(), pool.Acquire()};
    HeapByteBuf* const second = bufs[1].get();
    second->WriteLong(1);
    // The pool keeps the first two and has no room for the third, so the second is the last one
    // kept and the first to be handed out again.
    for (auto& buf : bufs) pool.Release(std::move(buf));
    const auto again = pool.Acquire();
    EXPECT_EQ(again.get(), second);
    // The number written before the release must be gone, or the next user would find old bytes in
    // the buffer.
    EXPECT_FALSE(again->IsReadable());
}

}  // namespace
}  // namespace hearth
