/*
 * Builds object trees from the XML layouts in the content folder and keeps each under its layout's
 * name. Forget notes the files and when they were written; Find takes a finished tree, or loads
 * the file and builds it. While one layout is built, the reader comes back to Find for the others
 * it names, so one request can build several.
 */
#include "engine/content/Templates.h"

#include "engine/base/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/content/ContentCheck.h"
#include "engine/content/LayoutReader.h"
#include "engine/frame/Engine.h"

namespace hearth {

namespace {

std::filesystem::file_time_type WrittenAt(const std::filesystem::path& path) {
    std::error_code gone;
    return std::filesystem::last_write_time(path, gone);
}

}  // namespace

Templates::Templates() {
    Scene::Get();  // made first, so that it is freed last
    Forget();
}

Templates& Templates::Get() {
    return Engine::Part<Templates>();
}

bool Templates::Has(std::string_view name) const {
    return files_.contains(name) || built_.contains(name);
}

std::vector<std::string> Templates::Names() const {
    std::vector<std::string> names;
    for (const auto& [name, file] : files_) names.push_back(name);
    return names;
}

std::filesystem::path Templates::FileOf(std::string_view name) const {
    const auto file = files_.find(name);
    return file == files_.end() ? std::filesystem::path() : file->second.path;
}

std::vector<std::string> Templates::Changed() const {
    std::vector<std::string> changed;
    for (const auto& [name, path] : ContentFiles("layouts", ".xml")) {
        const auto file = files_.find(name);
        // Any difference counts, not only a later time, so a file replaced by an older copy is
        // noticed too.
        if (file == files_.end() || WrittenAt(path) != file->second.writtenAt) changed.push_back(name);
    }
    return changed;
}

void Templates::Forget() {
    built_.clear();
    faulty_.clear();
    files_.clear();
    for (const auto& [name, path] : ContentFiles("layouts", ".xml")) files_[name] = {path, WrittenAt(path)};
}

Ref<SceneObject> Templates::Find(std::string_view name) {
    Mistakes mistakes;
    const Ref<SceneObject> found = Find(name, mistakes);
    mistakes.Log();
    // missing_ takes a name only once and Forget does not empty it, so a wrong name asked for
    // again and again gives a single line.
    if (!found && !Has(name) && missing_.emplace(name).second)
        LogWarning("there is no layout \"" + std::string(name) + '"');
    return found;
}

Ref<SceneObject> Templates::Find(std::string_view name, Mistakes& mistakes) {
    if (const auto built = built_.find(name); built != built_.end() && built->second) return built->second;
    const auto file = files_.find(name);
    // A layout that contains itself, directly or through another, gets none here instead of being
    // built without end.
    if (file == files_.end() || beingBuilt_.contains(name)) return nullptr;
    return Build(file->first, XmlFile::Load(file->second.path, mistakes), mistakes);
}

Ref<SceneObject> Templates::Read(const std::string& name, std::string xml, Mistakes& mistakes) {
    return Build(name, XmlFile(name + ".xml", std::move(xml), mistakes), mistakes);
}

Ref<SceneObject> Templates::Build(const std::string& name, const XmlFile& file, Mistakes& mistakes) {
    beingBuilt_.insert(name);
    faulty_.erase(name);
    LayoutReader reader(file, [&](std::string_view other) {
        // Find has to come first: building the other layout is what may put it into faulty_.
        const Ref<SceneObject> tree = Find(other, mistakes);
        return LayoutReader::Piece{tree, faulty_.contains(other)};
    });
    const Ref<SceneObject> built = reader.Read(name);
    if (!built || reader.HasFaultyParts()) faulty_.insert(name);
    beingBuilt_.erase(name);
    // Find looks here before it looks for a file, so a text given to Read wins until Forget. An
    // empty result does not count as built: the next Find tries the file again.
    built_[name] = built;
    return built;
}

void Templates::Check(Mistakes& mistakes) {
    Forget();
    for (const std::string& name : Names()) Find(name, mistakes);
}

static const ContentCheck checksLayouts([](Mistakes& mistakes) { Templates::Get().Check(mistakes); });

}  // namespace hearth
