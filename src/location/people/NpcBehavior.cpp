#include "location/people/NpcBehavior.h"

#include "engine/content/ComponentType.h"

namespace hearth {

HEARTHFOLD_COMPONENT(NpcBehavior);

void NpcBehavior::SuspendAndHide() {
    if (WhoTook() == CharacterId::Hive) return;  // a part of the garden
    fade_->FadeTo(0, FadeController::ShortFade, {this, [this] { Object().SetActive(false); }});
}

void NpcBehavior::ResumeAndShow() {
    if (WhoTook() == CharacterId::Hive) return;
    if (!Object().IsSelfActive()) HideBeforeActivate();  // else they may just be on their way out
    Object().SetActive(true);
    SetDefaultAlpha();
}

}  // namespace hearth
