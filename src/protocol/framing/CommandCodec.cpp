#include "protocol/framing/CommandCodec.h"

#include "engine/base/Log.h"
#include "protocol/framing/CommandHeaderCodec.h"

namespace hearth {

namespace {

void Write(const CommandEnvelope& command, HeapByteBuf& buf) {
    // The header tells the body's length, so its place is left free until the body stands.
    const int start = buf.WriterIndex();
    buf.WriteZero(CommandHeader::Size);
    buf.WriteShort(command.commandId);
    buf.WriteByte(static_cast<int>(command.encoding));
    buf.WriteInt(static_cast<std::int32_t>(command.payload.size()));
    buf.WriteBytes(command.payload);
    const int end = buf.WriterIndex();
    buf.MarkWriterIndex();
    buf.SetWriterIndex(start);
    CommandHeaderCodec::WriteHeader(buf, CommandEnvelope::Id, end - start - CommandHeader::Size);
    buf.ResetWriterIndex();
}

CommandEnvelope Read(HeapByteBuf& buf) {
    CommandEnvelope command;
    try {
        command.commandId = buf.ReadShort();
        command.encoding = static_cast<PayloadEncoding>(buf.ReadByte());
        command.payload = buf.ReadBytes(buf.ReadInt());
        return command;
    } catch (const Error& error) {
        const std::string message = "in deserialization [CommandEnvelope]: " + error.Message();
        const std::string self = "self: " + command.ToText();
        LogError(message);
        LogError(self);
        throw ProtocolException(message + "\n" + self, std::move(command));
    }
}

}  // namespace

Bytes CommandCodec::EncodeCommands(std::span<const CommandEnvelope> commands, HeapByteBuf& buf) {
    buf.Clear();
    for (const CommandEnvelope& command : commands) Write(command, buf);
    return buf.ReadBytes(buf.ReadableBytes());
}

void CommandCodec::DecodeCommands(std::span<const std::uint8_t> body, std::size_t& position,
                                  std::vector<CommandEnvelope>& result) {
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
        if (header.id != CommandEnvelope::Id)
            throw Error("Can't find serializer for command: " + std::to_string(header.id));
        const std::span<const std::uint8_t> command = rest.subspan(CommandHeader::Size, length);
        HeapByteBuf commandBuf(Bytes(command.begin(), command.end()));
        result.push_back(Read(commandBuf));
        position += CommandHeader::Size + length;
    }
}

}  // namespace hearth
