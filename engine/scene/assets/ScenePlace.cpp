#include "engine/scene/assets/ScenePlace.h"
#include "engine/core/Fields.h"
#include "engine/physics/Layers.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/SceneWords.h"
#include <charconv>
#include <map>

bool ScenePlace::IsAttribute(std::string_view name) {
    static const std::set<std::string_view> known = {"name",  "tag",    "layer", "active", "pos",  "rot",
                                                     "scale", "anchor", "pivot", "at",     "size", "insets"};
    return known.contains(name);
}

static int LayerNamed(const std::string& text) {
    for (const EnumName& layer : NamesOf(Layers::Default))
        if (layer.name == text) return int(layer.value);
    int number = -1;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data(), end, number).ptr != end || number < 0 || number > 31)
        throw FieldError("there is no layer \"" + text + "\"");
    return number;
}

// The lower and the upper corner, as shares of the parent's size.
static std::vector<float> AnchorsOf(const std::string& text) {
    static const std::map<std::string, std::vector<float>> words = {{"top-left", {0, 1, 0, 1}},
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
    auto word = words.find(text);
    auto anchors = word != words.end() ? word->second : SceneWords::Numbers(text);
    if (anchors.size() == 2) anchors.insert(anchors.end(), {anchors[0], anchors[1]});
    if (anchors.size() != 4) throw FieldError("an anchor is a word, a point or a range");
    return anchors;
}

// A stretched object fills its parent unless it says otherwise.
static void SetAnchors(RectTransform& rect, const std::string& text) {
    auto a = AnchorsOf(text);
    rect.SetAnchors({a[0], a[1]}, {a[2], a[3]});
    rect.SetSizeDelta({a[0] == a[2] ? rect.SizeDelta().x : 0, a[1] == a[3] ? rect.SizeDelta().y : 0});
}

void ScenePlace::Read(SceneSource& source, pugi::xml_node element, Object& object) {
    auto numbers = [&](const char* name, size_t count, auto&& use) {
        auto attribute = element.attribute(name);
        if (!attribute) return;
        source.Guarded(element, object.name, [&] {
            auto values = SceneWords::Numbers(attribute.value());
            if (values.size() == 1) values.resize(count, values[0]);
            if (values.size() != count)
                throw FieldError(std::string(name) + " takes " + std::to_string(count) + " numbers");
            use(values);
        });
    };
    for (const char* name : {"anchor", "at", "size", "insets", "pivot"})
        if (element.attribute(name)) object.MakeRect();
    if (RectTransform* rect = object.rect.get()) {
        if (auto anchor = element.attribute("anchor"))
            source.Guarded(element, object.name, [&] { SetAnchors(*rect, anchor.value()); });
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
    source.Guarded(element, object.name, [&] {
        if (auto layer = element.attribute("layer")) object.layer = LayerNamed(layer.value());
        if (auto active = element.attribute("active")) object.SetActive(SceneWords::Truth(active.value()));
    });
}
