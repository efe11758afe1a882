#pragma once
#include "engine/render/pictures/Picture.h"
#include "tools/paintschool/CarBody.h"
#include "tools/paintschool/Paint.h"

class Content;

// The pictures that teach: the game's cars in its own street, and in places and lights that are made up.
class Lessons {
public:
    struct Example {
        Picture picture;
        size_t paint; // its place among the recipes
    };

    Lessons(const Content& content, const Json& recipes);

    std::vector<std::string> Paints() const;
    // A few pictures. Any thread.
    std::vector<Example> Prepare(Chance& chance, float streetShare) const;
    // One car in one place in several paints.
    std::vector<Example> MakeUp(const std::vector<size_t>& wanted, Chance& chance) const;
    // Photos of the street that are in no lesson.
    const std::vector<Example>& Exam() const { return exam; }

private:
    size_t MeetPaint(Chance& chance) const;

    std::vector<PaintName> paints;
    std::vector<CarBody> bodies;
    std::vector<Example> street, exam;
};
