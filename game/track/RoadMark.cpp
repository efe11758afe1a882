#include "game/track/RoadMark.h"
#include "game/track/Course.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(RoadMark);

void RoadMark::OnCreated() {
    Course::Slice slice = course->At(percent);
    GetTransform().SetPosition(slice.At(sideways));
    GetTransform().SetRotation(LookRotation(glm::cross(slice.right, slice.up), slice.up));
}
