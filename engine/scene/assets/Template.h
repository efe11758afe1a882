#pragma once
#include "engine/scene/Object.h"
#include "engine/scene/assets/Asset.h"

// Objects read from a file, ready to be copied into the scene. A scene file is a template with several roots.
class Template : public Asset {
public:
    // Placed under the parent with the template's own local values.
    Object& Instantiate(Object* parent = nullptr) const { return Root().Copy(parent); }
    Object& InstantiateAt(const Vec3& position, const Quat& rotation, Object* parent = nullptr) const {
        return Root().CopyAt(position, rotation, parent);
    }
    Object& Root() const { return *roots.at(0); }

    static std::shared_ptr<Asset> Load(const std::string& name);
    // For tests and tools: the text of a template file.
    static std::shared_ptr<Template> Parse(const std::string& text, const std::string& name = "test");

    std::vector<std::unique_ptr<Object, Object::Prototype>> roots;
    // By id, or by name where that is unique; none where a name stands twice. Parts of inner templates are
    // found as "outer/inner".
    std::unordered_map<std::string, Entity*> parts;
    // An attribute that instances may carry, and the field that it fills.
    struct Parameter {
        std::string name, object, component, field;
    };
    std::vector<Parameter> parameters;
};
