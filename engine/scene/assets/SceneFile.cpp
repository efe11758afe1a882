#include "engine/scene/assets/SceneFile.h"
#include "engine/core/math/Curve.h"
#include "engine/physics/Layers.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Swatch.h"
#include <algorithm>
#include <charconv>
#include <cstring>
#include <fstream>
#include <map>
#include <pugixml.hpp>
#include <set>
#include <sstream>

namespace {

std::vector<std::string> Split(const std::string& text, const char* separators) {
    std::vector<std::string> parts;
    for (size_t start = 0; start <= text.size();) {
        size_t end = std::min(text.find_first_of(separators, start), text.size());
        if (end > start) parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

std::vector<float> Numbers(const std::string& text) {
    std::vector<float> numbers;
    for (const std::string& part : Split(text, " ,")) {
        float number = 0;
        if (std::from_chars(part.data(), part.data() + part.size(), number).ptr != part.data() + part.size())
            throw FieldError("\"" + part + "\" is no number");
        numbers.push_back(number);
    }
    return numbers;
}

bool Truth(const std::string& text) {
    if (text != "true" && text != "false") throw FieldError("\"" + text + "\" is neither true nor false");
    return text == "true";
}

int LayerNamed(const std::string& text) {
    for (const EnumName& layer : NamesOf(Layers::Default))
        if (layer.name == text) return int(layer.value);
    int number = -1;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, number).ptr != end || number < 0 || number > 31)
        throw FieldError("there is no layer \"" + text + "\"");
    return number;
}

bool IsPlaceAttribute(std::string_view name) {
    static const std::set<std::string_view> known = {"name",  "tag",    "layer", "active", "pos",  "rot",
                                                     "scale", "anchor", "pivot", "at",     "size", "insets"};
    return known.contains(name);
}

Component* ComponentOf(Object& object, const std::string& className) {
    const SceneClass* type = SceneClass::Find(className);
    for (auto& candidate : object.Components())
        if (type && candidate->Class().IsKindOf(*type)) return candidate.get();
    return nullptr;
}

class Reader;

// Fills the fields of one component, asset or record from its element.
class ElementReader : public Visitor {
public:
    ElementReader(Reader& file, pugi::xml_node element, Object* owner, const std::string& place)
        : Visitor(true), file(file), owner(owner), place(place), path{{element, "", 0}} {}
    using Visitor::Value;

    void ReadFields(const SceneClass& type, Entity& target) {
        type.VisitFields(target, *this);
        ReportUnused(path.back().element);
    }

protected:
    bool Enter(std::string_view name) override;
    void Leave() override {
        lists.resize(path.back().listDepth);
        path.pop_back();
    }
    bool Recover(std::string_view name, const Error& error) override;

    void Value(bool& value) override;
    void Value(int64_t& value) override { Parse(value, "a whole number"); }
    void Value(double& value) override { Parse(value, "a number"); }
    void Value(std::string& value) override { value = Text(); }
    void Value(Color& value) override;
    void Value(Curve& value) override;
    void Value(Gradient& value) override;
    void Value(SceneEvent& value) override;
    void Enum(int64_t& value, std::span<const EnumName> names) override;
    void Numbers(std::span<float> values) override;
    bool Optional(bool) override { return path.back().element || !path.back().text.empty(); }
    size_t BeginList(size_t size) override;
    void EndList() override { lists.pop_back(); }
    void EnterElement(size_t index) override { Push(lists.back()[index]); }
    void Skipped(const FieldError& error) override { throw error; }
    std::vector<std::string> BeginMap() override { throw FieldError("maps are not used in scene files"); }
    void BeginRecord() override;
    void EndRecord() override;
    void Reference(RefBase& value, const SceneClass* type) override;
    void Asset(AssetPtrBase& value, const SceneClass* type) override;
    void Link(AssetLinkBase& value, const SceneClass* type) override;

private:
    // An element, or the text of an attribute.
    struct Place {
        pugi::xml_node element;
        std::string text;
        size_t listDepth = 0;
    };

    void Push(Place next) {
        next.listDepth = lists.size();
        path.push_back(std::move(next));
    }
    std::string Text() const {
        const Place& here = path.back();
        return here.element ? here.element.attribute("value").value() : here.text;
    }
    template <class T> void Parse(T& value, const char* kind) {
        std::string text = Text();
        if (std::from_chars(text.data(), text.data() + text.size(), value).ptr != text.data() + text.size() ||
            text.empty())
            throw FieldError("\"" + text + "\" is not " + kind);
    }
    void ReportUnused(pugi::xml_node element);

    Reader& file;
    Object* owner;
    std::string place;
    std::vector<Place> path;
    std::vector<std::vector<Place>> lists;
    std::map<pugi::xml_node, std::set<std::string>> used;
};

// Reads one file: first all objects and components, then their fields, which may refer to any of them.
class Reader {
public:
    Reader(const std::string& text, std::string file) : text(text), file(std::move(file)) {
        auto result = document.load_buffer(text.data(), text.size());
        if (!result) throw Error(LineAt(result.offset) + ": " + result.description());
    }

    std::shared_ptr<Template> ReadTemplate();
    std::vector<std::pair<std::string, std::shared_ptr<Asset>>> ReadAssets();

    Entity* FindPart(const std::string& id, Object* owner) const {
        if (id == ".") return owner;
        auto found = parts.find(id);
        if (found == parts.end()) throw FieldError("there is no part \"" + id + "\"");
        if (!found->second) throw FieldError("the name \"" + id + "\" stands twice; give the part an id");
        return found->second;
    }
    void Report(pugi::xml_node element, const std::string& place, const std::string& problem) {
        while (element && element.offset_debug() < 0) element = element.parent(); // made from a parameter
        problems += "\n" + LineAt(element.offset_debug()) + ": " + place + ": " + problem;
    }

private:
    struct Unfilled {
        pugi::xml_node element;
        Object* owner;
        Entity* target;
        const SceneClass* type;
        std::string place;
    };

    std::string LineAt(ptrdiff_t offset) const {
        auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, std::ssize(text));
        return file + ":" + std::to_string(std::count(text.begin(), end, '\n') + 1);
    }
    void ReportUnknown(pugi::xml_node element, const std::string& place, std::string_view besidesPlace);
    void ReadObject(pugi::xml_node element, Object& object);
    void ReadPlace(pugi::xml_node element, Object& object);
    void ReadContent(pugi::xml_node element, Object& object);
    void ReadInstance(pugi::xml_node element, Object* parent);
    void ReadComponent(pugi::xml_node element, Object& object);
    using PartFinder = std::function<Entity*(const std::string&)>;
    void ReadSet(pugi::xml_node element, const PartFinder& find, const std::string& instanceId);
    void ReadArguments(pugi::xml_node instance, const Template& original, const PartFinder& find);
    void ReadParameter(pugi::xml_node element);
    void AddPart(pugi::xml_node element, const std::string& name, Entity& part, bool isId);
    void FillFields();
    void KeepPartNames();
    void ThrowProblems() const {
        if (!problems.empty()) throw Error("faulty file:" + problems);
    }
    template <class Action> void Guarded(pugi::xml_node element, const std::string& place, Action&& action) {
        try {
            action();
        } catch (const std::exception& error) {
            Report(element, place, error.what());
        }
    }

    const std::string& text;
    std::string file, problems;
    pugi::xml_document document;
    std::shared_ptr<Template> result;
    std::unordered_map<std::string, Entity*> parts;
    std::set<std::string> ids;
    std::vector<Unfilled> unfilled;
};

bool ElementReader::Enter(std::string_view name) {
    std::string key(name);
    pugi::xml_node element = path.back().element;
    if (auto attribute = element.attribute(key.c_str())) {
        used[element].insert(key);
        Push({{}, attribute.value()});
        return true;
    }
    if (auto child = element.child(key.c_str())) {
        used[element].insert(key);
        Push({child, ""});
        return true;
    }
    return false;
}

void ElementReader::ReportUnused(pugi::xml_node element) {
    static const std::set<std::string> common = {"id", "enabled", "key", "object", "component"};
    std::string unknown;
    for (auto attribute : element.attributes())
        if (!used[element].contains(attribute.name()) && !common.contains(attribute.name()))
            unknown += std::string(" ") + attribute.name();
    for (auto child : element.children())
        if (child.type() == pugi::node_element && !used[element].contains(child.name()))
            unknown += std::string(" ") + child.name();
    if (!unknown.empty()) throw FieldError("no such field:" + unknown);
}

bool ElementReader::Recover(std::string_view name, const Error& error) {
    auto inner = std::ranges::find_if(path.rbegin(), path.rend(), [](const Place& at) { return at.element; });
    file.Report(inner->element, place + "." + std::string(name), error.what());
    return true;
}

void ElementReader::BeginRecord() {
    if (!path.back().element) throw FieldError("a record is written as an element of its own");
}
void ElementReader::EndRecord() { ReportUnused(path.back().element); }

void ElementReader::Value(bool& value) { value = Truth(Text()); }

void ElementReader::Value(Color& value) {
    auto color = Color::Parse(Text());
    value = color ? *color : Swatch::Get(Text());
}

void ElementReader::Numbers(std::span<float> values) {
    auto numbers = ::Numbers(Text());
    if (numbers.size() == 1) numbers.resize(values.size(), numbers[0]);
    if (numbers.size() != values.size())
        throw FieldError(std::to_string(values.size()) + " numbers are wanted");
    std::ranges::copy(numbers, values.begin());
}

void ElementReader::Enum(int64_t& value, std::span<const EnumName> names) {
    std::string text = Text();
    for (const EnumName& entry : names) {
        if (entry.name != text) continue;
        value = entry.value;
        return;
    }
    throw FieldError("there is no choice \"" + text + "\"");
}

void ElementReader::Value(Curve& value) {
    std::vector<Curve::Key> keys;
    bool isLinear = true;
    for (const std::string& part : Split(Text(), ",")) {
        auto numbers = ::Numbers(part);
        if (numbers.size() != 2 && numbers.size() != 4)
            throw FieldError("a key is \"time value\" or \"time value in out\"");
        isLinear = numbers.size() == 2;
        numbers.resize(4);
        keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
    }
    value = Curve(keys);
    if (isLinear) value.MakeLinear();
}

void ElementReader::Value(Gradient& value) {
    value = {};
    for (const std::string& part : Split(Text(), ",")) {
        auto words = Split(part, " ");
        auto color = words.size() == 2 ? Color::Parse(words[0]) : std::nullopt;
        if (!color) throw FieldError("a key is \"colour time\"");
        float time = ::Numbers(words[1])[0];
        value.colors.push_back({time, *color});
        value.alphas.push_back({time, color->a});
    }
}

static Argument ParseArgument(const std::string& text,
                              const std::function<Entity*(const std::string&)>& find) {
    if (text.empty()) return {};
    if (text == "true" || text == "false") return text == "true";
    if (text.front() == '\'' && text.back() == '\'' && text.size() > 1)
        return text.substr(1, text.size() - 2);
    int whole = 0;
    auto end = text.data() + text.size();
    if (std::from_chars(text.data(), end, whole).ptr == end) return whole;
    float real = 0;
    if (std::from_chars(text.data(), end, real).ptr == end) return real;
    Entity* part = find(text);
    if (auto* object = dynamic_cast<Object*>(part)) return Ref<Object>(object);
    return Ref<Component>(dynamic_cast<Component*>(part));
}

// Each element binds one call: <OnClick call="menu.Show(2)"/>. Written once more, it binds another.
void ElementReader::Value(SceneEvent& value) {
    value.calls.clear();
    std::vector<std::string> calls;
    if (path.back().element) {
        pugi::xml_node first = path.back().element;
        for (auto element : first.parent().children(first.name()))
            calls.push_back(element.attribute("call").value());
    } else {
        calls.push_back(path.back().text);
    }
    for (const std::string& text : calls) {
        size_t bracket = std::min(text.find('('), text.size());
        size_t dot = text.rfind('.', bracket);
        if (dot == std::string::npos) throw FieldError("\"" + text + "\" is not \"part.Operation\"");
        std::string operation = text.substr(dot + 1, bracket - dot - 1);
        Entity* part = file.FindPart(dot == 0 ? "." : text.substr(0, dot), owner);
        auto* target = dynamic_cast<Component*>(part);
        if (auto* object = dynamic_cast<Object*>(part))
            for (auto& component : object->Components())
                if (!target && component->Class().Operate(*component, operation, nullptr))
                    target = component.get();
        if (!target || !target->Class().Operate(*target, operation, nullptr))
            throw FieldError("nothing to call at \"" + text + "\"");
        std::string argument;
        if (bracket < text.size()) argument = text.substr(bracket + 1, text.size() - bracket - 2);
        value.calls.push_back({target, operation, ParseArgument(argument, [&](const std::string& id) {
                                   return file.FindPart(id, owner);
                               })});
    }
}

size_t ElementReader::BeginList(size_t) {
    std::vector<Place> list;
    const Place& here = path.back();
    if (here.element) {
        for (auto element : here.element.parent().children(here.element.name()))
            list.push_back({element, ""});
    } else {
        for (const std::string& part :
             Split(here.text, here.text.find('|') != std::string::npos ? "|" : " ")) {
            if (!part.ends_with("#*")) {
                list.push_back({{}, part});
                continue;
            }
            for (const std::string& name : Assets::Names(part.substr(0, part.size() - 2)))
                list.push_back({{}, name});
        }
    }
    lists.push_back(std::move(list));
    return lists.back().size();
}

void ElementReader::Reference(RefBase& value, const SceneClass* type) {
    std::string text = Text();
    if (text.empty()) return value.Assign(nullptr, {});
    Entity* part = file.FindPart(text, owner);
    auto* object = dynamic_cast<Object*>(part);
    auto* component = dynamic_cast<Component*>(part);
    if (!type) {
        if (!object) object = component->object;
        return value.Assign(object, object->GetIdentity());
    }
    if (object)
        for (auto& candidate : object->Components())
            if (!component && candidate->Class().IsKindOf(*type)) component = candidate.get();
    if (!component || !component->Class().IsKindOf(*type))
        throw FieldError("\"" + text + "\" has no " + type->name);
    value.Assign(type->Pointer(*component), component->GetIdentity());
}

void ElementReader::Asset(AssetPtrBase& value, const SceneClass* type) {
    if (!type) throw FieldError("this kind of asset is not registered");
    std::string text = Text();
    value.Assign(text.empty() ? nullptr : Assets::Load(*type, text));
}

void ElementReader::Link(AssetLinkBase& value, const SceneClass*) { value.name = Text(); }

void Reader::AddPart(pugi::xml_node element, const std::string& name, Entity& part, bool isId) {
    if (isId && !ids.insert(name).second) Report(element, name, "the id stands twice");
    auto [place, isNew] = parts.emplace(name, &part);
    if (isNew) return;
    if (isId)
        place->second = &part;
    else if (!ids.contains(name))
        place->second = nullptr;
}

void Reader::ReadPlace(pugi::xml_node element, Object& object) {
    auto numbers = [&](const char* name, size_t count, auto&& use) {
        auto attribute = element.attribute(name);
        if (!attribute) return;
        Guarded(element, object.name, [&] {
            auto values = Numbers(attribute.value());
            if (values.size() == 1) values.resize(count, values[0]);
            if (values.size() != count)
                throw FieldError(std::string(name) + " takes " + std::to_string(count) + " numbers");
            use(values);
        });
    };
    if (element.attribute("anchor") || element.attribute("at") || element.attribute("size") ||
        element.attribute("insets") || element.attribute("pivot"))
        object.MakeRect();
    if (RectTransform* rect = object.rect.get()) {
        if (auto anchor = element.attribute("anchor")) {
            static const std::map<std::string, std::array<float, 4>> words = {
                {"top-left", {0, 1, 0, 1}},
                {"top", {0.5f, 1, 0.5f, 1}},
                {"top-right", {1, 1, 1, 1}},
                {"left", {0, 0.5f, 0, 0.5f}},
                {"center", {0.5f, 0.5f, 0.5f, 0.5f}},
                {"right", {1, 0.5f, 1, 0.5f}},
                {"bottom-left", {0, 0, 0, 0}},
                {"bottom", {0.5f, 0, 0.5f, 0}},
                {"bottom-right", {1, 0, 1, 0}},
                {"top-stretch", {0, 1, 1, 1}},
                {"bottom-stretch", {0, 0, 1, 0}},
                {"left-stretch", {0, 0, 0, 1}},
                {"right-stretch", {1, 0, 1, 1}},
                {"middle-stretch", {0, 0.5f, 1, 0.5f}},
                {"stretch", {0, 0, 1, 1}}};
            Guarded(element, object.name, [&] {
                auto word = words.find(anchor.value());
                auto a = word != words.end() ? std::vector(word->second.begin(), word->second.end())
                                             : Numbers(anchor.value());
                if (a.size() == 2) a.insert(a.end(), {a[0], a[1]});
                if (a.size() != 4) throw FieldError("an anchor is a word, a point or a range");
                rect->SetAnchors({a[0], a[1]}, {a[2], a[3]});
                // A stretched object fills its parent unless it says otherwise.
                rect->SetSizeDelta(
                    {a[0] == a[2] ? rect->SizeDelta().x : 0, a[1] == a[3] ? rect->SizeDelta().y : 0});
            });
        }
        numbers("pivot", 2, [&](auto& v) { rect->SetPivot({v[0], v[1]}); });
        numbers("at", 2, [&](auto& v) { rect->SetAnchoredPosition({v[0], v[1]}); });
        numbers("size", 2, [&](auto& v) { rect->SetSizeDelta({v[0], v[1]}); });
        numbers("insets", 4, [&](auto& v) { rect->SetInsets(v[0], v[1], v[2], v[3]); });
    }
    numbers("pos", 3, [&](auto& v) { object.transform.SetLocalPosition({v[0], v[1], v[2]}); });
    numbers("rot", 3, [&](auto& v) { object.transform.SetLocalEuler({v[0], v[1], v[2]}); });
    numbers("scale", 3, [&](auto& v) { object.transform.SetLocalScale({v[0], v[1], v[2]}); });
    if (auto name = element.attribute(element.attribute("name") ? "name" : "id")) object.name = name.value();
    if (auto tag = element.attribute("tag")) object.tag = tag.value();
    Guarded(element, object.name, [&] {
        if (auto layer = element.attribute("layer")) object.layer = LayerNamed(layer.value());
        if (auto active = element.attribute("active")) object.SetActive(Truth(active.value()));
    });
}

void Reader::ReportUnknown(pugi::xml_node element, const std::string& place, std::string_view besidesPlace) {
    for (auto attribute : element.attributes())
        if (!IsPlaceAttribute(attribute.name()) && attribute.name() != besidesPlace)
            Report(element, place, std::string("no such attribute: ") + attribute.name());
}

void Reader::ReadObject(pugi::xml_node element, Object& object) {
    if (object.Parent() && object.Parent()->rect) object.MakeRect();
    ReadPlace(element, object);
    ReportUnknown(element, object.name, "id");
    if (auto id = element.attribute("id")) AddPart(element, id.value(), object, true);
    AddPart(element, object.name, object, false);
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
            Report(child, object.name, "<set> stands only in an instance");
        }
    }
}

void Reader::ReadComponent(pugi::xml_node element, Object& object) {
    const SceneClass* type = SceneClass::Find(element.name());
    if (!type || !type->IsComponent())
        return Report(element, object.name, std::string("there is no component ") + element.name());
    Guarded(element, object.name, [&] {
        Component& component = object.Add(*type);
        if (auto enabled = element.attribute("enabled")) component.SetEnabled(Truth(enabled.value()));
        if (auto id = element.attribute("id")) AddPart(element, id.value(), component, true);
        unfilled.push_back({element, &object, &component, type, object.name + " (" + type->name + ")"});
    });
}

void Reader::ReadInstance(pugi::xml_node element, Object* parent) {
    std::string source = element.attribute("template").value();
    Guarded(element, source, [&] {
        auto original = Assets::Load<Template>(source);
        Object::Counterparts counterparts;
        Object& copy = original->Root().CopyPrototype(parent, counterparts);
        if (!parent) result->roots.emplace_back(&copy);
        ReadPlace(element, copy);
        std::string id = element.attribute("id") ? element.attribute("id").value() : copy.name;
        AddPart(element, id, copy, bool(element.attribute("id")));
        // Found by this instance alone: there may be others of its name.
        auto own = [&](const std::string& name) -> Entity* {
            if (name.empty()) return &copy;
            auto part = original->parts.find(name);
            if (part == original->parts.end()) throw FieldError("there is no part \"" + name + "\"");
            if (!part->second)
                throw FieldError("the name \"" + name + "\" stands twice; give the part an id");
            return counterparts.at(part->second->GetIdentity().index);
        };
        for (auto& [name, part] : original->parts)
            if (part) AddPart(element, id + "/" + name, *own(name), false);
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
        bool isKnown = IsPlaceAttribute(name) || name == "id" || name == "template";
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
        if (!isKnown) Report(instance, instance.attribute("template").value(), "no such attribute: " + name);
    }
}

void Reader::ReadParameter(pugi::xml_node element) {
    Template::Parameter parameter{element.attribute("name").value(), element.attribute("object").value(),
                                  element.attribute("component").value(), element.attribute("field").value()};
    Guarded(element, "parameter " + parameter.name, [&] {
        if (parameter.name.empty() || parameter.field.empty())
            throw FieldError("it needs a name and a field");
        if (IsPlaceAttribute(parameter.name)) throw FieldError("every object has an attribute of this name");
        if (!parameter.object.empty()) FindPart(parameter.object, nullptr);
        if (!parameter.component.empty() && !SceneClass::Find(parameter.component))
            throw FieldError("there is no component " + parameter.component);
        result->parameters.push_back(parameter);
    });
}

void Reader::ReadSet(pugi::xml_node element, const PartFinder& find, const std::string& instanceId) {
    std::string name = element.attribute("object").value();
    Guarded(element, instanceId + "/" + name, [&] {
        Entity* part = find(name);
        auto* object = dynamic_cast<Object*>(part);
        auto* component = dynamic_cast<Component*>(part);
        std::string wanted = element.attribute("component").value();
        if (!component && wanted.empty()) {
            ReportUnknown(element, instanceId + "/" + name, "object");
            ReadPlace(element, *object);
            return ReadContent(element, *object);
        }
        if (!component) component = ComponentOf(*object, wanted);
        if (!component) throw FieldError("there is no component " + wanted);
        if (auto enabled = element.attribute("enabled")) component->SetEnabled(Truth(enabled.value()));
        unfilled.push_back(
            {element, component->object, component, &component->Class(), instanceId + "/" + name});
    });
}

void Reader::FillFields() {
    for (const Unfilled& entry : unfilled)
        Guarded(entry.element, entry.place, [&] {
            ElementReader reader(*this, entry.element, entry.owner, entry.place);
            reader.ReadFields(*entry.type, *entry.target);
        });
}

// A template that is nothing but another one with changes has parts and parameters of the same names.
void Reader::KeepPartNames() {
    if (result->roots.size() > 1 || !document.document_element().child("instance"))
        return result->parameters.clear();
    for (auto& [name, part] : std::unordered_map(parts))
        if (size_t slash = name.find('/'); slash != std::string::npos)
            parts.emplace(name.substr(slash + 1), part);
}

std::shared_ptr<Template> Reader::ReadTemplate() {
    result = std::make_shared<Template>();
    for (auto element : document.document_element().children()) {
        std::string kind = element.name();
        if (kind == "instance") {
            ReadInstance(element, nullptr);
        } else if (kind == "object") {
            Object& root =
                *result->roots.emplace_back(Object::CreatePrototype(element.attribute("name").value()));
            ReadObject(element, root);
        } else if (element.type() == pugi::node_element && kind != "param") {
            Report(element, kind, "only objects, instances and parameters stand here");
        }
    }
    if (result->roots.empty()) Report(document.document_element(), "template", "it holds no object");
    KeepPartNames();
    FillFields();
    for (auto element : document.document_element().children("param")) ReadParameter(element);
    ThrowProblems();
    result->parts = std::move(parts);
    return result;
}

std::vector<std::pair<std::string, std::shared_ptr<Asset>>> Reader::ReadAssets() {
    std::vector<std::pair<std::string, std::shared_ptr<Asset>>> assets;
    auto read = [&](pugi::xml_node element) {
        std::string id = element.attribute("id").value();
        const SceneClass* type = SceneClass::Find(element.name());
        if (!type || type->IsComponent())
            return Report(element, id, std::string("there is no asset class ") + element.name());
        std::shared_ptr<Asset> asset(static_cast<Asset*>(type->Create().release()));
        asset->sceneClass = type;
        unfilled.push_back({element, nullptr, asset.get(), type, id + " (" + type->name + ")"});
        assets.emplace_back(id, std::move(asset));
    };
    pugi::xml_node root = document.document_element();
    if (std::string(root.name()) == "assets") {
        for (auto element : root.children())
            if (element.type() == pugi::node_element) read(element);
    } else {
        read(root);
        if (!assets.empty()) assets[0].first.clear();
    }
    FillFields();
    ThrowProblems();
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
