/*
 * Checks the socket protocol at two levels: CommandStream, which cuts commands out of a byte
 * stream, and SocketConnection, which exchanges them over TCP. The second test plays the remote
 * side itself with plain POSIX sockets, encoding what it says with the codec and feeding what it
 * reads into a CommandStream. The clock is held, so the keep-alive message comes when the test
 * advances it.
 */
#include "net/socket/SocketConnection.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/message/ProgressMessages.h"
#include "protocol/message/ShopMessages.h"

namespace hearth {
namespace {

Bytes Encode(const NetMessage& message) {
    HeapByteBuf buf(100);
    return CommandCodec::EncodeCommand(CommandEnvelope::Pack(message), buf);
}

TEST(CommandStream, FindsItsCommandsAmongAnything) {
    PrintLog(false);
    LevelUpRequest request;
    request.requestedLevel = 7;
    // The noise looks like the start of a header whose length claims about 1 GB. The stream has to
    // give up on it and not wait for such a body.
    const Bytes command = Encode(request), noise = {0xDF, 0, 1, 0x7F, 0xFF, 0xFF, 0xFF, 9, 9};
    Bytes bytes = noise;
    for (const Bytes* part : {&command, &command, &noise, &command})
        bytes.insert(bytes.end(), part->begin(), part->end());

    // With pieces of 1 and 5 bytes, headers and bodies are split across calls to Add; the last
    // size hands everything over at once.
    for (const std::size_t piece : {std::size_t{1}, std::size_t{5}, bytes.size()}) {
        CommandStream stream;
        int found = 0;
        for (std::size_t i = 0; i < bytes.size(); i += piece) {
            stream.Add(std::span(bytes).subspan(i, std::min(piece, bytes.size() - i)));
            while (const auto envelope = stream.Next())
                found += std::dynamic_pointer_cast<LevelUpRequest>(envelope->Unpack())->requestedLevel;
        }
        // Three commands with level 7 are hidden in the bytes, so 21 means that none was lost or
        // read twice.
        EXPECT_EQ(found, 21) << piece;
    }
    PrintLog(true);
}

TEST(SocketConnection, SpeaksBothWaysAndKeepsItselfAlive) {
    const int door = socket(AF_INET, SOCK_STREAM, 0);
    // The port stays 0, which lets the system choose one; getsockname then reads it back for the
    // connection to use.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    ASSERT_EQ(bind(door, reinterpret_cast<sockaddr*>(&address), size), 0);
    ASSERT_EQ(listen(door, 1), 0);
    getsockname(door, reinterpret_cast<sockaddr*>(&address), &size);

    Clock::Get().Hold({});
    // The third argument is what the connection sends to stay alive, and also what it recognizes
    // from the other side; the fourth is its reply to that.
    SocketConnection connection("127.0.0.1", ntohs(address.sin_port), MakeShared<ProductsCatalogRequest>(),
                                MakeShared<GiftMarathonRequest>());
    // Atomic because the handler runs on another thread: the test makes no call into the
    // connection between writing the command and reading the level.
    std::atomic<int> level = 0;
    connection.AddHandler<LevelUpRequest>(
        [&](const NetMessage& message) { level = static_cast<const LevelUpRequest&>(message).requestedLevel; });
    connection.Connect();
    const int other = accept(door, nullptr, nullptr);

    const auto say = [&](const NetMessage& message) {
        const Bytes bytes = Encode(message);
        EXPECT_EQ(write(other, bytes.data(), bytes.size()), std::ssize(bytes));
    };
    // Outlives the single calls of hear, so bytes read beyond one command are kept for the next.
    CommandStream heard;
    const auto hear = [&]() -> std::shared_ptr<NetMessage> {
        for (;;) {
            if (const auto envelope = heard.Next()) return envelope->Unpack();
            std::uint8_t bytes[100];
            const ssize_t count = read(other, bytes, sizeof(bytes));
            // Zero means that the other side closed, a negative count that the read failed; both
            // end the wait with null.
            if (count <= 0) return nullptr;
            heard.Add({bytes, static_cast<std::size_t>(count)});
        }
    };
    LevelUpRequest request;
    request.requestedLevel = 3;
    say(request);
    say(ProductsCatalogRequest());
    // Commands are handled in order, so once the reply to the second has arrived, the first has
    // set level and can be checked without waiting.
    EXPECT_TRUE(std::dynamic_pointer_cast<GiftMarathonRequest>(hear()));
    EXPECT_EQ(level, 3);
    Clock::Get().Advance(10.5);
    EXPECT_TRUE(std::dynamic_pointer_cast<ProductsCatalogRequest>(hear()));
    // The refused GameRequest leaves no bytes on the wire, since the next thing heard is the
    // LevelUpRequest sent after it.
    EXPECT_FALSE(connection.SendCommand(GameRequest()));
    EXPECT_TRUE(connection.SendCommand(request));
    EXPECT_TRUE(std::dynamic_pointer_cast<LevelUpRequest>(hear()));
    connection.CloseConnection();
    EXPECT_FALSE(hear());
    EXPECT_FALSE(connection.SendCommand(request));
    close(other);
    close(door);
}

}  // namespace
}  // namespace hearth
