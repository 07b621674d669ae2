#pragma once

#include <string>
#include <vector>

#include "engine/record/Record.h"

namespace hearth {

// Typefaces that can forget their letters, to give memory back: content/settings/FontsStore.xml names them. Whoever is
// drawn next makes its letters anew.
struct FontsStore {
    std::vector<std::string> clearFonts;

    static void ClearAll();
    void ClearFonts() const;
};
BOOST_DESCRIBE_STRUCT(FontsStore, (), (clearFonts))

}  // namespace hearth
