#pragma once
#include <pugixml.hpp>
#include <set>
#include <string>
#include <unordered_map>

class Entity;
class Object;

// What the readers of one scene file share: its elements, the parts that have names, and the faults found.
class SceneSource {
public:
    SceneSource(const std::string& text, std::string file);

    pugi::xml_node Root() const { return document.document_element(); }

    void AddPart(pugi::xml_node element, const std::string& name, Entity& part, bool isId);
    // "." is the owner.
    Entity* FindPart(const std::string& id, Object* owner) const;

    void Report(pugi::xml_node element, const std::string& place, const std::string& problem);
    template <class Action> void Guarded(pugi::xml_node element, const std::string& place, Action&& action) {
        try {
            action();
        } catch (const std::exception& error) {
            Report(element, place, error.what());
        }
    }
    void ThrowProblems() const;

    std::unordered_map<std::string, Entity*> parts; // as a template holds them

private:
    std::string LineAt(ptrdiff_t offset) const;

    const std::string& text;
    std::string file, problems;
    pugi::xml_document document;
    std::set<std::string> ids;
};
