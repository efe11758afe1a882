#pragma once
#include "engine/scene/assets/SceneSource.h"
#include <string_view>

// The attributes that all objects and instances of a scene file may carry: their name and where they are.
namespace ScenePlace {

bool IsAttribute(std::string_view name);
void Read(SceneSource& source, pugi::xml_node element, Object& object);

}
