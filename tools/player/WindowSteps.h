#pragma once
#include "engine/core/math/Math.h"
#include <string>

// What a player does to the window.
namespace WindowSteps {

glm::ivec2 ParseSize(const std::string& text);
// A size, or one of unfocus, focus, hide and show.
void Change(const std::string& change);

}
