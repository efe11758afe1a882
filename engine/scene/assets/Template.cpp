#include "engine/scene/assets/Template.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/SceneFile.h"

REGISTER_ASSET(Template);

std::shared_ptr<Asset> Template::Load(const std::string& name) {
    std::string file = name.starts_with("scenes/") ? name : "templates/" + name;
    return SceneFile::ReadTemplate(Assets::Read(file + ".xml"), file);
}

std::shared_ptr<Template> Template::Parse(const std::string& text, const std::string& name) {
    return SceneFile::ReadTemplate(text, name);
}
