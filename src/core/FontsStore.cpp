/*
 * Empties the fonts that the settings name and logs the letter count of each afterwards.
 */
#include "core/FontsStore.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/content/Settings.h"
#include "engine/draw/Font.h"
#include "engine/record/ImplementRecord.h"

namespace hearth {

HEARTHFOLD_SETTINGS(FontsStore)

void FontsStore::ClearAll() {
    // Looked up at the first call and kept for the rest of the run; without such settings ClearAll
    // does nothing.
    static const Shared<FontsStore> store = FindSettings<FontsStore>();
    if (store) store->ClearFonts();
}

void FontsStore::ClearFonts() const {
    for (const std::string& name : clearFonts) {
        const Ref<Font> font = Font::Find(name);
        font->Clear();
        LogMessage(Format("{0}, {1}", name, font->LetterCount()));
    }
}

}  // namespace hearth
