#pragma once

#include "engine/base/TypeName.h"
#include "engine/scene/Scene.h"

namespace hearth {

// A component of which there is one, on an object of its own that is made when it is first asked for and stays for the
// whole run. A second one in a scene destroys itself.
template <class T>
class SingletonBehaviour : public Component {
public:
    static T& Instance() {
        if (!Self()) {
            SceneObject& object = Scene::Get().Make(TypeName(typeid(T)));
            Self() = object.GetOrAdd<T>();
        }
        return *Self();
    }

protected:
    virtual void OnCreated() {}

    void OnFirstActive() override {
        if (Self() && Self().Get() != this)
            Object().Destroy();
        else
            OnCreated();
    }

private:
    static Ref<T>& Self() {
        static Ref<T> self;
        return self;
    }
};

}  // namespace hearth
