/*
 * Keeps the tree of objects, their active state and the order in which components hear of changes.
 * A switch has two steps: RefreshActive settles the flags of the whole branch without calling
 * anybody, then Announce walks it and calls what the new state asks for. Since callbacks may add,
 * switch or destroy, the walks go over copies made of references and test each one before use.
 * Destruction switches off first, then detaches and retires the branch, and leaves its memory to
 * the scene.
 */
#include "engine/scene/SceneObject.h"

#include <algorithm>

#include "engine/base/Error.h"
#include "engine/base/Guard.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"

namespace hearth {

namespace {

// Callbacks may add or remove components, which would upset a walk over the list itself. In this
// copy, one destroyed meanwhile tests false.
std::vector<Ref<Component>> ComponentsNow(const SceneObject& object) {
    std::vector<Ref<Component>> now;
    now.reserve(object.Components().size());
    for (const auto& component : object.Components()) now.emplace_back(component.get());
    return now;
}

template <class Call>
void Guarded(Component& component, Call&& call) {
    Guard(call, [&] { return component.Path(); });
}

}  // namespace

SceneObject::SceneObject(std::string name, int id, bool hasRect) : name_(std::move(name)), id_(id) {
    if (hasRect)
        transform_ = std::make_unique<RectTransform>(*this);
    else
        transform_ = std::make_unique<Transform>(*this);
}

// Stands here because the header only declares Transform, and freeing it needs the full type.
SceneObject::~SceneObject() = default;

std::string SceneObject::Path() const {
    return parent_ ? parent_->Path() + "/" + name_ : name_;
}

RectTransform& SceneObject::Rect() const {
    RectTransform* rect = transform_->AsRect();
    if (!rect) throw Error(Path() + " is no rectangle of the interface");
    return *rect;
}

SceneObject& SceneObject::Child(int index) const {
    return *At(children_, index);
}

std::vector<Ref<SceneObject>> SceneObject::ChildrenNow() const {
    std::vector<Ref<SceneObject>> now;
    now.reserve(children_.size());
    for (const auto& child : children_) now.emplace_back(child.get());
    return now;
}

// An object without a parent is looked for among the roots. The shelf has no parent either but
// isn't listed there, so its own search ends at the end of the list.
std::vector<std::unique_ptr<SceneObject>>& SceneObject::Siblings() const {
    return parent_ ? parent_->children_ : Scene::Get().roots_;
}

int SceneObject::SiblingIndex() const {
    const auto& siblings = Siblings();
    const auto place =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
    return static_cast<int>(place - siblings.begin());
}

void SceneObject::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    const auto from = siblings.begin() + SiblingIndex();
    if (from == siblings.end()) return;
    ++Scene::Get().version_;
    const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
    // Moves one entry and shifts those between. With A B C D, moving A to 2 rotates the first
    // three into B C A D; moving D to 1 rotates the last three into A D B C.
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
}

bool SceneObject::IsBelow(const SceneObject& ancestor) const {
    for (const SceneObject* above = parent_; above; above = above->parent_)
        if (above == &ancestor) return true;
    return false;
}

// Hands the ownership to the caller, who must store it, or the object is freed on return. The
// object has to be in its sibling list.
std::unique_ptr<SceneObject> SceneObject::Detach() {
    auto& siblings = Siblings();
    const auto place =
        std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
    std::unique_ptr<SceneObject> self = std::move(*place);
    siblings.erase(place);
    parent_ = nullptr;
    return self;
}

void SceneObject::SetParent(SceneObject* parent, bool keepPlace) {
    if (IsDestroyed()) return;
    if (parent && (parent == this || parent->IsBelow(*this)))
        throw ArgumentError(Path() + " cannot stand below itself");
    if (parent && parent->IsDestroyed()) throw NullReferenceError("the new parent of " + Path() + " was destroyed");
    // Taken while the old parent still counts, because the place in the world is worked out
    // through it. The checks above come before any change, so a refused move leaves the tree as it
    // was.
    const Transform::WorldPlace place = transform_->InWorld();
    std::unique_ptr<SceneObject> self = Detach();
    parent_ = parent;
    Siblings().push_back(std::move(self));
    ++Scene::Get().version_;
    if (keepPlace) transform_->SetInWorld(place);
    const bool wasActive = isActive_;
    RefreshActive();
    if (wasActive == isActive_) return;
    Announce();
    // A callback may have switched the object on again or destroyed it, so the state is asked
    // anew.
    if (!isActive_ && !IsDestroyed()) Scene::Get().SwitchedOff.Raise(*this);
}

Ref<SceneObject> SceneObject::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view name = path.substr(0, slash);
    for (const auto& child : children_) {
        if (child->name_ != name) continue;
        if (slash == std::string_view::npos) return child.get();
        // Siblings may share a name. For "Body/Board", a first "Body" without a "Board" doesn't
        // end the search; the next "Body" is tried.
        if (const Ref<SceneObject> found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Ref<SceneObject> SceneObject::FindAnywhere(std::string_view path) const {
    Ref<SceneObject> found = Find(path);
    // Tries the full path from each child in turn, going down one child's whole branch before the
    // next child.
    for (std::size_t i = 0; !found && i < children_.size(); ++i) found = children_[i]->FindAnywhere(path);
    return found;
}

bool SceneObject::Visit(bool withInactive, const std::function<bool(const SceneObject&)>& visitor) const {
    // Cuts off the whole branch. Called on an inactive object without `withInactive`, the search
    // therefore finds nothing.
    if (!withInactive && !isActive_) return false;
    if (visitor(*this)) return true;
    for (const auto& child : children_)
        if (child->Visit(withInactive, visitor)) return true;
    return false;
}

void SceneObject::AddComponent(std::unique_ptr<Component> component, const std::function<void()>& setUp) {
    if (IsDestroyed()) throw NullReferenceError(name_ + " was destroyed");
    component->object_ = this;
    // Runs before the component joins the list: if it throws, the component is freed and the
    // object is unchanged.
    setUp();
    components_.push_back(std::move(component));
    if (isBuilding_) return;
    const Ref<Component> added = components_.back().get();
    // Entered before OnBuilt, so that components which OnBuilt adds come later in the frame order.
    Scene::Get().Await(*added);
    added->isBuilt_ = true;
    Guarded(*added, [&] { added->OnBuilt(); });
    // OnBuilt may have destroyed the component, and then there is nothing to announce.
    if (added) Announce(*added);
}

// Tells every component below that the whole tree stands. Those that callbacks add meanwhile are told at once.
void SceneObject::Build() {
    for (const Ref<Component>& component : ComponentsNow(*this)) {
        // Skips what a callback added during this walk: AddComponent has built it already.
        if (!component || component->isBuilt_) continue;
        Scene::Get().Await(*component);
        component->isBuilt_ = true;
        Guarded(*component, [&] { component->OnBuilt(); });
    }
    for (const Ref<SceneObject>& child : ChildrenNow())
        if (child) child->Build();
}

void SceneObject::SetActive(bool active) {
    if (isSelfActive_ == active || IsDestroyed()) return;
    // Kept even below an inactive parent, where nothing else happens yet. When the parent becomes
    // active, RefreshActive reads this flag.
    isSelfActive_ = active;
    const bool wasActive = isActive_;
    RefreshActive();
    if (wasActive == isActive_) return;
    Announce();
    if (!isActive_ && !IsDestroyed()) Scene::Get().SwitchedOff.Raise(*this);
}

void SceneObject::RefreshActive() {
    const bool active = isSelfActive_ && !isBuilding_ && !IsDestroyed() && (!parent_ || parent_->isActive_);
    // A child's state depends on its own flag and on this result, so an unchanged result ends the
    // walk here.
    if (active == isActive_) return;
    isActive_ = active;
    ++Scene::Get().version_;
    for (const auto& child : children_) child->RefreshActive();
}

// Calls what the present state asks for, parents first. The callbacks may switch, add and destroy objects.
void SceneObject::Announce() {
    const Ref<SceneObject> self = this;
    for (const Ref<Component>& component : ComponentsNow(*this)) {
        if (!component) continue;
        Announce(*component);
        // Routines stop when the object goes off, not when a component alone is disabled:
        // SetEnabled calls the other Announce directly and doesn't pass here.
        if (component && !isActive_ && component->wasActive_) Routines::Get().StopAllOf(*component, true);
    }
    if (!self) return;
    for (const Ref<SceneObject>& child : ChildrenNow())
        if (child) child->Announce();
}

void SceneObject::Announce(Component& component) {
    if (!component.isBuilt_) return;
    // Asks only for the object's state, so a disabled component gets OnFirstActive too. The flag
    // is set before the call, so a nested Announce doesn't repeat it.
    if (isActive_ && !component.wasActive_) {
        component.wasActive_ = true;
        Guarded(component, [&] { component.OnFirstActive(); });
    }
    // Repeats until what the component was told matches what is true. If OnEnabled calls
    // SetEnabled(false), the nested Announce finds isRunning_ true and calls OnDisabled; back here
    // both values are false and the loop ends. This works because isRunning_ changes before each
    // callback.
    for (;;) {
        const bool shouldRun = component.IsActiveAndEnabled();
        if (component.isRunning_ == shouldRun) return;
        component.isRunning_ = shouldRun;
        ++Scene::Get().version_;
        if (!shouldRun) {
            Guarded(component, [&] { component.OnDisabled(); });
            continue;
        }
        // A component switched off and on again before its start still stands in the list and must
        // not enter twice.
        if (!component.isStarted_ && !component.awaitsStart_) {
            component.awaitsStart_ = true;
            Scene::Get().awaitingStart_.emplace_back(&component);
        }
        Guarded(component, [&] { component.OnEnabled(); });
    }
}

void SceneObject::RetireAll() {
    for (const auto& component : components_) component->Retire();
    for (const auto& child : children_) child->RetireAll();
    transform_->Retire();
    Retire();
}

void SceneObject::CallDestroyed() {
    for (std::size_t i = 0; i < components_.size(); ++i) {
        Component& component = *components_[i];
        // Clearing the flag gives each component at most one OnDestroyed. After DestroyNow the
        // scene comes here again at the end of the frame and finds nothing to call. Components
        // that were not built are passed over.
        if (!std::exchange(component.isBuilt_, false)) continue;
        Guarded(component, [&] { component.OnDestroyed(); });
    }
    for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->CallDestroyed();
}

void SceneObject::DestroyNowOrLater(bool now) {
    if (IsDestroyed()) return;
    if (isActive_) {
        // Done while the object is still attached and references to it hold, so OnDisabled and the
        // listeners of SwitchedOff can use it.
        SetActive(false);
        if (IsDestroyed()) return;  // a callback was quicker
    }
    std::unique_ptr<SceneObject> self = Detach();
    RetireAll();
    if (now) CallDestroyed();
    // Even with `now` the memory stays until the scene frees it, since a callback of this very
    // object may be the caller.
    Scene::Get().destroyedObjects_.push_back(std::move(self));
}

}  // namespace hearth
