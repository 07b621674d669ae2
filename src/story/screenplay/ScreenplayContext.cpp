/*
 * Looks up services that the context doesn't hold itself, anew at each call.
 */
#include "story/screenplay/ScreenplayContext.h"

#include "core/GameRegister.h"
#include "quests/rules/QuestScene.h"
#include "story/dialog/rules/DialogPresenter.h"

namespace hearth {

DialogPresenter& ScreenplayContext::DialogPresenter() const {
    // Within the class the bare name means this method, so the type needs its namespace.
    return GameRegister::Get<hearth::DialogPresenter>();
}

Ref<IQuestObjectsReference> ScreenplayContext::QuestObjects() const {
    return quest_ ? GameRegister::Get<QuestScene>().GetObjectsReference(quest_->id) : nullptr;
}

}  // namespace hearth
