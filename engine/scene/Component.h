#pragma once
#include "engine/scene/SceneClass.h"
#include "engine/scene/motion/Routine.h"

class Object;
class Transform;

// Behaviour of an object. Callbacks run guarded: an error ends that one call.
class Component : public Entity {
public:
    Object* object = nullptr; // set before any callback; never none

    const SceneClass& Class() const { return *sceneClass; }
    Transform& GetTransform() const;

    // Own flag, apart from the object's.
    bool IsEnabled() const { return isEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const;

    // The first one on the same object, or none.
    template <class T> T* Get() const;

    // Removes this component only.
    void Destroy();

    // Runs a sequence up to its first wait, then on with the frames. It ends when the object is deactivated
    // or destroyed, and goes on when only the component is disabled.
    RoutineHandle Start(Routine routine);
    void Stop(const RoutineHandle& routine);
    void StopAll();

    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnStarted() {}
    virtual void OnFixedStep() {}
    virtual void OnUpdate() {}
    virtual void OnLateUpdate() {}
    virtual void OnDestroyed() {}

    virtual void OnCollisionEnter(const Collision&) {}
    virtual void OnCollisionStay(const Collision&) {}
    virtual void OnCollisionExit(const Collision&) {}
    virtual void OnTriggerEnter(Object&) {}
    virtual void OnTriggerStay(Object&) {}
    virtual void OnTriggerExit(Object&) {}

    virtual void OnPaused(bool) {}
    virtual void OnFocus(bool) {}
    // The window or its top margin has another size; all canvases are laid out for it.
    virtual void OnResized() {}
    virtual void OnQuit() {}
    virtual void OnLowMemory() {}
    // A clip has written one of the scene fields.
    virtual void OnFieldAnimated() {}

    template <class V> void VisitSceneFields(V&) {}
    template <class S> void CopySceneFields(const S&) {}
    template <class S> void VisitSceneOperations(OperationCall&, S&) {}

private:
    friend class Object;
    friend class Lifecycle;
    friend class Routines;

    const SceneClass* sceneClass = nullptr;
    bool isEnabled = true, wasCreated = false, isOn = false, wasStarted = false, hasSequences = false;
    uint64_t serial = 0;
};
