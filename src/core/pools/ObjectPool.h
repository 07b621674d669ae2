#pragma once

#include <limits>
#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Vector.h"
#include "engine/record/Record.h"
#include "engine/scene/SceneObject.h"

namespace hearth {

class PooledObject;

// Keeps copies of one original for things that come and go: list cells, flying coins, effects. A copy is handed out,
// used, and comes back to wait for the next one who needs it. It keeps every field, listener and colour that it had
// then.
class ObjectPool : public Component {
    BOOST_DESCRIBE_CLASS(ObjectPool, (Component), (original, precreatedInstances), (), ())

public:
    Ref<SceneObject> original;
    int precreatedInstances = 0;  // made at the pool's start, in its first frame

    void CreateObjects(int count);
    // A waiting copy, or a new one when there is none. It gets below `parent` (none: the root) with its own numbers.
    SceneObject& GetObject(bool active = true, SceneObject* parent = nullptr);
    template <class T>
    T& Get(bool active = true, SceneObject* parent = nullptr) {
        return *GetObject(active, parent).template Get<T>();
    }
    // A copy that this pool did not make is destroyed, with a warning.
    void ReturnObject(SceneObject& copy);
    void ReturnAll();

    const std::vector<Ref<SceneObject>>& ActiveObjects() const { return active_; }
    int IdleCount() const { return static_cast<int>(idle_.size()); }

protected:
    void OnStart() override;

private:
    SceneObject& CreateCopy();
    void StoreIdle(SceneObject& copy);
    void Take(SceneObject& copy);

    std::vector<Ref<SceneObject>> active_, idle_;
};

// On every copy: knows its pool and the way back.
class PooledObject : public Component {
    BOOST_DESCRIBE_CLASS(PooledObject, (Component), (), (), ())

public:
    // Called once, at the next return, with the copy.
    Event<SceneObject&> OnReturn;

    void Return();
    // In so many seconds of game time, asked in its own frames: a copy in a closed window returns when that opens
    // again. A later call replaces an earlier one.
    void ReturnAfter(double delay);

protected:
    void OnFrame() override;

private:
    friend class ObjectPool;
    void Remember();
    void Reset();

    Ref<ObjectPool> pool_;
    Vector3 position_, angles_, scale_{1, 1, 1};
    double returnAt_ = std::numeric_limits<double>::infinity();
};

}  // namespace hearth
