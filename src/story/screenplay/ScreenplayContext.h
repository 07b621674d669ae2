/*
 * Holds what belongs to a single run: its number, quest and home, and the records of hidden people
 * and begun sounds. The last two are members by value, so each run starts with empty ones. Acts
 * reach all this through the interface.
 */
#pragma once

#include "location/scene/SceneObjectsContainer.h"
#include "story/screenplay/IScreenplayContext.h"
#include "story/screenplay/ScreenplayCharactersController.h"
#include "story/screenplay/ScreenplaySoundTracker.h"

namespace hearth {

// Of one run of one screenplay.
class ScreenplayContext final : public IScreenplayContext {
public:
    // Needs a home, because IsoWorld and TryGetCharacter go straight through it.
    // ScreenplayManager::Run creates no context without one.
    ScreenplayContext(int screenplayId, Shared<QuestResource> quest, Ref<SceneObjectsContainer> home)
        : screenplayId_(screenplayId), quest_(std::move(quest)), home_(home) {}

    const Shared<QuestResource>& Quest() const override { return quest_; }
    hearth::DialogPresenter& DialogPresenter() const override;
    Ref<IQuestObjectsReference> QuestObjects() const override;
    int ScreenplayId() const override { return screenplayId_; }
    Ref<hearth::IsoWorld> IsoWorld() const override { return home_->IsoWorld(); }
    ScreenplayCharactersController& CharactersController() override { return characters_; }
    ScreenplaySoundTracker& SoundTracker() override { return sounds_; }
    Ref<SceneObjectsContainer> SceneObjects() const override { return home_; }
    Ref<CharacterBehaviour> TryGetCharacter(CharacterId id) const override { return home_->FindCharacter(id); }

private:
    int screenplayId_;
    // May be empty: QuestObjects then gives none, and log lines show Q#0.
    Shared<QuestResource> quest_;
    Ref<SceneObjectsContainer> home_;
    ScreenplayCharactersController characters_;
    ScreenplaySoundTracker sounds_;
};

}  // namespace hearth
