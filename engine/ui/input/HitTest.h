#pragma once
#include "engine/core/math/Math.h"

class Canvas;
class Object;

// Looks for the topmost object that takes touches at a pixel of the screen: on all canvases, and where none
// has one, among the things with a collider.
class HitTest {
public:
    explicit HitTest(Vec2 pixel) : pixel(pixel) {}
    Object* Run();

    // Where a pixel of the screen lies on an object, in its own space.
    static Vec2 PlaceOn(const Object& object, Vec2 pixel);

private:
    struct Ray {
        Vec3 from, direction;
    };
    static Ray RayFor(const Canvas& canvas, Vec2 pixel);
    static Vec2 PlaceOn(const Object& object, const Ray& ray);
    void Visit(Object& object, const Canvas* canvas);
    Object* FindThing() const;
    bool Hits(const Object& object) const;

    Vec2 pixel;
    Ray ray;
    Object* found = nullptr;
    std::pair<int, int> foundOrder{0, 0}; // kind and order of its canvas
};
