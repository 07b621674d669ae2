#pragma once

#include <map>
#include <optional>
#include <vector>

#include "core/Holds.h"
#include "data/resources/QuestResource.h"
#include "engine/base/Callback.h"
#include "engine/base/Vector.h"
#include "engine/frame/Routine.h"
#include "quests/rules/CharacterPoint.h"

namespace hearth {

class Component;
class IQuestObjectsReference;

// What the rules of the quests need of the home and of the screen over it. The home takes this part by putting itself
// into the service register. In a game without one it is nobody's: then nothing is shown, and what would be called back
// after a picture is called back at once.
class QuestScene {
public:
    using Quest = Shared<QuestResource>;
    virtual ~QuestScene() = default;

    // None when the quest changes nothing in the home.
    virtual Ref<IQuestObjectsReference> GetObjectsReference(int questId) const;
    // Where people stand for each quest; only for quests with such places.
    virtual std::map<int, std::vector<CharacterPoint>> GetCharacterPoints() const { return {}; }
    // Gives the things of every quest the look that its completion calls for. `resetToDefaults` puts them back first
    // into the home as it was built.
    virtual void ApplyObjects(bool resetToDefaults) {}
    virtual void ShowShadowZone(int questId, bool show) {}
    // Closes a board that lies over it, and ends when that is gone.
    virtual Routine ShowHome() { co_return; }
    // Ends when the view is there.
    virtual Routine FocusOn(int questId) { co_return; }
    // Without waiting for it: the view goes to where the next repair waits.
    virtual void LookAtNextQuest() {}
    // In pixels, as the view is now; none when the quest has no place.
    virtual std::optional<Vector2> PlaceOnScreen(int questId) const { return {}; }
    // Changes them before the player's eyes.
    virtual void PlayChanges(int questId, Action onComplete) { onComplete(); }

    // A scene has a number, and is over when its routine ends. Whoever had to leave for it comes back with EndScenes.
    virtual bool HasScene(int screenplayId) const { return false; }
    virtual Routine PlayScene(int screenplayId, Quest quest) { co_return; }
    virtual void EndScenes() {}

    // The bubbles over the home: those of active and of the next quests, made anew. While all are hidden, new ones are
    // too.
    virtual void SpawnMarkers() {}
    virtual void HideAllMarkers() {}
    virtual void ShowAllMarkers() {}
    virtual void DestroyMarkers(const Quest& quest) {}
    // Brings the markers of those that the quest unlocks, one by one. `onMarkerSpawned` hears of each that stands,
    // `onMarkersSpawned` a moment later of all together, and `onDone` only when none comes.
    virtual void FinishQuest(const Quest& quest, Callback<void(const Quest&)> onMarkerSpawned, Action onDone,
                             Callback<void(const std::vector<Quest>&)> onMarkersSpawned) {
        onDone();
    }

    // The quest whose marker lies under the finger, or 0; and a tap on it, which perhaps clears the edges of the
    // screen.
    virtual int MarkerUnderPointer() const { return 0; }
    virtual void ClickMarker(int questId, bool hideHud) {}

    // No tap reaches anything as long as this is held. And the edges of the screen, to be cleared.
    virtual Holds::Hold BlockInput() { return nullptr; }
    virtual void SetHudVisible(bool isVisible) {}
    virtual bool IsHudVisible() const { return false; }
    // Takes the player to the next level without a tap, if there is the experience for it.
    virtual void OfferLevelUp() {}

    // On whom the routines of a completion run.
    virtual Component& Host();
};

}  // namespace hearth
