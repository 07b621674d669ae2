#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/content/LoadOperation.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// What may be loaded while the game runs, by its key: the name of a layout. Everything lies in content/ on this
// machine, but whoever loads is answered in a later frame, as from a server.
namespace assets {

bool Has(std::string_view key);
// A template to be copied by Instantiate. Fails with a LoadError that names the file.
LoadOperation<Ref<SceneObject>> Load(std::string key);

// The keys whose files are new or were changed since they were read.
LoadOperation<std::vector<std::string>> CheckForUpdates();
// From now on content is read anew; copies that were made stay as they are.
LoadOperation<bool> Update();

}  // namespace assets

// A piece of content that a component names in its layout and that is loaded when it is needed: `scene="home_scene"`.
class AssetReference {
public:
    AssetReference() = default;
    explicit AssetReference(std::string key) : key_(std::move(key)) {}

    const std::string& Key() const { return key_; }

    // Begins to load, or gives the operation that it began before.
    LoadOperation<Ref<SceneObject>> Load();
    // Being loaded, or loaded and not released.
    bool IsValid() const { return load_.IsValid(); }
    void Release() { load_.Release(); }

private:
    std::string key_;
    LoadOperation<Ref<SceneObject>> load_;
};

}  // namespace hearth
