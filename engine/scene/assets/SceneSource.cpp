#include "engine/scene/assets/SceneSource.h"
#include "engine/core/Fields.h"
#include "engine/scene/Object.h"
#include <algorithm>

SceneSource::SceneSource(const std::string& text, std::string file) : text(text), file(std::move(file)) {
    auto result = document.load_buffer(text.data(), text.size());
    if (!result) throw Error(LineAt(result.offset) + ": " + result.description());
}

void SceneSource::AddPart(pugi::xml_node element, const std::string& name, Entity& part, bool isId) {
    if (isId && !ids.insert(name).second) Report(element, name, "the id stands twice");
    auto [place, isNew] = parts.emplace(name, &part);
    if (isNew) return;
    if (isId)
        place->second = &part;
    else if (!ids.contains(name))
        place->second = nullptr;
}

Entity* SceneSource::FindPart(const std::string& id, Object* owner) const {
    if (id == ".") return owner;
    auto found = parts.find(id);
    if (found == parts.end()) throw FieldError("there is no part \"" + id + "\"");
    if (!found->second) throw FieldError("the name \"" + id + "\" stands twice; give the part an id");
    return found->second;
}

void SceneSource::Report(pugi::xml_node element, const std::string& place, const std::string& problem) {
    while (element && element.offset_debug() < 0) element = element.parent(); // made from a parameter
    problems += "\n" + LineAt(element.offset_debug()) + ": " + place + ": " + problem;
}

void SceneSource::ThrowProblems() const {
    if (!problems.empty()) throw Error("faulty file:" + problems);
}

std::string SceneSource::LineAt(ptrdiff_t offset) const {
    auto end = text.begin() + std::clamp<ptrdiff_t>(offset, 0, std::ssize(text));
    return file + ":" + std::to_string(std::count(text.begin(), end, '\n') + 1);
}
