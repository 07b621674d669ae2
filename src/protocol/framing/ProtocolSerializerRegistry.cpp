/*
 * Keeps two maps, from a message's type to its number and from the number to its entry, and hands
 * the byte work to the serializer in that entry. Writing goes through both maps, reading through
 * the second alone, since the number came with the bytes.
 */
#include "protocol/framing/ProtocolSerializerRegistry.h"

#include <typeinfo>

#include "engine/base/Text.h"

namespace hearth {

void ProtocolSerializerRegistry::RegisterCommand(std::int16_t id, CommandType type,
                                                 std::unique_ptr<ICommandSerializer> serializer) {
    // Takes the type out before the next line moves the whole description away. Registering a type
    // again under another number redirects the type, while the old number keeps its entry.
    typeToId_.insert_or_assign(type.type, id);
    commands_.insert_or_assign(id, Entry{std::move(type), std::move(serializer)});
}

std::int16_t ProtocolSerializerRegistry::GetCommandId(const NetMessage& message) const {
    // NetMessage has a virtual destructor, so typeid gives the type of the object itself, not of
    // the reference.
    return GetCommandId(std::type_index(typeid(message)));
}

std::int16_t ProtocolSerializerRegistry::GetCommandId(std::type_index type) const {
    const auto found = typeToId_.find(type);
    if (found == typeToId_.end()) throw ArgumentError(Format("Invalid command type {0}", type.name()));
    return found->second;
}

const CommandType& ProtocolSerializerRegistry::GetCommandType(std::int16_t id) const {
    const auto found = commands_.find(id);
    if (found == commands_.end()) throw ArgumentError(Format("Invalid command type {0}", id));
    // The reference points into the map; registering this number again changes what it shows.
    return found->second.type;
}

void ProtocolSerializerRegistry::Serialize(const NetMessage& command, HeapByteBuf& buf) const {
    const auto id = typeToId_.find(typeid(command));
    // An unknown type becomes the end of commands_, so one test below covers it along with a kind
    // that has no serializer.
    const auto entry = id == typeToId_.end() ? commands_.end() : commands_.find(id->second);
    if (entry == commands_.end() || !entry->second.serializer)
        throw Error(std::string("Can't find serializer for object: ") + typeid(command).name());
    entry->second.serializer->Serialize(command, buf);
}

std::shared_ptr<NetMessage> ProtocolSerializerRegistry::Deserialize(HeapByteBuf& buf, std::int16_t id,
                                                                    std::int32_t length) const {
    const auto entry = commands_.find(id);
    if (entry == commands_.end() || !entry->second.serializer)
        throw Error("Can't find serializer for command: " + std::to_string(id));
    return entry->second.serializer->Deserialize(buf, id, length);
}

}  // namespace hearth
