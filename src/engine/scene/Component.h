#pragma once

#include "engine/base/Callback.h"
#include "engine/base/Ref.h"
#include "engine/frame/Routine.h"

namespace hearth {

class SceneObject;
class Transform;
class RectTransform;

// A piece of behaviour or appearance of a scene object. The engine calls it:
//
//   OnBuilt        once, when the whole layout stands and all fields are set, also below an inactive parent. It
//                  prepares the component alone: its parts, lists, totals. Services are fetched at first use, never
//                  here.
//   OnFirstActive  once, inside the call that first makes the object active, parents first. Subscribe, register, place.
//   OnEnabled      inside the call, whenever "component enabled and object active" becomes true;
//   OnDisabled     whenever it becomes false. Always in pairs.
//   OnStart        once, before its first OnFrame, never inside the activating call.
//   OnFrame        every frame while active and enabled, in order of creation;
//   OnLateFrame    the same after tweens, routines and animations.
//   OnDestroyed    once, at the end of the frame in which its destruction was asked for.
//
// Each call is guarded on its own: what fails in it is logged, and the frame goes on.
class Component : public Tracked {
public:
    SceneObject& Object() const { return *object_; }
    Transform& GetTransform() const;
    // The transform as a rectangle of the interface; throws when it is none.
    RectTransform& Rect() const;

    bool IsEnabled() const { return isEnabled_; }
    void SetEnabled(bool enabled);
    // Enabled, and its object and all above it active.
    bool IsActiveAndEnabled() const;

    // Starts a routine that ends with this component's object being switched off. Its first part runs inside this call.
    // On an inactive object it is refused with a log line. `onEnd` is called once, however the routine ends.
    RoutineHandle StartRoutine(Routine routine, Action onEnd = nullptr);
    void StopRoutines();

    // Takes the component off its object, as SceneObject::Destroy does with all of them.
    void Destroy();

    // Where it stands, for logs: "MainMenu/Top/Button (Image)".
    std::string Path() const;

protected:
    Component() = default;

    virtual void OnBuilt() {}
    virtual void OnFirstActive() {}
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnStart() {}
    // The two frame callbacks of this class only note that the component does not want them.
    virtual void OnFrame() { wantsFrames_ = false; }
    virtual void OnLateFrame() { wantsLateFrames_ = false; }
    virtual void OnDestroyed() {}

private:
    friend class SceneObject;
    friend class Scene;

    SceneObject* object_ = nullptr;
    bool isEnabled_ = true;
    bool isBuilt_ = false;
    bool wasActive_ = false;    // OnFirstActive was called
    bool isRunning_ = false;    // OnEnabled was called last, not OnDisabled
    bool isStarted_ = false;    // OnStart was called
    bool awaitsStart_ = false;  // stands in the scene's list of those to start
    bool wantsFrames_ = true;
    bool wantsLateFrames_ = true;
};

}  // namespace hearth
