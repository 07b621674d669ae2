/*
 * Tells of each parameter in the tables whose name isn't among ParameterNames, and lets Suggestion
 * add a hint drawn from the names that are.
 */
#include "data/sync/ApplyConfiguration.h"
#include "engine/base/Suggestion.h"
#include "tools/content/Rules.h"

namespace hearth {

void CheckParameters(Tables& tables) {
    const std::vector<std::string_view> known = ParameterNames();
    for (const auto& [name, value] : *tables.configs.parameters)
        tables.In("parameters." + name)
            .Expect(std::ranges::find(known, name) != known.end(), "nothing heeds a parameter of this name{0}",
                    Suggestion(name, known));
}

}  // namespace hearth
