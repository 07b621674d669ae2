#include "engine/ui/Term.h"

#include "engine/scene/SceneObject.h"
#include "engine/system/Localization.h"
#include "engine/ui/Text.h"

namespace hearth {

void Term::SetTerm(std::string term) {
    term_ = std::move(term);
    Show();
}

void Term::OnFirstActive() {
    Localization::Get().Changed.Add(this, &Term::Show);
    Show();
}

void Term::Show() {
    if (!term_.empty()) Object().Get<Text>()->SetText(Localization::Get().Translate(term_));
}

}  // namespace hearth
