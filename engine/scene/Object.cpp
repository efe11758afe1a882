#include "engine/scene/Object.h"
#include "engine/scene/IdleVisitor.h"
#include "engine/scene/Lifecycle.h"
#include "engine/scene/SceneEvent.h"
#include "engine/ui/canvas/ScreenParts.h"
#include <algorithm>

static uint64_t lastSerial = 0;

Object& Object::Create(const std::string& name, Object* parent) {
    Object& object = *new Object(name, true);
    if (parent && parent->rect) object.MakeRect();
    object.Attach(parent);
    Lifecycle::RefreshActivity(object);
    return object;
}

std::unique_ptr<Object, Object::Prototype> Object::CreatePrototype(const std::string& name) {
    return std::unique_ptr<Object, Prototype>(new Object(name, false));
}

Object::~Object() {
    for (Object* child : children) delete child;
}

RectTransform& Object::GetRect() const {
    if (!rect) throw Error(name + " is not a screen object");
    return *rect;
}

void Object::MakeRect() {
    if (rect) return;
    rect = std::make_unique<RectTransform>(*this);
    rect->Refresh();
}

void Object::SetActive(bool active) {
    if (active == isActive) return;
    isActive = active;
    if (rect) rect->MarkForLayout();
    Lifecycle::RefreshActivity(*this);
}

Object* Object::Ancestor(int steps) const {
    const Object* object = this;
    while (steps-- > 0 && object) object = object->parent;
    return const_cast<Object*>(object);
}

Object& Object::Root() {
    Object* object = this;
    while (object->parent) object = object->parent;
    return *object;
}

bool Object::IsInside(const Object& other) const {
    for (const Object* object = this; object; object = object->parent)
        if (object == &other) return true;
    return false;
}

std::vector<Object*>& Object::Siblings() const { return parent ? parent->children : Lifecycle::Roots(); }

void Object::Detach() {
    std::erase(Siblings(), this);
    if (!parent || !parent->rect) return;
    // Only a group minds which children it has. Else a row that leaves its place would lay a whole list out.
    if (auto& parts = parent->rect->parts; parts && !parts->layout)
        parent->rect->MarkForDrawing();
    else
        parent->rect->MarkForLayout();
}

void Object::Attach(Object* newParent) {
    parent = newParent;
    if (parent || isInScene) Siblings().push_back(this);
    if (!rect) return;
    rect->Refresh();
    rect->MarkForLayout();
}

void Object::SetParent(Object* newParent, bool keepWorldPlace) {
    if (newParent == parent) return;
    if (newParent && newParent->IsInside(*this)) throw Error(name + " cannot be moved into itself");
    Mat4 world = transform.Matrix();
    Quat rotation = transform.Rotation();
    Detach();
    Attach(newParent);
    ++parentChanges;
    if (keepWorldPlace) {
        transform.KeepWorldPlace(world, rotation);
    } else {
        transform.isStale = false;
        transform.Invalidate();
    }
    Lifecycle::RefreshActivity(*this);
}

int Object::SiblingIndex() const {
    auto& siblings = Siblings();
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    auto& siblings = Siblings();
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
    if (rect) rect->MarkForLayout();
}

Object* Object::Find(std::string_view path, bool activeOnly) const {
    size_t slash = path.find('/');
    std::string_view first = path.substr(0, slash);
    for (Object* child : children) {
        if (child->name != first || (activeOnly && !child->isActive)) continue;
        if (slash == std::string_view::npos) return child;
        if (Object* found = child->Find(path.substr(slash + 1), activeOnly)) return found;
    }
    return nullptr;
}

static Object* FindActive(const std::vector<Object*>& objects, std::string_view name) {
    for (Object* object : objects) {
        if (!object->IsActiveInScene()) continue;
        if (object->name == name) return object;
        if (Object* found = FindActive(object->Children(), name)) return found;
    }
    return nullptr;
}

Object* Object::FindAnywhere(std::string_view name) { return FindActive(Lifecycle::Roots(), name); }

Component& Object::Add(const SceneClass& type) {
    if (!type.IsComponent()) throw Error(type.name + " is not a component");
    std::unique_ptr<Component> component(static_cast<Component*>(type.Create().release()));
    component->object = this;
    component->sceneClass = &type;
    component->serial = ++lastSerial;
    Component& added = *components.emplace_back(std::move(component));
    if (rect) {
        rect->parts = nullptr;
        rect->MarkForLayout();
    }
    Lifecycle::ComponentAdded(added);
    return added;
}

bool Object::Operate(std::string_view operation) {
    const Argument argument;
    for (size_t i = 0; i < components.size(); ++i)
        if (components[i]->sceneClass->Operate(*components[i], operation, &argument)) return true;
    return false;
}

void Object::Destroy() { Lifecycle::Destroy(*this); }
void Object::DestroyChildren() {
    for (Object* child : std::vector(children)) child->Destroy();
}

void Object::DestroyNow() { Lifecycle::DestroyNow({this}); }

void Object::MakePersistent() {
    if (parent) throw Error(name + " has a parent and lives as long as that");
    isPersistent = true;
}

namespace {

// Turns references to parts of an original into references to the copy's own parts.
class ReferenceMapper : public IdleVisitor {
public:
    explicit ReferenceMapper(const Object::Counterparts& counterparts) : counterparts(counterparts) {}
    using IdleVisitor::Value;

protected:
    void Value(SceneEvent& event) override {
        for (SceneEvent::Call& call : event.calls) {
            Visit(call.target);
            if (auto* object = call.argument.Find<Ref<Object>>()) Visit(*object);
            if (auto* component = call.argument.Find<Ref<Component>>()) Visit(*component);
        }
    }
    void Reference(RefBase& reference, const SceneClass* type) override {
        if (!reference) return;
        auto found = counterparts.find(reference.GetIdentity().index);
        if (found == counterparts.end()) return;
        Entity& copy = *found->second;
        reference.Assign(type ? type->Pointer(copy) : static_cast<Object*>(&copy), copy.GetIdentity());
    }

private:
    const Object::Counterparts& counterparts;
};

}

Object& Object::CopyParts(bool isInScene, Counterparts& counterparts) const {
    Object& copy = *new Object(name, isInScene);
    counterparts.emplace(GetIdentity().index, &copy);
    copy.tag = tag;
    copy.layer = layer;
    copy.isActive = isActive;
    copy.transform.localPosition = transform.localPosition;
    copy.transform.localRotation = transform.localRotation;
    copy.transform.localScale = transform.localScale;
    copy.transform.isStale = true;
    if (rect) copy.rect = std::make_unique<RectTransform>(*rect, copy);
    for (auto& component : components) {
        if (!IsAlive(component->GetIdentity())) continue;
        const SceneClass& type = *component->sceneClass;
        std::unique_ptr<Component> twin(static_cast<Component*>(type.Create().release()));
        twin->object = &copy;
        twin->sceneClass = &type;
        twin->serial = ++lastSerial;
        twin->isEnabled = component->isEnabled;
        type.CopyFields(*twin, *component);
        counterparts.emplace(component->GetIdentity().index, twin.get());
        copy.components.push_back(std::move(twin));
    }
    for (const Object* child : children) {
        Object& childCopy = child->CopyParts(isInScene, counterparts);
        childCopy.parent = &copy;
        copy.children.push_back(&childCopy);
    }
    return copy;
}

void Object::MapReferences(const Counterparts& counterparts) {
    ReferenceMapper mapper(counterparts);
    for (auto& [original, copy] : counterparts)
        if (auto* component = dynamic_cast<Component*>(copy))
            component->sceneClass->VisitFields(*component, mapper);
}

Object& Object::Copy(Object* newParent) const {
    Counterparts counterparts;
    Object& copy = CopyParts(true, counterparts);
    MapReferences(counterparts);
    copy.Attach(newParent);
    Lifecycle::RefreshActivity(copy);
    return copy;
}

Object& Object::CopyAt(const Vec3& position, const Quat& rotation, Object* newParent) const {
    Counterparts counterparts;
    Object& copy = CopyParts(true, counterparts);
    MapReferences(counterparts);
    copy.Attach(newParent);
    copy.transform.SetPosition(position);
    copy.transform.SetRotation(rotation);
    Lifecycle::RefreshActivity(copy);
    return copy;
}

void Object::CopyAll(const std::vector<std::unique_ptr<Object, Prototype>>& originals) {
    Counterparts counterparts;
    std::vector<Object*> copies;
    for (auto& original : originals) copies.push_back(&original->CopyParts(true, counterparts));
    MapReferences(counterparts);
    Lifecycle::Batch batch;
    for (Object* copy : copies) {
        copy->Attach(nullptr);
        Lifecycle::RefreshActivity(*copy);
    }
}

Object& Object::CopyPrototype(Object* newParent, Counterparts& counterparts) const {
    Object& copy = CopyParts(false, counterparts);
    MapReferences(counterparts);
    copy.Attach(newParent);
    return copy;
}
