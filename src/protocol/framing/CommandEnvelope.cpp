#include "protocol/framing/CommandEnvelope.h"

#include "protocol/framing/Hex.h"

namespace hearth {

namespace {

std::string EncodingName(PayloadEncoding encoding) {
    switch (encoding) {
        case PayloadEncoding::JSON:
            return "JSON";
        case PayloadEncoding::COMPRESSED_JSON:
            return "COMPRESSED_JSON";
    }
    return std::to_string(static_cast<int>(encoding));
}

}  // namespace

std::string CommandEnvelope::ToText() const {
    return R"({"COMMAND": "CommandEnvelope", "commandId": )" + std::to_string(commandId) + R"(, "encoding": )" +
           EncodingName(encoding) + R"(, "payload": )" + (payload.empty() ? "[]" : ByteArrayText(payload)) + "}";
}

}  // namespace hearth
