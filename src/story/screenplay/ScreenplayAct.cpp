/*
 * Gives acts what they share: the reading of their switches, and log lines that name them.
 * ParseFlags runs once, in the constructor, and Has asks its result.
 */
#include "story/screenplay/ScreenplayAct.h"

#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/record/EnumOrNumber.h"
#include "story/screenplay/ScreenplayLog.h"

namespace hearth {

std::set<ActFlags> ScreenplayAct::ParseFlags(std::string_view text) {
    std::set<ActFlags> flags;
    // Kept in a variable because the pieces are used throughout the loop. A number stands for one
    // flag and isn't taken apart into bits: 6 doesn't mean 2 and 4.
    const std::string names = Replace(text, " ", "");
    for (const std::string_view name : Split(names, ','))
        if (const auto flag = ParseEnumOrNumber<ActFlags>(name); flag && !EnumName(*flag).empty()) flags.insert(*flag);
    return flags;
}

std::string ScreenplayAct::Line(std::string_view text) const {
    // typeid looks at the object itself, so the line names the derived class.
    return TypeName(typeid(*this)) + " – " + std::string(text);
}

void ScreenplayAct::Log(const IScreenplayContext& context, std::string_view text) const {
    ScreenplayLog::Log(context, Line(text));
}

void ScreenplayAct::Warn(const IScreenplayContext& context, std::string_view text) const {
    ScreenplayLog::Warn(context, Line(text));
}

}  // namespace hearth
