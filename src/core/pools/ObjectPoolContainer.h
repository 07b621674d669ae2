#pragma once

#include <map>
#include <string>
#include <string_view>

#include "core/pools/ObjectPool.h"

namespace hearth {

// An original and how many copies of it to make ahead.
struct ObjectPoolRec {
    Ref<SceneObject> original;
    int precreatedInstances = 0;
};
BOOST_DESCRIBE_STRUCT(ObjectPoolRec, (), (original, precreatedInstances))

// Pools by the names of their originals.
class ObjectPoolContainer : public Component {
    BOOST_DESCRIBE_CLASS(ObjectPoolContainer, (Component), (originals), (), ())

public:
    std::vector<ObjectPoolRec> originals;

    // Makes a pool for each of `originals`, once.
    void Init();
    void CreatePoolFor(SceneObject& original, int count) { CreatePoolFor(original.Name(), original, count); }
    void CreatePoolFor(const std::string& name, SceneObject& original, int count);
    // For a template of the content by its name.
    void CreatePool(std::string_view templateName, int count) { CreatePool({}, templateName, count); }
    void CreatePool(const std::string& name, std::string_view templateName, int count);

    bool HasPool(std::string_view name) const { return pools_.contains(name); }
    // None, with an error line, for an unknown name.
    Ref<ObjectPool> GetPool(std::string_view name) const;
    Ref<SceneObject> GetObject(std::string_view name) const;
    void ReturnAll();

private:
    std::map<std::string, Ref<ObjectPool>, std::less<>> pools_;
};

}  // namespace hearth
