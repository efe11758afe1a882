/*
 * Registers class descriptors by name as they are constructed, and finds them again by that name.
 * Visiting and copying handle the fields of the base first, while operations start at the class
 * itself and go to its base only when not found.
 */
#include "engine/scene/SceneClass.h"
#include <unordered_map>

// Built on first use, so static descriptors in other .cpp files can register in whatever order
// they are constructed.
static std::unordered_map<std::string_view, const SceneClass*>& Classes() {
    static std::unordered_map<std::string_view, const SceneClass*> classes;
    return classes;
}

SceneClass::SceneClass(const char* name) : name(name) {
    if (!Classes().emplace(this->name, this).second)
        throw Error("two classes are registered as " + this->name);
}

const SceneClass* SceneClass::Find(std::string_view name) {
    auto found = Classes().find(name);
    return found == Classes().end() ? nullptr : found->second;
}

void SceneClass::VisitFields(Entity& entity, Visitor& visitor) const {
    if (Base()) Base()->VisitFields(entity, visitor);
    VisitOwnFields(entity, visitor);
}

void SceneClass::CopyFields(Entity& to, const Entity& from) const {
    if (Base()) Base()->CopyFields(to, from);
    CopyOwnFields(to, from);
}

bool SceneClass::Operate(Entity& entity, std::string_view operation, const Argument* argument) const {
    OperationCall call(operation, argument);
    OperateOwn(entity, call);
    return call.wasFound || (Base() && Base()->Operate(entity, operation, argument));
}

bool SceneClass::IsKindOf(const SceneClass& other) const {
    return this == &other || (Base() && Base()->IsKindOf(other));
}
