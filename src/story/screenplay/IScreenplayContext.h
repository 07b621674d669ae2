#pragma once

#include "data/resources/CharacterWalkingRange.h"
#include "data/resources/QuestResource.h"
#include "engine/base/Ref.h"

namespace hearth {

class CharacterBehaviour;
class DialogPresenter;
class IQuestObjectsReference;
class IsoWorld;
class SceneObjectsContainer;
class ScreenplayCharactersController;
class ScreenplaySoundTracker;

// All that an act of a screenplay can reach while it is played.
class IScreenplayContext {
public:
    virtual ~IScreenplayContext() = default;

    virtual const Shared<QuestResource>& Quest() const = 0;  // for which it is played; may be none
    virtual hearth::DialogPresenter& DialogPresenter() const = 0;
    virtual Ref<IQuestObjectsReference> QuestObjects() const = 0;
    virtual int ScreenplayId() const = 0;
    virtual Ref<hearth::IsoWorld> IsoWorld() const = 0;
    virtual ScreenplayCharactersController& CharactersController() = 0;
    virtual ScreenplaySoundTracker& SoundTracker() = 0;
    virtual Ref<SceneObjectsContainer> SceneObjects() const = 0;
    // None when nobody of that name is in the home.
    virtual Ref<CharacterBehaviour> TryGetCharacter(CharacterId id) const = 0;
};

}  // namespace hearth
