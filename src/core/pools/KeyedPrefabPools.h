#pragma once

#include "core/collections/ElementText.h"
#include "core/pools/ObjectPoolContainer.h"
#include "engine/base/Error.h"
#include "engine/scene/Scene.h"

namespace hearth {

// Pools by keys of any kind, told apart by the keys' texts, below an object of their own. Names lead on to another
// container, if there is one.
template <class Key>
class KeyedPrefabPools {
public:
    KeyedPrefabPools(SceneObject& root, Ref<ObjectPoolContainer> inner, const std::string& name)
        : inner_(inner), byKey_(&Scene::Get().Make(name + "_pool", &root).Add<ObjectPoolContainer>()) {}

    void Init() {
        if (inner_) inner_->Init();
    }
    Ref<SceneObject> GetObject(std::string_view name) const { return Inner().GetObject(name); }
    Ref<ObjectPool> GetPool(std::string_view name) const { return Inner().GetPool(name); }
    bool HasPool(std::string_view name) const { return Inner().HasPool(name); }

    void CreatePoolOf(const Key& key, SceneObject& original, int count) {
        byKey_->CreatePoolFor(ElementText(key), original, count);
    }
    // For a template of the content by its name.
    void CreatePoolOf(const Key& key, std::string_view templateName, int count) {
        byKey_->CreatePool(ElementText(key), templateName, count);
    }
    Ref<SceneObject> GetObjectOf(const Key& key) const { return byKey_->GetObject(ElementText(key)); }
    Ref<ObjectPool> GetPoolOf(const Key& key) const { return byKey_->GetPool(ElementText(key)); }
    bool HasPoolOf(const Key& key) const { return byKey_->HasPool(ElementText(key)); }

    void ReturnAll() {
        byKey_->ReturnAll();
        if (inner_) inner_->ReturnAll();
    }

private:
    ObjectPoolContainer& Inner() const {
        if (!inner_) throw Error("these pools are known by their keys only");
        return *inner_;
    }

    Ref<ObjectPoolContainer> inner_, byKey_;
};

}  // namespace hearth
