/*
 * Opens and closes the announcement of a new level with the same bounce, each with its own sound.
 */
#include "events/screen/pass/LevelUpBattlePass.h"

#include "core/LocalizedText.h"
#include "engine/content/ComponentType.h"
#include "engine/sound/Sounds.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "ui/popups/PopupAnimations.h"

namespace hearth {

HEARTHFOLD_COMPONENT(LevelUpBattlePass);

Routine LevelUpBattlePass::Show(int level) {
    levelText->SetText(LocalizedText::Localize("BattlePassLevel", std::to_string(level)));
    Sounds::Get().Play("NewLevel");
    PopupAnimations::Show(*this, PopupAnimationKind::ScaleBounce);
    // Half of the delay, 0.5 seconds at the default of 1; the window stays open after that until
    // Hide.
    co_await Seconds(LevelUpShowDelay * 0.5);
}

void LevelUpBattlePass::Hide() {
    PopupAnimations::Hide(*this, PopupAnimationKind::ScaleBounce);
    Sounds::Get().Play("WindowClose");
}

}  // namespace hearth
