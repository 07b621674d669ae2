#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace hearth {

// A thing in the scene: a place (its transform), components that give it looks and behaviour, and children that move,
// show and vanish with it. The order of children is the order of drawing: the last one lies on top and is hit first.
class SceneObject : public Tracked {
public:
    ~SceneObject() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    int Id() const { return id_; }  // never used again in this run
    int Layer() const { return layer_; }
    void SetLayer(int layer) { layer_ = layer; }
    std::string Path() const;

    // Its own flag, and whether it and everything above it are active.
    bool IsSelfActive() const { return isSelfActive_; }
    bool IsActive() const { return isActive_; }
    // All callbacks of the switch have run when this returns.
    void SetActive(bool active);

    Transform& GetTransform() const { return *transform_; }
    RectTransform& Rect() const;

    SceneObject* Parent() const { return parent_; }
    // `keepPlace` keeps its place in the world, else its local numbers stay. It becomes the last child. None is the
    // root.
    void SetParent(SceneObject* parent, bool keepPlace = false);
    int ChildCount() const { return static_cast<int>(children_.size()); }
    SceneObject& Child(int index) const;
    const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children_; }
    // For walks during which children may come, go or change places.
    std::vector<Ref<SceneObject>> ChildrenNow() const;
    int SiblingIndex() const;
    void SetSiblingIndex(int index);  // an index outside the range means the nearest end
    void SetLastSibling() { SetSiblingIndex(1 << 30); }
    bool IsBelow(const SceneObject& ancestor) const;

    // Makes a component, lets `setUp` fill its fields, and then tells it that it is built.
    template <class T>
    T& Add(const std::function<void(T&)>& setUp = nullptr) {
        auto component = std::make_unique<T>();
        T& added = *component;
        AddComponent(std::move(component), [&] {
            if (setUp) setUp(added);
        });
        return added;
    }

    // The first component of this type, base type or interface; none when there is no such one.
    template <class T>
    Ref<T> Get() const {
        for (const auto& component : components_)
            if (T* found = dynamic_cast<T*>(component.get())) return Found<T>(component.get(), found);
        return nullptr;
    }
    template <class T>
    Ref<T> GetOrAdd() {
        const Ref<T> found = Get<T>();
        return found ? found : Ref<T>(&Add<T>());
    }
    // On this object first, then on those below it, depth first.
    template <class T>
    Ref<T> GetBelow(bool withInactive = false) const {
        Ref<T> found;
        Visit(withInactive, [&](const SceneObject& object) { return bool(found = object.Get<T>()); });
        return found;
    }
    template <class T>
    std::vector<Ref<T>> GetAllBelow(bool withInactive = false) const {
        std::vector<Ref<T>> all;
        Visit(withInactive, [&](const SceneObject& object) {
            for (const auto& component : object.components_)
                if (T* found = dynamic_cast<T*>(component.get())) all.push_back(Found<T>(component.get(), found));
            return false;
        });
        return all;
    }
    // On this object first, then on those above it.
    template <class T>
    Ref<T> GetAbove(bool withInactive = true) const {
        for (const SceneObject* object = this; object; object = object->parent_)
            if (withInactive || object->IsActive())
                if (const Ref<T> found = object->Get<T>()) return found;
        return nullptr;
    }
    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

    // The object at a path of names below this one ("Body/Board"), inactive ones too; none when there is no such one.
    Ref<SceneObject> Find(std::string_view path) const;
    // The same for a path that may begin at any depth below it.
    Ref<SceneObject> FindAnywhere(std::string_view path) const;

    // Everything below goes with it. It is switched off inside this call, then references to it test false; OnDestroyed
    // follows at the end of the frame.
    void Destroy() { DestroyNowOrLater(false); }
    // OnDestroyed runs inside this call too.
    void DestroyNow() { DestroyNowOrLater(true); }

private:
    friend class Scene;
    friend class SceneBuilder;
    friend class Component;

    SceneObject(std::string name, int id, bool hasRect);

    template <class T, class C>
    static Ref<T> Found(C* component, T* asType) {
        if constexpr (std::is_base_of_v<Tracked, T>)
            return Ref<T>(asType);
        else
            return Ref<Component>(component).template As<T>();
    }
    // Depth first from this object on; ends when the visitor answers true.
    bool Visit(bool withInactive, const std::function<bool(const SceneObject&)>& visitor) const;

    void AddComponent(std::unique_ptr<Component> component, const std::function<void()>& setUp);
    void Build();
    void RefreshActive();
    void Announce();
    void Announce(Component& component);
    void RetireAll();
    void CallDestroyed();
    void DestroyNowOrLater(bool now);
    std::unique_ptr<SceneObject> Detach();
    std::vector<std::unique_ptr<SceneObject>>& Siblings() const;

    std::string name_;
    int id_;
    int layer_ = 0;
    bool isSelfActive_ = true;
    bool isActive_ = false;
    bool isBuilding_ = false;  // a layout is still being put together around it: callbacks wait
    SceneObject* parent_ = nullptr;
    std::unique_ptr<Transform> transform_;
    std::vector<std::unique_ptr<SceneObject>> children_;
    std::vector<std::unique_ptr<Component>> components_;
};

}  // namespace hearth
