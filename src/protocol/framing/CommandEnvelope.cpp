#include "protocol/framing/CommandEnvelope.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/record/Enum.h"
#include "engine/record/Gzip.h"
#include "engine/record/Json.h"
#include "protocol/framing/Hex.h"
#include "protocol/framing/Utf8.h"
#include "protocol/message/GameMessage.h"
#include "protocol/message/MessageTypes.h"

namespace hearth {

namespace {

// Enough of a broken text to find its source; the rest may hold what no log should.
constexpr std::size_t LoggedText = 64;

const MessageType& TypeOfCommand(std::int16_t commandId) {
    const std::vector<MessageType>& types = MessageTypes();
    const auto found = std::ranges::lower_bound(types, commandId, {}, &MessageType::commandId);
    if (found == types.end() || found->commandId != commandId)
        throw ArgumentError(Format("Invalid command type {0}", commandId));
    return *found;
}

}  // namespace

CommandEnvelope CommandEnvelope::Pack(const NetMessage& message, std::int32_t compressFrom) {
    const std::vector<MessageType>& types = MessageTypes();
    const auto type = std::ranges::find_if(types, [&](const auto& t) { return t.record.cppType == typeid(message); });
    if (type == types.end()) throw ArgumentError(Format("Invalid command type {0}", TypeName(typeid(message))));

    CommandEnvelope envelope;
    envelope.commandId = type->commandId;
    std::string json;
    AppendJson(json, type->record, dynamic_cast<const void*>(&message), JsonForm::Wire);
    if (compressFrom > 0 && json.size() >= static_cast<std::size_t>(compressFrom)) {
        envelope.encoding = PayloadEncoding::COMPRESSED_JSON;
        json = GzipBytes(json);
    }
    envelope.payload.assign(json.begin(), json.end());
    return envelope;
}

std::shared_ptr<NetMessage> CommandEnvelope::Unpack() const {
    const MessageType& type = TypeOfCommand(commandId);
    const auto read = [&](std::string_view bytes) {
        std::shared_ptr<NetMessage> message = type.make();
        ReadJson(FromUtf8(bytes), type.record, dynamic_cast<void*>(message.get()));
        return message;
    };
    const std::string_view bytes(reinterpret_cast<const char*>(payload.data()), payload.size());
    if (encoding == PayloadEncoding::JSON) return read(bytes);
    if (encoding != PayloadEncoding::COMPRESSED_JSON)
        throw ArgumentError(Format("Unsupported encoding type {0}", static_cast<int>(encoding)));

    std::string json;
    try {
        json = GunzipBytes(bytes);
        return read(json);
    } catch (const Error& error) {
        LogError("::: jsonText: " + json.substr(0, LoggedText));
        throw Error("::: COMPRESSED_JSON: Error while reading " + std::string(type.record.name) + ": " +
                    error.Message());
    }
}

std::string CommandEnvelope::ToText() const {
    const std::string_view name = EnumName(encoding);
    return Format(R"({{"COMMAND": "CommandEnvelope", "commandId": {0}, "encoding": {1}, "payload": {2}}})", commandId,
                  name.empty() ? std::to_string(static_cast<int>(encoding)) : std::string(name),
                  payload.empty() ? "[]" : ByteArrayText(payload));
}

}  // namespace hearth
