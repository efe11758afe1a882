#include "engine/scene/assets/ElementReader.h"
#include "engine/core/math/Curve.h"
#include "engine/scene/Object.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/SceneWords.h"
#include "engine/scene/assets/Swatch.h"
#include <algorithm>
#include <charconv>

void ElementReader::ReadFields(const SceneClass& type, Entity& target) {
    const pugi::xml_node element = path.back().element;
    // What is no field, and read already.
    if (element.name() == std::string_view("set"))
        used[element] = {"object", "component", "enabled"};
    else
        used[element] = {"id", "enabled"};
    type.VisitFields(target, *this);
    ReportUnused(element);
}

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
    std::string unknown;
    for (auto attribute : element.attributes())
        if (!used[element].contains(attribute.name())) unknown += std::string(" ") + attribute.name();
    for (auto child : element.children())
        if (child.type() == pugi::node_element && !used[element].contains(child.name()))
            unknown += std::string(" ") + child.name();
    if (!unknown.empty()) throw FieldError("no such field:" + unknown);
}

bool ElementReader::Recover(std::string_view name, const Error& error) {
    auto inner = std::ranges::find_if(path.rbegin(), path.rend(), [](const Place& at) { return at.element; });
    source.Report(inner->element, place + "." + std::string(name), error.what());
    return true;
}

void ElementReader::BeginRecord() {
    if (!path.back().element) throw FieldError("a record is written as an element of its own");
}
void ElementReader::EndRecord() { ReportUnused(path.back().element); }

void ElementReader::Value(bool& value) { value = SceneWords::Truth(Text()); }

void ElementReader::Value(Color& value) {
    auto color = Color::Parse(Text());
    value = color ? *color : Swatch::Get(Text());
}

void ElementReader::Numbers(std::span<float> values) {
    auto numbers = SceneWords::Numbers(Text());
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
    for (const std::string& part : SceneWords::Split(Text(), ",")) {
        auto numbers = SceneWords::Numbers(part);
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
    for (const std::string& part : SceneWords::Split(Text(), ",")) {
        auto words = SceneWords::Split(part, " ");
        auto color = words.size() == 2 ? Color::Parse(words[0]) : std::nullopt;
        if (!color) throw FieldError("a key is \"colour time\"");
        float time = SceneWords::Numbers(words[1])[0];
        value.colors.push_back({time, *color});
        value.alphas.push_back({time, color->a});
    }
}

Argument ElementReader::ParseArgument(const std::string& text) const {
    if (text.empty()) return {};
    if (text == "true" || text == "false") return text == "true";
    if (text.front() == '\'' && text.back() == '\'' && text.size() > 1)
        return text.substr(1, text.size() - 2);
    int whole = 0;
    auto end = text.data() + text.size();
    if (std::from_chars(text.data(), end, whole).ptr == end) return whole;
    float real = 0;
    if (std::from_chars(text.data(), end, real).ptr == end) return real;
    Entity* part = source.FindPart(text, owner);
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
        Entity* part = source.FindPart(dot == 0 ? "." : text.substr(0, dot), owner);
        auto* target = dynamic_cast<Component*>(part);
        if (auto* object = dynamic_cast<Object*>(part))
            for (auto& component : object->Components())
                if (!target && component->Class().Operate(*component, operation, nullptr))
                    target = component.get();
        if (!target || !target->Class().Operate(*target, operation, nullptr))
            throw FieldError("nothing to call at \"" + text + "\"");
        std::string argument;
        if (bracket < text.size()) argument = text.substr(bracket + 1, text.size() - bracket - 2);
        value.calls.push_back({target, operation, ParseArgument(argument)});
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
             SceneWords::Split(here.text, here.text.find('|') != std::string::npos ? "|" : " ")) {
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
    Entity* part = source.FindPart(text, owner);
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
