/*
 * Lends out copies of an original and takes them back. GetObject moves a copy from the idle list
 * to the active one, and PooledObject remembers its transform; Take stores it again and has
 * PooledObject undo what the user changed there. A copy can also come back by itself, through
 * Return or a time set with ReturnAfter.
 */
#include "core/pools/ObjectPool.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/content/ComponentType.h"
#include "engine/content/Instantiate.h"
#include "engine/scene/Transform.h"

namespace hearth {

HEARTHFOLD_COMPONENT(ObjectPool);
HEARTHFOLD_COMPONENT(PooledObject);

void ObjectPool::OnStart() {
    if (original)
        CreateObjects(precreatedInstances);
    else
        LogError("ObjectPool " + Object().Name() + " doesn't have a prefab specified!");
}

void ObjectPool::CreateObjects(int count) {
    for (int i = 0; i < count; ++i) StoreIdle(CreateCopy());
}

// Needs a living `original`. The link to this pool is what Take later checks.
SceneObject& ObjectPool::CreateCopy() {
    SceneObject& copy = Instantiate(*original);
    copy.Add<PooledObject>([this](PooledObject& pooled) { pooled.pool_ = this; });
    return copy;
}

void ObjectPool::StoreIdle(SceneObject& copy) {
    copy.SetParent(&Object());
    copy.SetActive(false);
    // Returning a waiting copy again must not list it twice, or two users would get the same one.
    if (std::find(idle_.begin(), idle_.end(), Ref<SceneObject>(&copy)) == idle_.end()) idle_.emplace_back(&copy);
}

SceneObject& ObjectPool::GetObject(bool active, SceneObject* parent) {
    Ref<SceneObject> copy;
    while (!copy && !idle_.empty()) {  // a copy may have been destroyed with a window
        copy = idle_.back();
        idle_.pop_back();
    }
    if (!copy) copy = &CreateCopy();
    // Noted before the parent and the new user can change the numbers.
    copy->Get<PooledObject>()->Remember();
    copy->SetParent(parent);
    copy->SetActive(active);
    active_.push_back(copy);
    return *copy;
}

void ObjectPool::Take(SceneObject& copy) {
    const Ref<PooledObject> pooled = copy.Get<PooledObject>();
    if (!pooled || pooled->pool_.Get() != this) {
        LogWarning(copy.Name() + " was returned to a pool it wasn't spawned from! Destroying.");
        copy.Destroy();
        return;
    }
    StoreIdle(copy);
    pooled->Reset();
}

void ObjectPool::ReturnObject(SceneObject& copy) {
    // Take may destroy the copy, so the list is searched by an id held apart from it.
    const Ref<SceneObject> returned = &copy;
    Take(copy);
    std::erase_if(active_, [&](const Ref<SceneObject>& active) { return active.Id() == returned.Id(); });
}

void ObjectPool::ReturnAll() {
    // The list is emptied first, so that a return handler may take out copies without disturbing
    // this loop.
    for (const Ref<SceneObject>& copy : std::exchange(active_, {})) {
        if (copy)
            Take(*copy);
        else
            LogWarning("Returning null object to the pool of " + (original ? original->Name() : Object().Name()) + "!");
    }
}

void PooledObject::Return() {
    if (pool_) pool_->ReturnObject(Object());
}

void PooledObject::ReturnAfter(double delay) {
    // At time 12 a delay of 1.5 gives 13.5; the first frame later than that returns the copy.
    returnAt_ = Clock::Get().Time() + delay;
}

void PooledObject::OnFrame() {
    if (Clock::Get().Time() > returnAt_) Return();
}

void PooledObject::Remember() {
    position_ = GetTransform().LocalPosition();
    angles_ = GetTransform().LocalAngles();
    scale_ = GetTransform().LocalScale();
}

void PooledObject::Reset() {
    // Otherwise the old date would call the copy back from its next user.
    returnAt_ = std::numeric_limits<double>::infinity();
    // Emptied first: a handler may hand this very copy out again and add its own.
    Event<SceneObject&> handlers = std::exchange(OnReturn, {});
    handlers.Raise(Object());
    GetTransform().SetLocalScale(scale_);
    GetTransform().SetLocalPosition(position_);
    GetTransform().SetLocalAngles(angles_);
}

}  // namespace hearth
