#pragma once
#include "engine/core/Fields.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/assets/SceneSource.h"
#include <charconv>
#include <map>

// Fills the fields of one component, asset or record from its element.
class ElementReader : public Visitor {
public:
    ElementReader(SceneSource& source, pugi::xml_node element, Object* owner, const std::string& place)
        : Visitor(true), source(source), owner(owner), place(place), path{{element, "", 0}} {}
    using Visitor::Value;

    void ReadFields(const SceneClass& type, Entity& target);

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
    Argument ParseArgument(const std::string& text) const;
    void ReportUnused(pugi::xml_node element);

    SceneSource& source;
    Object* owner;
    std::string place;
    std::vector<Place> path;
    std::vector<std::vector<Place>> lists;
    std::map<pugi::xml_node, std::set<std::string>> used;
};
