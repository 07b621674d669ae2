#pragma once

#include <functional>
#include <memory>

#include "core/CompletionFlags.h"
#include "data/resources/QuestResource.h"
#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "quests/rules/QuestEvent.h"

namespace hearth {

class CharacterBehaviour;
class IntroScreenHold;
class SceneObjectsContainer;
struct DialogResource;

// Brings the home to life, and keeps those who live in it in step with the quests: who is there, who takes part, and
// who goes on with their own life. Its object stands beside what is switched off while the board shows, and is off
// itself until the start wakes the home.
class HomeSceneManager final : public Component {
    BOOST_DESCRIBE_CLASS(HomeSceneManager, (Component), (), (), ())

protected:
    void OnFirstActive() override;
    void OnStart() override;
    void OnFrame() override;

private:
    using Quest = Shared<QuestResource>;

    void OnQuestsInvalidated();
    void OnRespawnRequested();
    void OnQuestEvent(const Quest& quest, QuestEvent event);
    void OnDialogEvent(const Quest& quest, QuestEvent event, const Shared<const DialogResource>& dialog);

    // Everybody who belongs into the home now gets a place, and the view goes to the player. False when that must wait.
    bool Respawn();
    void UpdateNpcPresence();
    void FocusCameraOnPlayer();
    // The player first, then the others; only those who are there, unless all are meant.
    void Tell(const std::function<void(CharacterBehaviour&)>& tell, bool alsoAway = false);

    Ref<SceneObjectsContainer> home_;
    std::shared_ptr<IntroScreenHold> introHold_;
    CompletionFlags readyFlags_{2};  // everybody is prepared, and the quests are known
    bool respawnPending_ = false;    // wanted while nobody could see the home, or before it was ready
    int lastUserId_ = -1;
    int lastCompletedCount_ = 0;
};

}  // namespace hearth
