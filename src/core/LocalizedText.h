#pragma once

#include <string>
#include <string_view>

#include "engine/system/Localization.h"

namespace hearth::LocalizedText {

// What the player reads for a term: its text in the current language, else the term itself. A value that isn't empty
// fills the text's "{0}". Asked when a text is shown, not kept: the language may change.
inline std::string Localize(std::string_view term, std::string_view value = {}, bool fixRtl = true) {
    return Localization::Get().Translate(term, value, fixRtl);
}

}  // namespace hearth::LocalizedText
