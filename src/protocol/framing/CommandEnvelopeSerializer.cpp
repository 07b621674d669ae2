#include "protocol/framing/CommandEnvelopeSerializer.h"

#include "engine/base/Log.h"
#include "protocol/framing/CommandEnvelope.h"
#include "protocol/framing/CommandHeaderCodec.h"

namespace hearth {

void CommandEnvelopeSerializer::Serialize(const NetMessage& command, HeapByteBuf& buf) const {
    const auto& envelope = dynamic_cast<const CommandEnvelope&>(command);
    // The header tells the body's length, so its place is left free until the body stands.
    const int start = buf.WriterIndex();
    buf.WriteZero(CommandHeader::Size);
    buf.WriteShort(envelope.commandId);
    buf.WriteByte(static_cast<int>(envelope.encoding));
    buf.WriteInt(static_cast<std::int32_t>(envelope.payload.size()));
    buf.WriteBytes(envelope.payload);
    const int end = buf.WriterIndex();
    buf.MarkWriterIndex();
    buf.SetWriterIndex(start);
    CommandHeaderCodec::WriteHeader(buf, CommandEnvelope::Id, end - start - CommandHeader::Size);
    buf.ResetWriterIndex();
}

std::shared_ptr<NetMessage> CommandEnvelopeSerializer::Deserialize(HeapByteBuf& buf, std::int16_t, std::int32_t) const {
    const auto envelope = std::make_shared<CommandEnvelope>();
    try {
        envelope->commandId = buf.ReadShort();
        envelope->encoding = static_cast<PayloadEncoding>(buf.ReadByte());
        envelope->payload = buf.ReadBytes(buf.ReadInt());
    } catch (const Error& error) {
        const std::string message = "in deserialization [CommandEnvelope]: " + error.Message();
        const std::string self = "self: " + envelope->ToText();
        LogError(message);
        LogError(self);
        throw ProtocolException(message + "\n" + self, envelope);
    }
    return envelope;
}

}  // namespace hearth
