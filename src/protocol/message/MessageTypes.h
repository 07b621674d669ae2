#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/record/DataType.h"
#include "protocol/framing/NetMessage.h"

namespace hearth {

// One kind of message: the number under which it travels, its description, and how to make an empty one.
struct MessageType {
    std::int16_t commandId;
    const RecordType& record;
    std::shared_ptr<NetMessage> (*make)();
};

// All that game and server say to each other, in the order of their numbers. The response to request n has 1000 + n;
// only request 3 is answered by 1002, or by 1000 when it failed. Pushes begin at 2000.
const std::vector<MessageType>& MessageTypes();

// A message as one line for the log, {"COMMAND": "LevelUpRequest", "id": 5, "requestedLevel": 2}, whatever type it is
// held by. Tokens are masked.
std::string MessageText(const NetMessage& message);

}  // namespace hearth
