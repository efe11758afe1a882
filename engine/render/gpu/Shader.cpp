#include "engine/render/gpu/Shader.h"
#include "engine/scene/SceneClass.h"

REGISTER_ASSET(Shader);
