#include "protocol/framing/CommandCodec.h"

#include "engine/base/Log.h"
#include "protocol/framing/CommandHeaderCodec.h"

namespace hearth {

Bytes CommandCodec::EncodeCommand(const NetMessage& command, HeapByteBuf& buf) const {
    buf.Clear();
    registry_.Serialize(command, buf);
    return buf.ReadBytes(buf.ReadableBytes());
}

Bytes CommandCodec::EncodeCommands(std::span<const std::shared_ptr<const NetMessage>> commands,
                                   HeapByteBuf& buf) const {
    buf.Clear();
    for (const auto& command : commands) registry_.Serialize(*command, buf);
    return buf.ReadBytes(buf.ReadableBytes());
}

void CommandCodec::DecodeCommands(std::span<const std::uint8_t> body, std::size_t& position,
                                  std::vector<std::shared_ptr<NetMessage>>& result) const {
    position = 0;
    while (position < body.size()) {
        const std::span<const std::uint8_t> rest = body.subspan(position);
        if (rest.size() < CommandHeader::Size) throw Error("the stream ends inside a command header");
        HeapByteBuf headerBuf(Bytes(rest.begin(), rest.begin() + CommandHeader::Size));
        const CommandHeader header = CommandHeaderCodec::ReadHeader(headerBuf);
        const std::size_t available = rest.size() - CommandHeader::Size;
        const auto length = static_cast<std::size_t>(header.length);
        if (available < length) {
            LogError("readCount [" + std::to_string(available) + "] < commandData.length [" + std::to_string(length) +
                     "]");
            return;
        }
        const std::span<const std::uint8_t> command = rest.subspan(CommandHeader::Size, length);
        HeapByteBuf commandBuf(Bytes(command.begin(), command.end()));
        result.push_back(registry_.Deserialize(commandBuf, header.id, header.length));
        position += CommandHeader::Size + length;
    }
}

}  // namespace hearth
