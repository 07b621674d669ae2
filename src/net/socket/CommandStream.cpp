/*
 * Cuts one command at a time from the buffered bytes: Next() peeks at a header, waits until the
 * whole body has come, and only then decodes and consumes it.
 */
#include "net/socket/CommandStream.h"

#include "engine/base/Log.h"
#include "protocol/framing/CommandCodec.h"
#include "protocol/framing/CommandHeaderCodec.h"

namespace hearth {

std::optional<CommandEnvelope> CommandStream::Next() {
    buf_.Compact();
    while (buf_.ReadableBytes() >= CommandHeader::Size) {
        const int start = buf_.ReaderIndex();
        int size = 0;
        try {
            const CommandHeader header = CommandHeaderCodec::ReadHeader(buf_);
            // Back to the start: decoding wants header and body together, and an incomplete
            // command is read anew at the next call.
            buf_.SetReaderIndex(start);
            if (header.id != CommandEnvelope::Id || header.length > LargestBody) throw Error("no command of this game");
            size = CommandHeader::Size + header.length;
            if (buf_.ReadableBytes() < size) return std::nullopt;
            std::size_t position = 0;
            std::vector<CommandEnvelope> commands;
            CommandCodec::DecodeCommands(buf_.Readable().first(static_cast<std::size_t>(size)), position, commands);
            buf_.SkipBytes(size);
            return std::move(commands.at(0));
        } catch (const Error& error) {
            if (size == 0) LogWarning("skipping bytes that are no command: " + error.Message());
            // Only one byte on, so that a true header beginning within the refused bytes is still
            // found.
            buf_.SetReaderIndex(start + 1);
        }
    }
    return std::nullopt;
}

}  // namespace hearth
