#include "engine/render/Shader.h"
#include "engine/scene/SceneClass.h"

REGISTER_ASSET(Shader);
