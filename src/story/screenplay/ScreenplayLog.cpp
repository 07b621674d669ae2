/*
 * Puts the name of the running screenplay before messages and sends them to the engine's log. Log,
 * Warn and Error share Line, which takes the name from NameOf; Validation builds its own from a
 * row, so it works without a context.
 */
#include "story/screenplay/ScreenplayLog.h"

#include "data/resources/ScreenplayActResource.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/record/Enum.h"
#include "engine/system/Device.h"
#include "story/screenplay/IScreenplayContext.h"

namespace hearth::ScreenplayLog {

namespace {

std::string Line(const IScreenplayContext& context, std::string_view text) {
    return NameOf(context) + ": " + std::string(text);
}

}  // namespace

std::string NameOf(const IScreenplayContext& context) {
    return Format("Screenplay#{0}(Q#{1})", context.ScreenplayId(), context.Quest() ? context.Quest()->id : 0);
}

void Log(const IScreenplayContext& context, std::string_view text) {
    // The test comes first, so that other builds don't even put the line together.
    if (Device::Get().IsDebugBuild()) LogMessage(Line(context, text));
}

void Warn(const IScreenplayContext& context, std::string_view text) {
    LogWarning(Line(context, text));
}

void Error(const IScreenplayContext& context, std::string_view text) {
    LogError(Line(context, text));
}

void Validation(const ScreenplayActResource& row, std::string_view text) {
    // The numbers of screenplay and act lead to the row: act 3 of 10010 gives "Validate 10010 3",
    // followed by its kind and the text.
    const std::string line =
        Format("Validate {0} {1} {2}: {3}", row.screenplayId, row.actNumber, EnumName(row.actType), text);
    Device::Get().IsDebugBuild() ? LogError(line) : LogWarning(line);
}

}  // namespace hearth::ScreenplayLog
