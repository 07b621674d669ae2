#include "engine/system/Localization.h"

#include "engine/content/Mistakes.h"
#include "tools/content/Rules.h"

namespace hearth {

void CheckTexts(Mistakes& mistakes) {
    const Localization& texts = Localization::Get();
    for (const std::string& language : texts.Languages())
        for (const std::string& other : texts.Languages())
            for (const std::string& term : texts.Terms(other))
                if (!texts.Has(term, language))
                    mistakes.Add("content/texts/" + language, 0,
                                 "there is no text \"" + term + "\", which " + other + " has");
}

}  // namespace hearth
