#pragma once
#include "engine/scene/Object.h"

class Course;

// Puts its object on the road of a course, looking along it.
class RoadMark : public Component {
public:
    static constexpr int CallbackOrder = -15; // once the course is laid out

    void OnCreated() override;

private:
    Ref<Course> course;
    double percent = 0; // of the way
    float sideways = 0; // from the middle

    SCENE_FIELDS(course, percent, sideways)
};
