#pragma once

#include "protocol/framing/CommandSerializer.h"

namespace hearth {

class CommandEnvelopeSerializer : public ICommandSerializer {
public:
    void Serialize(const NetMessage& envelope, HeapByteBuf& buf) const override;
    std::shared_ptr<NetMessage> Deserialize(HeapByteBuf& buf, std::int16_t id, std::int32_t length) const override;
};

}  // namespace hearth
