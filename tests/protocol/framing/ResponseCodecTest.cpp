/*
 * Sends messages through a ResponseCodec and back, and checks what comes out: the same JSON, the
 * right encoding, the request that an answer belongs to, and an error for a broken payload. Encode
 * turns a message into a CommandEnvelope, CommandCodec turns that into bytes and back, and Decode
 * makes a message of it again. The codec asks a callback for its compression threshold and
 * remembers requests it has encoded, so a request must be encoded before its answer is decoded.
 */
#include "protocol/framing/ResponseCodec.h"

#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/record/Gzip.h"
#include "engine/record/Json.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/message/GameMessage.h"
#include "protocol/message/MessageTypes.h"
#include "protocol/message/SyncMessages.h"

namespace hearth {
namespace {

TEST(ResponseCodec, EveryMessageTakesTheWholeRoadThereAndBack) {
    for (const MessageType& type : MessageTypes()) {
        // 0 switches compression off and 1 compresses from the first byte on, so each message
        // travels both ways.
        for (const int compressFrom : {0, 1}) {
            ResponseCodec codec([&] { return compressFrom; });
            const std::shared_ptr<NetMessage> sent = type.make();
            HeapByteBuf buf(0);
            const Bytes body = CommandCodec::EncodeCommand(codec.Encode(sent), buf);
            std::size_t position = 0;
            std::vector<CommandEnvelope> received;
            CommandCodec::DecodeCommands(body, position, received);
            ASSERT_EQ(received.size(), 1u);
            EXPECT_EQ(received[0].commandId, type.commandId);
            EXPECT_EQ(received[0].encoding == PayloadEncoding::COMPRESSED_JSON, compressFrom == 1);
            EXPECT_EQ(ToJson(*codec.Decode(received[0])), ToJson(*sent)) << type.record.name;
        }
    }
}

TEST(ResponseCodec, CompressesFromTheThresholdOn) {
    const auto isCompressed = [](int threshold) {
        const auto push = std::make_shared<DayFromRegistrationPush>();
        const int size = static_cast<int>(ToJson(*push).size());
        // The threshold is set relative to the payload's own size: 1 gives exactly size, which is
        // enough, and 2 gives size + 1, which the payload misses by one byte. 0 and -1 are handed
        // on as they are and mean no compression.
        return ResponseCodec([=] { return threshold > 0 ? size + threshold - 1 : threshold; }).Encode(push).encoding ==
               PayloadEncoding::COMPRESSED_JSON;
    };
    EXPECT_TRUE(isCompressed(1));
    EXPECT_FALSE(isCompressed(2));
    EXPECT_FALSE(isCompressed(0));
    EXPECT_FALSE(isCompressed(-1));
}

TEST(ResponseCodec, GivesAResponseItsRequestWhileThatIsOneOfTheLastTwenty) {
    ResponseCodec codec([] { return 0; });
    const auto first = std::make_shared<InitialSyncRequest>();
    codec.Encode(first);
    const auto answered = [&](std::int64_t requestId) {
        InitialSyncResponse response;
        response.requestId = requestId;
        // The lambda returns a copy of the pointer, because the decoded response is gone at the
        // end of this statement.
        return dynamic_cast<GameResponse&>(*codec.Decode(CommandEnvelope::Pack(response))).request;
    };
    EXPECT_EQ(answered(first->id).get(), first.get());
    EXPECT_FALSE(answered(0));
    // The first request and these 19 make twenty, so it is still known. The next one is the
    // twenty-first and pushes it out.
    for (int i = 0; i < 19; ++i) codec.Encode(std::make_shared<InitialSyncRequest>());
    EXPECT_TRUE(answered(first->id));
    codec.Encode(std::make_shared<InitialSyncRequest>());
    EXPECT_FALSE(answered(first->id));
}

TEST(ResponseCodec, BrokenPayloadsEndInAClearError) {
    PrintLog(false);
    // 64 << 20 is 67,108,864, so this unpacks to one byte over 64 MB. Equal characters pack very
    // well, so the size of the payload itself doesn't give it away.
    const std::string bomb = GzipBytes(std::string((std::size_t{64} << 20) + 1, ' '));
    const struct {
        const char* what;
        int commandId, encoding;
        std::string payload, expected;
    } cases[] = {
        {"an unknown message", 999, 0, "{}", "Invalid command type 999"},
        {"an unknown encoding", 2039, 2, "{}", "Unsupported encoding type 2"},
        {"no JSON", 2039, 0, "", "DayFromRegistrationPush: malformed JSON"},
        {"a text for a number", 2039, 0, R"({"dayFromReg": "5"})", "DayFromRegistrationPush.dayFromReg: expected"},
        {"deep JSON", 2039, 0, R"({"x":)" + std::string(1000000, '['), "DayFromRegistrationPush: malformed JSON"},
        {"no gzip", 2039, 1, "{}", "::: COMPRESSED_JSON: Error while reading DayFromRegistrationPush: "},
        {"more than 64 MB unpacked", 2039, 1, bomb, "::: COMPRESSED_JSON: Error while"},
    };
    for (const auto& [what, commandId, encoding, payload, expected] : cases) {
        CommandEnvelope envelope;
        envelope.commandId = static_cast<std::int16_t>(commandId);
        // The cast also lets through a number that stands for no supported encoding, so that
        // Unpack has to refuse it.
        envelope.encoding = static_cast<PayloadEncoding>(encoding);
        envelope.payload.assign(payload.begin(), payload.end());
        try {
            envelope.Unpack();
            ADD_FAILURE() << what;
        } catch (const Error& error) {
            // Only the beginning is compared, so an expected text can stop before the details. A
            // message that is too short simply differs.
            EXPECT_EQ(error.Message().substr(0, expected.size()), expected) << what;
        }
    }
    PrintLog(true);
}

}  // namespace
}  // namespace hearth
