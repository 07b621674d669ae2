/*
 * Keeps one ObjectPool for each name, every pool on a child object of its own. Init and CreatePool
 * both end in CreatePoolFor, which makes the pool, and GetObject finds it again through GetPool.
 */
#include "core/pools/ObjectPoolContainer.h"

#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Templates.h"
#include "engine/record/ImplementRecord.h"
#include "engine/scene/Scene.h"

namespace hearth {

IMPLEMENT_RECORD(ObjectPoolRec)
HEARTHFOLD_COMPONENT(ObjectPoolContainer);

void ObjectPoolContainer::Init() {
    // Any existing pool, also one made by hand before, turns Init into a no-op.
    if (!pools_.empty()) return;
    for (const ObjectPoolRec& record : originals) {
        if (record.original)
            CreatePoolFor(*record.original, record.precreatedInstances);
        else
            LogWarning("Missing prefab ref in " + Object().Name());
    }
}

void ObjectPoolContainer::CreatePoolFor(const std::string& name, SceneObject& original, int count) {
    // The first pool under a name stays; its copies may be in use.
    if (HasPool(name)) return LogError("There is already a pool for prefab " + name + "!");
    SceneObject& object = Scene::Get().Make("Pool_" + name, &Object());
    // Only the settings are stored here. The pool makes its copies when it starts, and GetObject
    // makes one on demand before that.
    pools_[name] = &object.Add<ObjectPool>([&](ObjectPool& pool) {
        pool.original = &original;
        pool.precreatedInstances = count;
    });
}

void ObjectPoolContainer::CreatePool(const std::string& name, std::string_view templateName, int count) {
    // Without a name of its own the pool goes by the original's.
    if (const Ref<SceneObject> original = Templates::Get().Find(templateName))
        CreatePoolFor(name.empty() ? original->Name() : name, *original, count);
    else
        LogError("Can't create pool, prefab " + std::string(templateName) + " not found!");
}

Ref<ObjectPool> ObjectPoolContainer::GetPool(std::string_view name) const {
    const auto found = pools_.find(name);
    if (found != pools_.end()) return found->second;
    // Logs an error, so ask HasPool where a missing pool is normal.
    LogError("There's no pool for prefab " + std::string(name) + "!");
    return nullptr;
}

Ref<SceneObject> ObjectPoolContainer::GetObject(std::string_view name) const {
    const Ref<ObjectPool> pool = GetPool(name);
    return pool ? Ref<SceneObject>(&pool->GetObject()) : nullptr;
}

void ObjectPoolContainer::ReturnAll() {
    for (const auto& [name, pool] : pools_) pool->ReturnAll();
}

}  // namespace hearth
