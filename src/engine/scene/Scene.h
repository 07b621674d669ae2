#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

// Everything that is in the game world and the interface, as a tree of objects. There is one scene; it is never
// unloaded.
class Scene {
public:
    Scene();
    ~Scene();
    static Scene& Get();

    // An empty, active object; below no parent it stands at the root. With `hasRect` it is a rectangle of the
    // interface.
    SceneObject& Make(std::string name, SceneObject* parent = nullptr, bool hasRect = false);
    SceneObject& MakeRect(std::string name, SceneObject* parent = nullptr) {
        return Make(std::move(name), parent, true);
    }

    // The first active object of that name, depth first from the oldest root on.
    Ref<SceneObject> Find(std::string_view name) const;
    const std::vector<std::unique_ptr<SceneObject>>& Roots() const { return roots_; }

    // Always active: for delayed calls and routines that belong to no screen.
    Component& Host();

    // Where templates stand: what is below it never becomes active, is called by nobody and found by no search.
    SceneObject& Shelf();

    // Another number whenever an object comes, goes, changes its place among its siblings or is switched, or a
    // component is: for those who keep lists of what there is.
    unsigned Version() const { return version_; }

    // Raised at once for the topmost object of each switch-off or destruction, while its references still hold.
    Event<SceneObject&> SwitchedOff;

private:
    friend class SceneObject;
    friend class Component;
    friend class SceneBuilder;

    void RunStarts();
    void RunFrames(bool late);
    void FreeDestroyed();
    void Await(Component& component);

    std::vector<std::unique_ptr<SceneObject>> roots_;
    std::unique_ptr<SceneObject> shelf_;
    // Those that want frames, in order of creation. One that is destroyed goes at the end of its frame.
    std::vector<Component*> running_, runningLate_;
    std::vector<Ref<Component>> awaitingStart_;
    // Asked to be destroyed; their memory goes at the end of the frame.
    std::vector<std::unique_ptr<SceneObject>> destroyedObjects_;
    std::vector<std::unique_ptr<Component>> destroyedComponents_;
    Ref<Component> host_;
    int nextId_ = 1;
    unsigned version_ = 1;
};

// Puts a tree of objects together while all callbacks wait, as a layout or a copy needs: first the objects, their
// components and all fields, then Finish, which tells them in order that they are built and, where it applies, active.
class SceneBuilder {
public:
    // `root` gets below `parent` at once, as its last child.
    explicit SceneBuilder(SceneObject* parent) : parent_(parent) {}
    ~SceneBuilder();

    SceneObject& Make(std::string name, SceneObject* parentInTree, bool hasRect, bool isActive);
    Component& Add(SceneObject& object, std::unique_ptr<Component> component);
    void Finish();
    // Instead of Finish, for a tree on the scene's shelf: it stays as it is.
    void Leave() { root_ = nullptr; }

private:
    SceneObject* parent_;
    Ref<SceneObject> root_;
};

}  // namespace hearth
