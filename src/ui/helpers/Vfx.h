#pragma once

#include <string_view>

#include "core/pools/ObjectPoolContainer.h"

namespace hearth {

// The short effects of the interface: sparks, smoke, glows, icons that fly. Each layout of content/layouts/effects is
// one, known by the name of its outermost object, with a pool of copies. Reached as GuiConfigsInfo::Instance().Vfx.
//
// A copy begins to play as it is handed out, and belongs to whoever took it until it is returned. Most are only needed
// for a moment: SpawnFor takes them back by itself.
class Vfx {
public:
    // Reads the effects and makes their pools. Happens by itself at the first use; the start calls it earlier.
    void Init();

    bool HasPool(std::string_view name);
    // None, with an error line, for an unknown name; so in all operations below. The game goes on without the picture.
    Ref<ObjectPool> GetPool(std::string_view name);
    // At the root of the scene, where nothing of it is seen: it has to be put into the interface.
    Ref<SceneObject> GetObject(std::string_view name);
    void ReturnAll();

    // At the place of `parent` and below it. A scale of 0 is the usual one.
    Ref<SceneObject> Spawn(std::string_view name, SceneObject& parent, float scale = 0);
    // At a place in the world, below `parent`.
    Ref<SceneObject> Spawn(std::string_view name, Vector3 position, SceneObject& parent, float scale = 0);
    // Comes back by itself after so many seconds.
    Ref<SceneObject> SpawnFor(double seconds, std::string_view name, SceneObject& parent, float scale = 0);
    Ref<SceneObject> SpawnFor(double seconds, std::string_view name, Vector3 position, SceneObject& parent,
                              float scale = 0);
    // Comes back by itself when it has played.
    Ref<SceneObject> SpawnAndPlay(std::string_view name, SceneObject& parent, float scale = 0);
    Ref<SceneObject> SpawnAndPlay(std::string_view name, Vector3 position, SceneObject& parent, float scale = 0);

private:
    ObjectPoolContainer& Pools();

    Ref<ObjectPoolContainer> pools_;
};

namespace VfxSpawner {

// In the middle of `parent`, for a second.
void SpawnAt(std::string_view name, SceneObject& parent);
inline void SpawnLevelReward(SceneObject& parent) {
    SpawnAt("LevelReward", parent);
}
inline void SpawnExpExplosion(SceneObject& parent) {
    SpawnAt("ExpExplosion", parent);
}

}  // namespace VfxSpawner

}  // namespace hearth
