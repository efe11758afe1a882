#include "engine/scene/assets/SceneFile.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/ElementReader.h"
#include "engine/scene/assets/ScenePlace.h"
#include "engine/scene/assets/SceneWords.h"

namespace {

Component* ComponentOf(Object& object, const std::string& className) {
    const SceneClass* type = SceneClass::Find(className);
    for (auto& candidate : object.Components())
        if (type && candidate->Class().IsKindOf(*type)) return candidate.get();
    return nullptr;
}

// Reads one file: first all objects and components, then their fields, which may refer to any of them.
class Reader {
public:
    Reader(const std::string& text, const std::string& file) : source(text, file) {}

    std::shared_ptr<Template> ReadTemplate();
    std::vector<std::pair<std::string, std::shared_ptr<Asset>>> ReadAssets();

private:
    struct Unfilled {
        pugi::xml_node element;
        Object* owner;
        Entity* target;
        const SceneClass* type;
        std::string place;
    };

    void ReportUnknown(pugi::xml_node element, const std::string& place, std::string_view besidesPlace);
    void ReadObject(pugi::xml_node element, Object& object);
    void ReadContent(pugi::xml_node element, Object& object);
    void ReadInstance(pugi::xml_node element, Object* parent);
    void ReadComponent(pugi::xml_node element, Object& object);
    using PartFinder = std::function<Entity*(const std::string&)>;
    void ReadSet(pugi::xml_node element, const PartFinder& find, const std::string& instanceId);
    void ReadArguments(pugi::xml_node instance, const Template& original, const PartFinder& find);
    void ReadParameter(pugi::xml_node element);
    void FillFields();
    void KeepPartNames();

    SceneSource source;
    std::shared_ptr<Template> result;
    std::vector<Unfilled> unfilled;
};

void Reader::ReportUnknown(pugi::xml_node element, const std::string& place, std::string_view besidesPlace) {
    for (auto attribute : element.attributes())
        if (!ScenePlace::IsAttribute(attribute.name()) && attribute.name() != besidesPlace)
            source.Report(element, place, std::string("no such attribute: ") + attribute.name());
}

void Reader::ReadObject(pugi::xml_node element, Object& object) {
    if (object.Parent() && object.Parent()->rect) object.MakeRect();
    ScenePlace::Read(source, element, object);
    ReportUnknown(element, object.name, "id");
    if (auto id = element.attribute("id")) source.AddPart(element, id.value(), object, true);
    source.AddPart(element, object.name, object, false);
    ReadContent(element, object);
}

void Reader::ReadContent(pugi::xml_node element, Object& object) {
    for (auto child : element.children()) {
        if (child.type() != pugi::node_element) continue;
        std::string kind = child.name();
        if (kind == "object") {
            auto made = Object::CreatePrototype(child.attribute("name").value());
            Object& inner = *made.release();
            inner.SetParent(&object, false);
            ReadObject(child, inner);
        } else if (kind == "instance") {
            ReadInstance(child, &object);
        } else if (kind != "set") {
            ReadComponent(child, object);
        } else if (element.name() != std::string_view("instance")) {
            source.Report(child, object.name, "<set> stands only in an instance");
        }
    }
}

void Reader::ReadComponent(pugi::xml_node element, Object& object) {
    const SceneClass* type = SceneClass::Find(element.name());
    if (!type || !type->IsComponent())
        return source.Report(element, object.name, std::string("there is no component ") + element.name());
    source.Guarded(element, object.name, [&] {
        Component& component = object.Add(*type);
        if (auto enabled = element.attribute("enabled"))
            component.SetEnabled(SceneWords::Truth(enabled.value()));
        if (auto id = element.attribute("id")) source.AddPart(element, id.value(), component, true);
        unfilled.push_back({element, &object, &component, type, object.name + " (" + type->name + ")"});
    });
}

void Reader::ReadInstance(pugi::xml_node element, Object* parent) {
    std::string name = element.attribute("template").value();
    source.Guarded(element, name, [&] {
        auto original = Assets::Load<Template>(name);
        Object::Counterparts counterparts;
        Object& copy = original->Root().CopyPrototype(parent, counterparts);
        if (!parent) result->roots.emplace_back(&copy);
        ScenePlace::Read(source, element, copy);
        std::string id = element.attribute("id") ? element.attribute("id").value() : copy.name;
        source.AddPart(element, id, copy, bool(element.attribute("id")));
        // Found by this instance alone: there may be others of its name.
        auto own = [&](const std::string& partName) -> Entity* {
            if (partName.empty()) return &copy;
            auto part = original->parts.find(partName);
            if (part == original->parts.end()) throw FieldError("there is no part \"" + partName + "\"");
            if (!part->second)
                throw FieldError("the name \"" + partName + "\" stands twice; give the part an id");
            return counterparts.at(part->second->GetIdentity().index);
        };
        for (auto& [partName, part] : original->parts)
            if (part) source.AddPart(element, id + "/" + partName, *own(partName), false);
        ReadArguments(element, *original, own);
        if (!parent) result->parameters = original->parameters;
        for (auto child : element.children("set")) ReadSet(child, own, id);
        ReadContent(element, copy);
    });
}

// Each argument becomes the <set> that it stands for, before those that are written out.
void Reader::ReadArguments(pugi::xml_node instance, const Template& original, const PartFinder& find) {
    for (auto argument : instance.attributes()) {
        std::string name = argument.name();
        bool isKnown = ScenePlace::IsAttribute(name) || name == "id" || name == "template";
        for (const Template::Parameter& parameter : original.parameters) {
            if (parameter.name != name) continue;
            isKnown = true;
            pugi::xml_node set = instance.prepend_child("set"), holder = set;
            set.append_attribute("object") = parameter.object.c_str();
            auto* object = dynamic_cast<Object*>(find(parameter.object));
            if (object && ComponentOf(*object, parameter.component))
                set.append_attribute("component") = parameter.component.c_str();
            else if (!parameter.component.empty())
                holder = set.append_child(parameter.component.c_str());
            holder.append_attribute(parameter.field.c_str()) = argument.value();
        }
        if (!isKnown)
            source.Report(instance, instance.attribute("template").value(), "no such attribute: " + name);
    }
}

void Reader::ReadParameter(pugi::xml_node element) {
    Template::Parameter parameter{element.attribute("name").value(), element.attribute("object").value(),
                                  element.attribute("component").value(), element.attribute("field").value()};
    source.Guarded(element, "parameter " + parameter.name, [&] {
        if (parameter.name.empty() || parameter.field.empty())
            throw FieldError("it needs a name and a field");
        if (ScenePlace::IsAttribute(parameter.name))
            throw FieldError("every object has an attribute of this name");
        if (!parameter.object.empty()) source.FindPart(parameter.object, nullptr);
        if (!parameter.component.empty() && !SceneClass::Find(parameter.component))
            throw FieldError("there is no component " + parameter.component);
        result->parameters.push_back(parameter);
    });
}

void Reader::ReadSet(pugi::xml_node element, const PartFinder& find, const std::string& instanceId) {
    std::string name = element.attribute("object").value();
    source.Guarded(element, instanceId + "/" + name, [&] {
        Entity* part = find(name);
        auto* object = dynamic_cast<Object*>(part);
        auto* component = dynamic_cast<Component*>(part);
        std::string wanted = element.attribute("component").value();
        if (!component && wanted.empty()) {
            ReportUnknown(element, instanceId + "/" + name, "object");
            ScenePlace::Read(source, element, *object);
            return ReadContent(element, *object);
        }
        if (!component) component = ComponentOf(*object, wanted);
        if (!component) throw FieldError("there is no component " + wanted);
        if (auto enabled = element.attribute("enabled"))
            component->SetEnabled(SceneWords::Truth(enabled.value()));
        unfilled.push_back(
            {element, component->object, component, &component->Class(), instanceId + "/" + name});
    });
}

void Reader::FillFields() {
    for (const Unfilled& entry : unfilled)
        source.Guarded(entry.element, entry.place, [&] {
            ElementReader reader(source, entry.element, entry.owner, entry.place);
            reader.ReadFields(*entry.type, *entry.target);
        });
}

// A template that is nothing but another one with changes has parts and parameters of the same names.
void Reader::KeepPartNames() {
    if (result->roots.size() > 1 || !source.Root().child("instance")) return result->parameters.clear();
    for (auto& [name, part] : std::unordered_map(source.parts))
        if (size_t slash = name.find('/'); slash != std::string::npos)
            source.parts.emplace(name.substr(slash + 1), part);
}

std::shared_ptr<Template> Reader::ReadTemplate() {
    result = std::make_shared<Template>();
    for (auto element : source.Root().children()) {
        std::string kind = element.name();
        if (kind == "instance") {
            ReadInstance(element, nullptr);
        } else if (kind == "object") {
            Object& root =
                *result->roots.emplace_back(Object::CreatePrototype(element.attribute("name").value()));
            ReadObject(element, root);
        } else if (element.type() == pugi::node_element && kind != "param") {
            source.Report(element, kind, "only objects, instances and parameters stand here");
        }
    }
    if (result->roots.empty()) source.Report(source.Root(), "template", "it holds no object");
    KeepPartNames();
    FillFields();
    for (auto element : source.Root().children("param")) ReadParameter(element);
    source.ThrowProblems();
    result->parts = std::move(source.parts);
    return result;
}

std::vector<std::pair<std::string, std::shared_ptr<Asset>>> Reader::ReadAssets() {
    std::vector<std::pair<std::string, std::shared_ptr<Asset>>> assets;
    auto read = [&](pugi::xml_node element) {
        std::string id = element.attribute("id").value();
        const SceneClass* type = SceneClass::Find(element.name());
        if (!type || type->IsComponent())
            return source.Report(element, id, std::string("there is no asset class ") + element.name());
        std::shared_ptr<Asset> asset(static_cast<Asset*>(type->Create().release()));
        asset->sceneClass = type;
        unfilled.push_back({element, nullptr, asset.get(), type, id + " (" + type->name + ")"});
        assets.emplace_back(id, std::move(asset));
    };
    pugi::xml_node root = source.Root();
    if (std::string(root.name()) == "assets") {
        for (auto element : root.children())
            if (element.type() == pugi::node_element) read(element);
    } else {
        read(root);
        if (!assets.empty()) assets[0].first.clear();
    }
    FillFields();
    source.ThrowProblems();
    return assets;
}

}

std::shared_ptr<Template> SceneFile::ReadTemplate(const std::string& text, const std::string& file) {
    return Reader(text, file).ReadTemplate();
}

std::vector<std::pair<std::string, std::shared_ptr<Asset>>> SceneFile::ReadAssets(const std::string& text,
                                                                                  const std::string& file) {
    return Reader(text, file).ReadAssets();
}
