#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/content/Mistakes.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class XmlFile;

// The layouts of content/layouts by the names of their files. Each is read when it is first asked for, and stays as a
// tree of objects that are never active, to be copied by Instantiate. How to write one: docs/layouts.md.
class Templates {
public:
    Templates();
    static Templates& Get();

    // None, and one log line, when there is no such layout. Mistakes in a layout are logged, and the rest of it stands.
    Ref<SceneObject> Find(std::string_view name);
    bool Has(std::string_view name) const;
    std::vector<std::string> Names() const;
    std::filesystem::path FileOf(std::string_view name) const;

    // Those whose files are new or have changed since the last Forget.
    std::vector<std::string> Changed() const;
    // Each is read anew when it is next asked for. What refers to one as it was keeps that.
    void Forget();

    // Reads a layout from a text, in place of the file of that name if there is one.
    Ref<SceneObject> Read(const std::string& name, std::string xml, Mistakes& mistakes);
    // Reads them all anew, and tells every mistake.
    void Check(Mistakes& mistakes);

private:
    Ref<SceneObject> Find(std::string_view name, Mistakes& mistakes);
    Ref<SceneObject> Build(const std::string& name, const XmlFile& file, Mistakes& mistakes);

    struct File {
        std::filesystem::path path;
        std::filesystem::file_time_type writtenAt;  // as it was when we last looked
    };

    std::map<std::string, File, std::less<>> files_;
    std::map<std::string, Ref<SceneObject>, std::less<>> built_;
    std::set<std::string, std::less<>> beingBuilt_, missing_, faulty_;
};

}  // namespace hearth
