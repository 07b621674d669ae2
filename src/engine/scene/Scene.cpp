/*
 * Owns the tree of objects and drives its components through four engine phases: starts, frames,
 * late frames and destruction. SceneObject fills the lists used here: it enters built components
 * for frames, queues enabled ones for their start and hands over what was destroyed. Callbacks may
 * lengthen those lists, so RunStarts and RunFrames fix their count beforehand. SceneBuilder
 * attaches a tree whose callbacks are held back until Finish.
 */
#include "engine/scene/Scene.h"

#include <algorithm>

#include "engine/base/Guard.h"
#include "engine/frame/Engine.h"
#include "engine/scene/Transform.h"

namespace hearth {

namespace {

struct HostComponent final : Component {};

Ref<SceneObject> FindActive(const std::vector<std::unique_ptr<SceneObject>>& objects, std::string_view name) {
    for (const auto& object : objects) {
        // Nothing below an inactive object is active, so the whole branch can be skipped.
        if (!object->IsActive()) continue;
        if (object->Name() == name) return object.get();
        if (const Ref<SceneObject> found = FindActive(object->Children(), name)) return found;
    }
    return nullptr;
}

}  // namespace

Scene::Scene() {
    Engine& engine = Engine::Get();
    engine.At(Phase::Start, [this] { RunStarts(); });
    engine.At(Phase::Frame, [this] { RunFrames(false); });
    engine.At(Phase::LateFrame, [this] { RunFrames(true); });
    engine.At(Phase::Destruction, [this] { FreeDestroyed(); });
}

Scene::~Scene() = default;

Scene& Scene::Get() {
    return Engine::Part<Scene>();
}

SceneObject& Scene::Make(std::string name, SceneObject* parent, bool hasRect) {
    std::unique_ptr<SceneObject> object(new SceneObject(std::move(name), nextId_++, hasRect));
    SceneObject& made = *object;
    made.parent_ = parent;
    made.Siblings().push_back(std::move(object));
    made.RefreshActive();
    return made;
}

Ref<SceneObject> Scene::Find(std::string_view name) const {
    return FindActive(roots_, name);
}

Component& Scene::Host() {
    // A reference to a destroyed component tests false, so a lost host is made anew at the next
    // call.
    if (!host_) host_ = &Make("Host").Add<HostComponent>();
    return *host_;
}

SceneObject& Scene::Shelf() {
    if (!shelf_) {
        shelf_.reset(new SceneObject("Templates", nextId_++, false));
        // RefreshActive finds no object active while this flag is set, and what stands below
        // inherits that. The flag is not lowered here, and the shelf is not in roots_, so Find
        // doesn't reach it.
        shelf_->isBuilding_ = true;
    }
    return *shelf_;
}

void Scene::Await(Component& component) {
    // Enters both lists, because whether a component wants a callback shows only once the base
    // version has run and cleared its flag.
    running_.push_back(&component);
    runningLate_.push_back(&component);
}

void Scene::RunStarts() {
    // Those that come while others start have their turn in the next frame.
    const std::size_t count = awaitingStart_.size();
    for (std::size_t i = 0; i < count; ++i) {
        // A copy, not a reference into the list: OnStart may enable other components, and the list
        // may then move in memory.
        const Ref<Component> component = awaitingStart_[i];
        if (!component) continue;
        component->awaitsStart_ = false;
        if (!component->isRunning_) continue;  // it will wait again when it is next enabled
        component->isStarted_ = true;
        Guard([&] { component->OnStart(); }, [&] { return component->Path(); });
    }
    awaitingStart_.erase(awaitingStart_.begin(), awaitingStart_.begin() + static_cast<long>(count));
}

void Scene::RunFrames(bool late) {
    std::vector<Component*>& list = late ? runningLate_ : running_;
    const std::size_t count = list.size();
    bool anyLeft = false;
    for (std::size_t i = 0; i < count; ++i) {
        Component& component = *list[i];
        // Destroyed components may still be listed here as plain pointers. They are skipped
        // because switching off cleared isRunning_, and their memory lasts until FreeDestroyed.
        if (!component.isRunning_ || !component.isStarted_) continue;
        Guard([&] { late ? component.OnLateFrame() : component.OnFrame(); }, [&] { return component.Path(); });
        anyLeft |= !(late ? component.wantsLateFrames_ : component.wantsFrames_);
    }
    if (anyLeft)
        std::erase_if(list, [late](const Component* c) { return !(late ? c->wantsLateFrames_ : c->wantsFrames_); });
}

void Scene::FreeDestroyed() {
    // OnDestroyed may destroy more, so this repeats until both lists stay empty. Each round takes
    // the lists over, and their contents are freed at the end of the round.
    while (!destroyedObjects_.empty() || !destroyedComponents_.empty()) {
        const auto objects = std::exchange(destroyedObjects_, {});
        const auto components = std::exchange(destroyedComponents_, {});
        for (const auto& object : objects) object->CallDestroyed();
        for (const auto& component : components)
            if (std::exchange(component->isBuilt_, false))
                Guard([&] { component->OnDestroyed(); }, [&] { return component->Path(); });
        // Must happen before the round ends, or the frame lists would keep pointers to freed
        // components.
        const auto isDestroyed = [](const Component* component) { return component->IsDestroyed(); };
        std::erase_if(running_, isDestroyed);
        std::erase_if(runningLate_, isDestroyed);
    }
}

SceneBuilder::~SceneBuilder() {
    // A tree that was neither finished nor left on the shelf is still marked as building and is
    // taken away again.
    if (root_ && root_->isBuilding_) root_->Destroy();
}

SceneObject& SceneBuilder::Make(std::string name, SceneObject* parentInTree, bool hasRect, bool isActive) {
    Scene& scene = Scene::Get();
    SceneObject* parent = parentInTree ? parentInTree : parent_;
    std::unique_ptr<SceneObject> object(new SceneObject(std::move(name), scene.nextId_++, hasRect));
    SceneObject& made = *object;
    made.parent_ = parent;
    made.isSelfActive_ = isActive;
    made.isBuilding_ = true;
    made.Siblings().push_back(std::move(object));
    if (!parentInTree) root_ = &made;
    return made;
}

Component& SceneBuilder::Add(SceneObject& object, std::unique_ptr<Component> component) {
    Component& added = *component;
    object.AddComponent(std::move(component), [] {});
    return added;
}

void SceneBuilder::Finish() {
    SceneObject& root = *root_;
    // The marks go from the whole tree before the first OnBuilt, so that a component added by a
    // callback is built at once.
    const std::function<void(SceneObject&)> stand = [&](SceneObject& object) {
        object.isBuilding_ = false;
        for (const auto& child : object.Children()) stand(*child);
    };
    stand(root);
    root.Build();
    // An OnBuilt may have destroyed the root.
    if (!root_) return;
    root.RefreshActive();
    root.Announce();
}

}  // namespace hearth
