#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Picture.h"

// The camera shows an own photo whole, amid its own colours, blurred. Any thread.
namespace PhotoFrame {

// The photo lies in the part that is shown, the middle.
Picture Around(const Picture& photo, glm::ivec2 frame, glm::ivec2 shown);
// What else is plain at both ends goes, too.
Picture WithoutSides(const Picture& framed);
Picture Without(const Picture& framed);

}
