/*
 * Splits the text of speakers into trimmed names, dropping blank ones; calling it again starts
 * afresh.
 */
#include "data/resources/RandomPhraseResource.h"

#include "engine/base/Text.h"

namespace hearth {

void RandomPhraseResource::Prepare() {
    persons.clear();
    for (const std::string_view person : Split(personsStr, ','))
        if (!Trim(person).empty()) persons.emplace_back(Trim(person));
}

}  // namespace hearth
