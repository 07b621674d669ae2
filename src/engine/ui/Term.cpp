/*
 * Shows a translated term in the Text on the same object and, apart from that, checks that the
 * layouts name terms which exist. SetTerm, SetValue and a change of Localization all end in Show,
 * which translates anew from term_ and value_. The check goes through the templates and reports a
 * term that no language knows, with its file and line.
 */
#include "engine/ui/Term.h"

#include <algorithm>

#include "engine/base/ContentFolder.h"
#include "engine/base/Files.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/Templates.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Localization.h"
#include "engine/ui/Text.h"

namespace hearth {

// What a layout writes must be there; what one language lacks is told with the texts.
static const ContentCheck checksTerms([](Mistakes& mistakes) {
    Localization& texts = Localization::Get();
    texts.Load(ContentFolder() / "texts");
    const auto isKnown = [&](const std::string& term) {
        return std::ranges::any_of(texts.Languages(), [&](const auto& language) { return texts.Has(term, language); });
    };
    for (const std::string& name : Templates::Get().Names()) {
        const std::filesystem::path file = Templates::Get().FileOf(name);
        const std::string layout = ReadFile(file).value_or("");
        const Ref<SceneObject> root = Templates::Get().Find(name);
        for (const Ref<Term>& term : root ? root->GetAllBelow<Term>(true) : std::vector<Ref<Term>>()) {
            const std::size_t place = layout.find('"' + term->Name() + '"');
            // A name that the file does not hold in quotes is passed over, as there would be no
            // line to point at.
            if (term->Name().empty() || isKnown(term->Name()) || place == layout.npos) continue;
            const auto line = std::count(layout.begin(), layout.begin() + static_cast<std::ptrdiff_t>(place), '\n') + 1;
            mistakes.Add("content" / file.lexically_relative(ContentFolder()), static_cast<int>(line),
                         "there is no text \"" + term->Name() + "\"");
        }
    }
});

void Term::SetTerm(std::string term) {
    term_ = std::move(term);
    Show();
}

void Term::SetValue(std::string value) {
    value_ = std::move(value);
    Show();
}

void Term::OnFirstActive() {
    Localization::Get().Changed.Add(this, &Term::Show);
    Show();
}

void Term::Show() {
    if (!term_.empty()) Object().Get<Text>()->SetText(Localization::Get().Translate(term_, value_));
}

}  // namespace hearth
