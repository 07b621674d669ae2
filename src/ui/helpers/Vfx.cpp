/*
 * Hands out pooled copies of the effect layouts. Every access goes through Pools, which builds the
 * container on first use. The Spawn that takes a position does the real work: it places a copy,
 * scales it and switches it on. The other spawning methods end there, and SpawnFor and
 * SpawnAndPlay add a timed return to the pool. An unknown name gives null all the way through, so
 * callers must check the result.
 */
#include "ui/helpers/Vfx.h"

#include "engine/content/Templates.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/Scene.h"
#include "ui/helpers/GuiConfigsInfo.h"
#include "ui/helpers/UiUtils.h"

namespace hearth {

void Vfx::Init() {
    // Makes repeated calls harmless, so an early Init and the one in Pools can both happen.
    if (pools_) return;
    pools_ = &Scene::Get().Make("VfxObjectPoolContainer").Add<ObjectPoolContainer>();
    // Only templates whose file lies directly in a folder called "effects" get a pool.
    for (const std::string& name : Templates::Get().Names())
        if (Templates::Get().FileOf(name).parent_path().filename() == "effects") pools_->CreatePool(name, 1);
}

ObjectPoolContainer& Vfx::Pools() {
    Init();
    return *pools_;
}

bool Vfx::HasPool(std::string_view name) {
    return Pools().HasPool(name);
}

Ref<ObjectPool> Vfx::GetPool(std::string_view name) {
    return Pools().GetPool(name);
}

Ref<SceneObject> Vfx::GetObject(std::string_view name) {
    return Pools().GetObject(name);
}

void Vfx::ReturnAll() {
    Pools().ReturnAll();
}

Ref<SceneObject> Vfx::Spawn(std::string_view name, SceneObject& parent, float scale) {
    return Spawn(name, parent.GetTransform().Position(), parent, scale);
}

Ref<SceneObject> Vfx::Spawn(std::string_view name, Vector3 position, SceneObject& parent, float scale) {
    const Ref<ObjectPool> pool = GetPool(name);
    if (!pool) return nullptr;
    // It begins to play when it is switched on, and must be in its place by then.
    SceneObject& copy = pool->GetObject(false, &parent);
    // The height stored with the copy serves as an offset: with 30 there, the effect ends 30 local
    // units above the requested position.
    const float raised = copy.GetTransform().StoredPosition().y;
    copy.GetTransform().SetPosition(position);
    UiUtils::AddLocalY(copy, raised);
    // Zero, tiny and negative scales all become 1. Setting it each time also clears the scale that
    // a reused copy had from its last use.
    copy.GetTransform().SetLocalScale(scale > 1e-5f ? scale : 1);
    copy.SetActive(true);
    return &copy;
}

Ref<SceneObject> Vfx::SpawnFor(double seconds, std::string_view name, SceneObject& parent, float scale) {
    return SpawnFor(seconds, name, parent.GetTransform().Position(), parent, scale);
}

Ref<SceneObject> Vfx::SpawnFor(double seconds, std::string_view name, Vector3 position, SceneObject& parent,
                               float scale) {
    const Ref<SceneObject> copy = Spawn(name, position, parent, scale);
    if (copy) copy->Get<PooledObject>()->ReturnAfter(seconds);
    return copy;
}

Ref<SceneObject> Vfx::SpawnAndPlay(std::string_view name, SceneObject& parent, float scale) {
    return SpawnAndPlay(name, parent.GetTransform().Position(), parent, scale);
}

Ref<SceneObject> Vfx::SpawnAndPlay(std::string_view name, Vector3 position, SceneObject& parent, float scale) {
    const Ref<SceneObject> copy = Spawn(name, position, parent, scale);
    // Only a particle system on the copy itself counts. Without one no return is scheduled, and
    // the copy stays out until somebody returns it.
    if (const Ref<ParticleSystem> particles = copy ? copy->Get<ParticleSystem>() : nullptr) {
        particles->Play();
        copy->Get<PooledObject>()->ReturnAfter(particles->Duration());
    }
    return copy;
}

void VfxSpawner::SpawnAt(std::string_view name, SceneObject& parent) {
    // Spawn has added the effect's stored height. Zeroing the local position drops it again, so
    // the copy sits exactly at the parent's origin.
    if (const Ref<SceneObject> copy = GuiConfigsInfo::Instance().Vfx.SpawnFor(1, name, parent))
        copy->GetTransform().SetLocalPosition({});
}

}  // namespace hearth
