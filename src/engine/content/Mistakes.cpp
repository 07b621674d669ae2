/*
 * Keeps mistakes sorted by file and line as they arrive, and logs them in that order.
 */
#include "engine/content/Mistakes.h"

#include <algorithm>
#include <tuple>

#include "engine/base/Log.h"

namespace hearth {

void Mistakes::Add(std::string file, int line, std::string text) {
    Mistake added{std::move(file), line, std::move(text)};
    const auto isBefore = [](const Mistake& a, const Mistake& b) {
        return std::tie(a.file, a.line) < std::tie(b.file, b.line);
    };
    // Everything noted for this line so far. The same text is not added twice; a new one goes
    // behind the others.
    const auto [first, last] = std::equal_range(all_.begin(), all_.end(), added, isBefore);
    if (std::none_of(first, last, [&](const Mistake& other) { return other.text == added.text; }))
        all_.insert(last, std::move(added));
}

void Mistakes::Log() const {
    for (const Mistake& mistake : all_) LogError(mistake.ToText());
}

}  // namespace hearth
