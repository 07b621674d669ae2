/*
 * Pins the byte layout of commands and how decoding ends when a body is damaged. Tests encode an
 * envelope, change or cut its bytes, and pass them to Decode, which turns either outcome, an error
 * or a count with a position, into one text to compare. Header limits, the log text and the
 * signature are checked directly.
 */
#include "protocol/framing/CommandCodec.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "protocol/framing/CommandHeaderCodec.h"
#include "protocol/framing/CommandSignature.h"
#include "protocol/framing/Hex.h"

namespace hearth {
namespace {

class CommandCodecTest : public testing::Test {
protected:
    CommandCodecTest() { PrintLog(false); }
    ~CommandCodecTest() override { PrintLog(true); }

    static CommandEnvelope Envelope(std::string_view payload) {
        CommandEnvelope envelope;
        envelope.commandId = 3;
        envelope.payload.assign(payload.begin(), payload.end());
        return envelope;
    }

    // The error's type and text, or how many commands came and where the reading stopped.
    std::string Decode(const Bytes& body) {
        std::size_t position = 0;
        // The cases share this list, so what an earlier one left must go before the next is
        // counted.
        result.clear();
        try {
            CommandCodec::DecodeCommands(body, position, result);
        } catch (const Error& error) {
            // Keeps the first line of the message. Without a line break find gives npos, and
            // substr then takes the whole text.
            return error.Type() + ": " + error.Message().substr(0, error.Message().find('\n'));
        }
        return std::to_string(result.size()) + " up to " + std::to_string(position);
    }

    HeapByteBuf buf{0};
    std::vector<CommandEnvelope> result;
};

TEST_F(CommandCodecTest, HeadersAlternateBetweenTwoFormsAndBothAreRead) {
    const std::string first = ToHex(CommandCodec::EncodeCommand(Envelope("{}"), buf));
    const std::string second = ToHex(CommandCodec::EncodeCommand(Envelope("{}"), buf));
    // In the first form DF are the flags, 0001 the header's id and 40000009 a marker bit with the
    // length 9. The body follows: command id 0003, encoding 00, payload length 2 and the payload
    // 7B7D, so 2 + 1 + 4 + 2 = 9. The second form has other flags and sets the top bit of the id
    // and of the length.
    const std::string forms[] = {"DF000140000009000300000000027B7D", "77800180000009000300000000027B7D"};
    // Which form comes first depends on what was encoded before, so the two are sorted: "77" comes
    // before "DF".
    EXPECT_EQ(std::min(first, second), forms[1]);
    EXPECT_EQ(std::max(first, second), forms[0]);

    const CommandEnvelope both[] = {Envelope("{}"), Envelope("")};
    // A header of 7 bytes and a body of 9 make 16 for the first command; the second has no payload
    // and takes 14.
    EXPECT_EQ(Decode(CommandCodec::EncodeCommands(both, buf)), "2 up to 30");
    EXPECT_EQ(result[0].commandId, 3);
    EXPECT_EQ(result[0].payload, both[0].payload);
}

TEST_F(CommandCodecTest, BrokenBodiesEndInAClearError) {
    const Bytes good = CommandCodec::EncodeCommand(Envelope("{}"), buf);
    // Overwrites bytes in place and keeps the size. Offset 10 is the payload length: 7 bytes of
    // header, 2 of command id and 1 of encoding come before it, in both header forms.
    const auto with = [&](std::size_t at, std::initializer_list<std::uint8_t> bytes) {
        Bytes broken = good;
        std::copy(bytes.begin(), bytes.end(), broken.begin() + static_cast<std::ptrdiff_t>(at));
        return broken;
    };
    const auto joined = [&](Bytes end) {
        Bytes both = good;
        both.insert(both.end(), end.begin(), end.end());
        return both;
    };
    const std::string illegal = "Error: IllegalCommandHeaderException";
    const std::string partial = "ProtocolException: in deserialization [CommandEnvelope]: Not enough readable bytes - ";
    // A body that has not fully arrived is no error: decoding stops at the start of that command,
    // hence "0 up to 0" and "1 up to 16". A cut inside a header, or a payload length that doesn't
    // fit the body, is one.
    const struct {
        const char* what;
        Bytes body;
        std::string expected;
    } cases[] = {
        {"nothing", {}, "0 up to 0"},
        {"half a header", {0xDF, 0, 1}, "Error: the stream ends inside a command header"},
        {"no marker in the length", {0xDF, 0, 1, 0, 0, 0, 9, 0, 3, 0, 0, 0, 0, 2, '{', '}'}, illegal},
        {"flags lack a bit", with(0, {0x88}), illegal},
        {"text", {'H', 'T', 'T', 'P', '/', '1', '.', '1', ' '}, illegal},
        {"a body of 1 GB is claimed", {0xDF, 0, 1, 0x7F, 0xFF, 0xFF, 0xFF, 0, 3}, "0 up to 0"},
        {"a payload of 2 GB is claimed", with(10, {0x7F, 0xFF, 0xFF, 0xFF}), partial + "Need 2147483647, maximum is 2"},
        {"a negative payload length", with(10, {0xFF, 0xFF, 0xFF, 0xFF}), partial + "Need -1, maximum is 2"},
        {"an empty body", {0xDF, 0, 1, 0x40, 0, 0, 0}, partial + "Need 2, maximum is 0"},
        {"a command nobody can read", {0xDF, 0, 9, 0x40, 0, 0, 0}, "Error: Can't find serializer for command: 9"},
        {"the second is cut off in its body", joined(Bytes(good.begin(), good.end() - 1)), "1 up to 16"},
        {"the second is cut off in its header", joined(Bytes(good.begin(), good.begin() + 6)),
         "Error: the stream ends inside a command header"},
    };
    for (const auto& [what, body, expected] : cases) EXPECT_EQ(Decode(body), expected) << what;
}

TEST_F(CommandCodecTest, TheLogShowsTheBeginningOfALongPayload) {
    EXPECT_EQ(Envelope("{}").ToText(),
              R"({"COMMAND": "CommandEnvelope", "commandId": 3, "encoding": JSON, "payload": 0x7B7D})");
    const std::string text = Envelope(std::string(129, 'a')).ToText();
    EXPECT_NE(text.find("129 bytes (0x6161"), std::string::npos);
    // In full, the 129 bytes would take 258 hex digits alone, so staying below 250 shows that the
    // payload was shortened.
    EXPECT_LT(text.size(), 250u);
}

TEST_F(CommandCodecTest, HeadersRefuseWhatDoesNotFit) {
    CommandHeaderCodec::WriteHeader(buf, 32767, CommandHeader::MaxLength);
    const CommandHeader header = CommandHeaderCodec::ReadHeader(buf);
    EXPECT_EQ(header.id, 32767);
    EXPECT_EQ(header.length, CommandHeader::MaxLength);
    EXPECT_THROW(CommandHeaderCodec::WriteHeader(buf, -1, 0), Error);
    EXPECT_THROW(CommandHeaderCodec::WriteHeader(buf, 1, CommandHeader::MaxLength + 1), Error);
    // The header written first has been read completely, so an empty buffer here means that the
    // two refused calls wrote nothing.
    EXPECT_FALSE(buf.IsReadable());
}

TEST_F(CommandCodecTest, ASignatureHoldsForTheSameBytesAndSecretOnly) {
    CommandSignature::SetSecret("hearth");
    // Signs the 8 bytes of a number, lets the caller change something, and then checks from the
    // first byte over the number and its signature.
    const auto isSigned = [](auto change) {
        HeapByteBuf signedBuf(0);
        signedBuf.WriteLong(42);
        CommandSignature::SignCommand(signedBuf, 0);
        signedBuf.SetReaderIndex(0);
        change(signedBuf);
        return CommandSignature::CheckSignature(signedBuf, 8 + CommandSignature::Size);
    };
    EXPECT_TRUE(isSigned([](HeapByteBuf&) {}));
    // Byte 7 is the lowest of the number, so 42 becomes 43 under an unchanged signature.
    EXPECT_FALSE(isSigned([](HeapByteBuf& changed) { changed.SetByte(7, 43); }));
    EXPECT_FALSE(isSigned([](HeapByteBuf& changed) { changed.SetWriterIndex(20); }));
    // The secret is static and stays changed after this call, so this case has to come last.
    EXPECT_FALSE(isSigned([](HeapByteBuf&) { CommandSignature::SetSecret(""); }));
}

}  // namespace
}  // namespace hearth
