#pragma once
#include "engine/core/math/Math.h"
#include "engine/physics/colliders/GroundPlan.h"
#include <memory>
#include <optional>
#include <vector>

class btCollisionShape;
class btTriangleIndexVertexArray;
struct btTriangleInfoMap;

// The shape of a collider at its size: Bullet pushes with it, rays hit it.
class ColliderShape {
public:
    struct Hit {
        float distance;
        Vec3 normal;
    };

    virtual ~ColliderShape();

    btCollisionShape& ForBullet() const { return *bullet; }
    // Seen from the collider's place, and turned with it.
    const Vec3& Center() const { return center; }
    // In the shape's own space, whose origin is the center. Rays that start inside hit nothing.
    virtual std::optional<Hit> Cast(const Vec3& from, const Vec3& direction, float length) const = 0;

protected:
    explicit ColliderShape(const Vec3& center);

    std::unique_ptr<btCollisionShape> bullet;

private:
    Vec3 center;
};

// A box, or the convex hull of some points.
class ConvexShape : public ColliderShape {
public:
    ConvexShape(const Vec3& center, const Vec3& size);
    explicit ConvexShape(const std::vector<Vec3>& points);
    std::optional<Hit> Cast(const Vec3& from, const Vec3& direction, float length) const override;

private:
    void MakeBox(const Vec3& size);

    std::vector<Vec4> planes; // outward normal, distance from the origin
};

// All points that lie no further than the radius from a line; a sphere without one.
class RoundShape : public ColliderShape {
public:
    // The line runs along one axis, so far to both sides.
    RoundShape(const Vec3& center, float radius, int axis = 0, float halfLength = 0);
    std::optional<Hit> Cast(const Vec3& from, const Vec3& direction, float length) const override;

private:
    float radius, halfLength;
    Vec3 axis{0, 0, 0};
};

// Triangles with two faces each and nothing between them.
class TriangleShape : public ColliderShape {
public:
    TriangleShape(std::vector<Vec3> points, std::vector<int> corners);
    ~TriangleShape() override;
    std::optional<Hit> Cast(const Vec3& from, const Vec3& direction, float length) const override;
    // From now on bodies slide over the seams between triangles instead of catching on them.
    static void SmoothSeams();

private:
    void FindSeams(int triangle);
    std::vector<int> TrianglesIn(const Vec3& low, const Vec3& high) const;

    std::vector<Vec3> points;
    std::vector<int> corners; // three a triangle
    std::unique_ptr<btTriangleIndexVertexArray> triangles;
    std::unique_ptr<btTriangleInfoMap> seams; // where one triangle goes on in the next
    std::vector<bool> hasSeams;               // by triangle: they are found at its first contact
    std::optional<GroundPlan> plan;           // for short rays; in the order of Bullet's tree
};
