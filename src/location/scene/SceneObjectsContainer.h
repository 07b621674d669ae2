#pragma once

#include <vector>

#include "engine/record/Record.h"
#include "engine/scene/Component.h"
#include "engine/world/IsoWorld.h"
#include "engine/world/WorldCamera.h"
#include "location/people/NpcBehavior.h"
#include "location/people/PlayerBehaviour.h"
#include "location/things/SkinManager.h"

namespace hearth {

class HomeSceneManager;

// The root of the home, which knows where everything in it is.
//
//     <SceneObjectsContainer rootSceneObject="#World">
class SceneObjectsContainer final : public Component {
    BOOST_DESCRIBE_CLASS(SceneObjectsContainer, (Component), (), (), (rootSceneObject_))

public:
    // What is seen: off while the board shows.
    const Ref<SceneObject>& RootSceneObject() const { return rootSceneObject_; }
    const Ref<hearth::IsoWorld>& IsoWorld() const { return isoWorld_; }
    const Ref<WorldCamera>& SceneCamera() const { return sceneCamera_; }
    const Ref<GridSurfacesSystem>& NavSurfacesSystem() const { return navSurfacesSystem_; }
    const Ref<WaypointsController>& Waypoints() const { return waypoints_; }
    const Ref<SkinManager>& Skins() const { return skinManager_; }
    const Ref<PlayerBehaviour>& Player() const { return player_; }
    const std::vector<Ref<NpcBehavior>>& Npcs() const { return npcs_; }
    // The player or one of the others, also one who is away now.
    Ref<CharacterBehaviour> FindCharacter(CharacterId id) const;

    // Its pictures are drawn on a thread, behind the curtain: hundreds of them would stop the game for a while. What no
    // repair changes need not wait for the player.
    void DrawWhatStays();
    void ShowWhenDrawn();
    // Wakes the home: until then nobody in it does anything.
    void Activate();

    using Place = std::optional<Vector3>;
    using Characters = std::vector<CharacterId>;
    static Characters Everybody();
    // Where the view goes for a quest: the middle of those who take part, or the quest's own when that is only one.
    // `useSpawn` takes the points where they will stand for those where they are.
    Place GetQuestFocusPoint(int questId, const Characters& characters, bool useSpawn) const;
    Place GetCharactersAveragePoint(int questId, const Characters& characters, bool useSpawn) const;

protected:
    void OnBuilt() override;

private:
    std::vector<SpriteWish> Pictures() const;
    std::vector<Vector3> PlacesOf(int questId, const Characters& characters, bool useSpawn) const;

    Ref<SceneObject> rootSceneObject_;

    Ref<hearth::IsoWorld> isoWorld_;
    Ref<WorldCamera> sceneCamera_;
    Ref<GridSurfacesSystem> navSurfacesSystem_;
    Ref<WaypointsController> waypoints_;
    Ref<SkinManager> skinManager_;
    Ref<HomeSceneManager> homeSceneManager_;
    Ref<PlayerBehaviour> player_;
    std::vector<Ref<NpcBehavior>> npcs_;
};

}  // namespace hearth
