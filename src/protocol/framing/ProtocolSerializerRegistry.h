#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "protocol/framing/CommandSerializer.h"

namespace hearth {

// One kind of message: its name, and how its JSON is read and written.
struct CommandType {
    std::type_index type;
    std::string name;
    std::shared_ptr<NetMessage> (*fromJson)(std::string_view json) = nullptr;
    std::string (*toJson)(const NetMessage& message) = nullptr;
};

// Which number stands for which kind of message. Filled once, before the first command, and only read afterwards, from
// any thread. A kind is found by its exact type. Only those with a serializer can be written as bytes by themselves;
// all others travel as JSON inside an envelope.
class ProtocolSerializerRegistry {
public:
    // A later kind takes the number over; the earlier one still finds its number.
    void RegisterCommand(std::int16_t id, CommandType type, std::unique_ptr<ICommandSerializer> serializer = nullptr);

    // These throw ArgumentError for what was never registered.
    std::int16_t GetCommandId(const NetMessage& message) const;
    std::int16_t GetCommandId(std::type_index type) const;
    const CommandType& GetCommandType(std::int16_t id) const;

    void Serialize(const NetMessage& command, HeapByteBuf& buf) const;
    std::shared_ptr<NetMessage> Deserialize(HeapByteBuf& buf, std::int16_t id, std::int32_t length) const;

private:
    struct Entry {
        CommandType type;
        std::unique_ptr<ICommandSerializer> serializer;
    };
    std::map<std::int16_t, Entry> commands_;
    std::unordered_map<std::type_index, std::int16_t> typeToId_;
};

}  // namespace hearth
