// Any bytes as the body of an answer: they are read or refused, in bounded memory and time.
//     cmake --preset fuzz && ninja -C build/fuzz fuzz_framing && build/fuzz/fuzz_framing -max_total_time=300
// What could be read is written again and must give the same message.

#include <cstdlib>

#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/message/GameMessage.h"
#include "protocol/message/MessageTypes.h"

using namespace hearth;

extern "C" int LLVMFuzzerInitialize(int*, char***) {
    PrintLog(false);
    return 0;
}

// The fuzzer knows nothing of headers and lengths, so half of its inputs get theirs here: what is left to it is the
// number of the message, the encoding and the payload.
static Bytes Framed(std::span<const std::uint8_t> input) {
    CommandEnvelope envelope;
    envelope.commandId = MessageTypes()[input[1] % MessageTypes().size()].commandId;
    envelope.encoding = static_cast<PayloadEncoding>(input[0] / 2 % 2);
    envelope.payload.assign(input.begin() + 2, input.end());
    HeapByteBuf buf(0);
    return CommandCodec::EncodeCommand(envelope, buf);
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    const std::span input(data, size);
    std::vector<CommandEnvelope> commands;
    std::size_t position = 0;
    try {
        CommandCodec::DecodeCommands(size > 2 && data[0] % 2 ? Framed(input) : Bytes(data, data + size), position,
                                     commands);
    } catch (const Error&) {
    }
    for (const CommandEnvelope& command : commands) {
        std::shared_ptr<NetMessage> message;
        try {
            message = command.Unpack();
        } catch (const Error&) {
            continue;
        }
        if (ToJson(*CommandEnvelope::Pack(*message).Unpack()) != ToJson(*message)) std::abort();
    }
    return 0;
}
