#include "engine/content/Templates.h"

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/content/LayoutReader.h"
#include "engine/frame/Engine.h"

namespace hearth {

Templates::Templates() : files_(ContentFiles("layouts", ".xml")) {
    Scene::Get();  // made first, so that it is freed last
}

Templates& Templates::Get() {
    return Engine::Part<Templates>();
}

bool Templates::Has(std::string_view name) const {
    return files_.contains(name) || built_.contains(name);
}

std::vector<std::string> Templates::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, path] : files_) names.push_back(name);
    return names;
}

Ref<SceneObject> Templates::Find(std::string_view name) {
    Mistakes mistakes;
    const Ref<SceneObject> found = Find(name, mistakes);
    mistakes.Log();
    if (!found && missing_.emplace(name).second) LogWarning("there is no layout \"" + std::string(name) + '"');
    return found;
}

Ref<SceneObject> Templates::Find(std::string_view name, Mistakes& mistakes) {
    if (const auto built = built_.find(name); built != built_.end() && built->second) return built->second;
    const auto file = files_.find(name);
    if (file == files_.end() || beingBuilt_.contains(name)) return nullptr;
    return Build(file->first, XmlFile::Load(file->second, mistakes), mistakes);
}

Ref<SceneObject> Templates::Read(const std::string& name, std::string xml, Mistakes& mistakes) {
    return Build(name, XmlFile(name + ".xml", std::move(xml), mistakes), mistakes);
}

Ref<SceneObject> Templates::Build(const std::string& name, const XmlFile& file, Mistakes& mistakes) {
    beingBuilt_.insert(name);
    const auto find = [&](std::string_view other) { return Find(other, mistakes); };
    const Ref<SceneObject> built = LayoutReader(file, find).Read(name);
    beingBuilt_.erase(name);
    built_[name] = built;
    return built;
}

void Templates::Check(Mistakes& mistakes) {
    built_.clear();
    for (const auto& [name, path] : files_) Find(name, mistakes);
}

}  // namespace hearth
