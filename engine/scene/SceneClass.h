#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/Operation.h"
#include <memory>

class Asset;

// In a component or data asset, once: the members that a file may fill, and the operations that buttons,
// clips and triggers may call by name.
#define SCENE_FIELDS(...)                                                                                    \
    template <class, class> friend class SceneClassOf;                                                       \
    template <class V> void VisitSceneFields([[maybe_unused]] V& visit) {                                    \
        FOR_EACH(VISIT_FIELD, __VA_ARGS__)                                                                   \
    }                                                                                                        \
    template <class S> void CopySceneFields([[maybe_unused]] const S& from) {                                \
        FOR_EACH(COPY_FIELD, __VA_ARGS__)                                                                    \
    }
#define COPY_FIELD(field) field = from.field;
#define SCENE_OPERATIONS(...)                                                                                \
    template <class, class> friend class SceneClassOf;                                                       \
    template <class S> void VisitSceneOperations(OperationCall& visit, S& self) {                            \
        FOR_EACH(VISIT_OPERATION, __VA_ARGS__)                                                               \
    }
#define VISIT_OPERATION(operation) visit(#operation, self, &S::operation);

// Behind the class, in its .cpp. A base class other than Component or Asset is named as well.
#define REGISTER_COMPONENT(type, ...)                                                                        \
    static const SceneClassOf<type __VA_OPT__(, ) __VA_ARGS__> registered##type(#type);
#define REGISTER_ASSET(type, ...) REGISTER_COMPONENT(type, __VA_ARGS__)

// What files, copies and events know of a component or asset class.
class SceneClass {
public:
    virtual ~SceneClass() = default;

    const std::string name;
    int order = 0; // of its callbacks among those of other classes: T::CallbackOrder, lower first
    bool hasFixedStep = false, hasUpdate = false, hasLateUpdate = false;

    virtual const SceneClass* Base() const = 0;
    virtual bool IsComponent() const = 0;
    virtual std::unique_ptr<Entity> Create() const = 0;
    // A pointer of exactly this class, as Ref<T> holds it.
    virtual void* Pointer(Entity& entity) const = 0;

    // These walk over the base classes too.
    void VisitFields(Entity& entity, Visitor& visitor) const;
    void CopyFields(Entity& to, const Entity& from) const;
    bool Operate(Entity& entity, std::string_view operation, const Argument* argument) const;
    bool IsKindOf(const SceneClass& other) const;

    // None for data assets, which come from files like scenes; all others have a static T::Load(name).
    virtual std::shared_ptr<Asset> LoadAsset(const std::string& assetName) const = 0;
    virtual bool IsDataAsset() const = 0;

    static const SceneClass* Find(std::string_view name);

protected:
    explicit SceneClass(const char* name);
    virtual void VisitOwnFields(Entity& entity, Visitor& visitor) const = 0;
    virtual void CopyOwnFields(Entity& to, const Entity& from) const = 0;
    virtual void OperateOwn(Entity& entity, OperationCall& call) const = 0;
};

template <class T, class BaseClass = void> class SceneClassOf : public SceneClass {
public:
    explicit SceneClassOf(const char* name) : SceneClass(name) {
        ClassKey<T>::info = this;
        if constexpr (requires { T::CallbackOrder; }) order = T::CallbackOrder;
        if constexpr (std::derived_from<T, Component>) {
            // A callback that cannot be named from here is a private one, and so an override.
            hasFixedStep =
                !requires { requires std::same_as<decltype(&T::OnFixedStep), void (Component::*)()>; };
            hasUpdate = !requires { requires std::same_as<decltype(&T::OnUpdate), void (Component::*)()>; };
            hasLateUpdate =
                !requires { requires std::same_as<decltype(&T::OnLateUpdate), void (Component::*)()>; };
        }
    }

    const SceneClass* Base() const override {
        if constexpr (std::is_void_v<BaseClass>)
            return nullptr;
        else
            return ClassKey<BaseClass>::info;
    }
    bool IsComponent() const override { return std::derived_from<T, Component>; }
    std::unique_ptr<Entity> Create() const override {
        if constexpr (std::is_abstract_v<T>)
            throw Error(name + " is a base class only");
        else
            return std::make_unique<T>();
    }
    void* Pointer(Entity& entity) const override { return static_cast<T*>(&entity); }
    std::shared_ptr<Asset> LoadAsset(const std::string& assetName) const override {
        if constexpr (requires { T::Load(assetName); })
            return T::Load(assetName);
        else
            return nullptr;
    }
    bool IsDataAsset() const override {
        return !IsComponent() && !requires { T::Load(std::string()); };
    }

protected:
    void VisitOwnFields(Entity& entity, Visitor& visitor) const override {
        static_cast<T&>(entity).VisitSceneFields(visitor);
    }
    void CopyOwnFields(Entity& to, const Entity& from) const override {
        static_cast<T&>(to).CopySceneFields(static_cast<const T&>(from));
    }
    void OperateOwn(Entity& entity, OperationCall& call) const override {
        T& self = static_cast<T&>(entity);
        self.VisitSceneOperations(call, self);
    }
};
