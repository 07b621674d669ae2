/*
 * Opens the window for the quest before it writes the name and the required level, so both texts
 * stand before it pops in.
 */
#include "quests/screen/box/QuestNoLevelBox.h"

#include "engine/content/ComponentType.h"
#include "engine/ui/Text.h"
#include "quests/rules/QuestLocalizationKeys.h"

namespace hearth {

HEARTHFOLD_COMPONENT(QuestNoLevelBox);

void QuestNoLevelBox::Show(const Shared<QuestResource>& quest, bool hideHud) {
    OpenFor(quest, hideHud);
    title->SetText(QuestLocalizationKeys::GetName(*quest));
    level->SetText(std::to_string(quest->requiredLevel));
    PopIn(nullptr);
}

}  // namespace hearth
