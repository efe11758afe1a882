#include "engine/physics/colliders/ColliderShape.h"
#include "engine/physics/BulletMath.h"
#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btInternalEdgeUtility.h>
#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/CollisionShapes/btBoxShape.h>
#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btCapsuleShape.h>
#include <BulletCollision/CollisionShapes/btConvexHullShape.h>
#include <BulletCollision/CollisionShapes/btSphereShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>
#include <BulletCollision/CollisionShapes/btTriangleInfoMap.h>
#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>
#include <LinearMath/btConvexHullComputer.h>
#include <algorithm>
#include <glm/common.hpp>

// Bullet keeps this much air between hulls or triangles and what touches them.
static constexpr float Skin = 0.01f;
static constexpr float Thinnest = 0.001f;

ColliderShape::ColliderShape(const Vec3& center) : center(center) {}
ColliderShape::~ColliderShape() = default;

ConvexShape::ConvexShape(const Vec3& center, const Vec3& size) : ColliderShape(center) { MakeBox(size); }

void ConvexShape::MakeBox(const Vec3& size) {
    Vec3 half = glm::max(glm::abs(size) * 0.5f, Thinnest);
    bullet = std::make_unique<btBoxShape>(ToBullet(half));
    for (int axis = 0; axis < 3; ++axis)
        for (float side : {-1.0f, 1.0f}) {
            Vec4& plane = planes.emplace_back(0, 0, 0, half[axis]);
            plane[axis] = side;
        }
}

static Vec3 MiddleOf(const std::vector<Vec3>& points) {
    Vec3 sum(0);
    for (const Vec3& point : points) sum += point;
    return points.empty() ? sum : sum / float(points.size());
}

ConvexShape::ConvexShape(const std::vector<Vec3>& points) : ColliderShape(MiddleOf(points)) {
    std::vector<Vec3> around;
    for (const Vec3& point : points) around.push_back(point - Center());
    btConvexHullComputer hull;
    if (!around.empty()) hull.compute(&around[0].x, sizeof(Vec3), int(around.size()), 0, 0);
    if (hull.faces.size() < 4) { // flat
        Vec3 size(0);
        for (const Vec3& point : around) size = glm::max(size, glm::abs(point) * 2.0f);
        MakeBox(size);
        return;
    }
    auto shape = std::make_unique<btConvexHullShape>();
    for (int i = 0; i < hull.vertices.size(); ++i) shape->addPoint(hull.vertices[i], false);
    shape->recalcLocalAabb();
    shape->setMargin(Skin);
    bullet = std::move(shape);
    for (int i = 0; i < hull.faces.size(); ++i) {
        const btConvexHullComputer::Edge* edge = &hull.edges[hull.faces[i]];
        Vec3 a = FromBullet(hull.vertices[edge->getSourceVertex()]);
        Vec3 b = FromBullet(hull.vertices[edge->getTargetVertex()]);
        Vec3 c = FromBullet(hull.vertices[edge->getNextEdgeOfFace()->getTargetVertex()]);
        Vec3 normal = Normalized(glm::cross(b - a, c - a));
        if (normal == Vec3(0)) continue;
        float distance = glm::dot(normal, a);
        planes.push_back(distance < 0 ? Vec4(-normal, -distance) : Vec4(normal, distance));
    }
}

std::optional<ColliderShape::Hit> ConvexShape::Cast(const Vec3& from, const Vec3& direction,
                                                    float length) const {
    float enter = -1, leave = length;
    Vec3 normal(0);
    for (const Vec4& plane : planes) {
        float height = glm::dot(Vec3(plane), from) - plane.w;
        float approach = -glm::dot(Vec3(plane), direction);
        if (approach > 0) {
            if (float at = height / approach; at > enter) {
                enter = at;
                normal = Vec3(plane);
            }
        } else if (approach < 0) {
            leave = std::min(leave, height / approach);
        } else if (height > 0) {
            return {};
        }
    }
    if (enter < 0 || enter > leave) return {};
    return Hit{enter, normal};
}

RoundShape::RoundShape(const Vec3& center, float radius, int axisIndex, float halfLength)
    : ColliderShape(center), radius(std::max(std::abs(radius), Thinnest)), halfLength(halfLength) {
    axis[axisIndex] = 1;
    float length = halfLength * 2;
    if (halfLength <= 0)
        bullet = std::make_unique<btSphereShape>(this->radius);
    else if (axisIndex == 0)
        bullet = std::make_unique<btCapsuleShapeX>(this->radius, length);
    else if (axisIndex == 1)
        bullet = std::make_unique<btCapsuleShape>(this->radius, length);
    else
        bullet = std::make_unique<btCapsuleShapeZ>(this->radius, length);
}

std::optional<ColliderShape::Hit> RoundShape::Cast(const Vec3& from, const Vec3& direction,
                                                   float length) const {
    auto nearestOnLine = [&](const Vec3& point) {
        return axis * glm::clamp(glm::dot(point, axis), -halfLength, halfLength);
    };
    if (glm::length(from - nearestOnLine(from)) < radius) return {};
    // Where the ray enters all that is as near to a point as the radius, seen across the given axis.
    auto enter = [&](const Vec3& middle, const Vec3& along) -> float {
        Vec3 way = direction - along * glm::dot(direction, along);
        Vec3 start = from - middle;
        start -= along * glm::dot(start, along);
        float a = glm::dot(way, way), b = glm::dot(start, way);
        float inner = b * b - a * (glm::dot(start, start) - radius * radius);
        return a < 1e-9f || inner < 0 ? -1 : (-b - std::sqrt(inner)) / a;
    };
    float nearest = length;
    bool isHit = false;
    auto consider = [&](float at) {
        if (at < 0 || at > nearest) return;
        nearest = at;
        isHit = true;
    };
    if (halfLength > 0) {
        float at = enter(Vec3(0), axis);
        if (std::abs(glm::dot(from + direction * at, axis)) <= halfLength) consider(at);
        consider(enter(axis * -halfLength, Vec3(0)));
    }
    consider(enter(axis * halfLength, Vec3(0)));
    if (!isHit) return {};
    Vec3 point = from + direction * nearest;
    return Hit{nearest, Normalized(point - nearestOnLine(point))};
}

static std::unique_ptr<btTriangleIndexVertexArray> TrianglesOf(std::vector<Vec3>& points,
                                                               std::vector<int>& corners) {
    return std::make_unique<btTriangleIndexVertexArray>(int(corners.size() / 3), corners.data(),
                                                        int(3 * sizeof(int)), int(points.size()),
                                                        &points[0].x, int(sizeof(Vec3)));
}

TriangleShape::TriangleShape(std::vector<Vec3> newPoints, std::vector<int> newCorners)
    : ColliderShape(Vec3(0)), points(std::move(newPoints)), corners(std::move(newCorners)) {
    triangles = TrianglesOf(points, corners);
    // The box that Bullet would find by itself, but slowly.
    Vec3 low(INFINITY), high(-INFINITY);
    for (const Vec3& point : points) low = glm::min(low, point), high = glm::max(high, point);
    triangles->setPremadeAabb(ToBullet(low), ToBullet(high));
    auto shape = std::make_unique<btBvhTriangleMeshShape>(triangles.get(), true);
    shape->setMargin(Skin);
    seams = std::make_unique<btTriangleInfoMap>();
    shape->setTriangleInfoMap(seams.get());
    shape->setUserPointer(this);
    hasSeams.resize(corners.size() / 3);
    bullet = std::move(shape);
    plan.emplace(points, corners, TrianglesIn(low, high));
}

TriangleShape::~TriangleShape() = default;

// In the order of Bullet's tree.
std::vector<int> TriangleShape::TrianglesIn(const Vec3& low, const Vec3& high) const {
    struct Found : btTriangleCallback {
        void processTriangle(btVector3*, int, int index) override { triangles.push_back(index); }
        std::vector<int> triangles;
    } found;
    static_cast<btBvhTriangleMeshShape&>(*bullet).processAllTriangles(&found, ToBullet(low), ToBullet(high));
    return std::move(found.triangles);
}

// For all triangles of a track it would take longer than building the track, and few are ever touched.
void TriangleShape::FindSeams(int triangle) {
    if (hasSeams.at(size_t(triangle))) return;
    hasSeams[size_t(triangle)] = true;
    auto corner = [&](int index) { return points[size_t(corners[size_t(3 * triangle + index)])]; };
    std::vector<int> patch = TrianglesIn(glm::min(corner(0), glm::min(corner(1), corner(2))),
                                         glm::max(corner(0), glm::max(corner(1), corner(2))));
    std::vector<int> patchCorners;
    for (int member : patch)
        patchCorners.insert(patchCorners.end(), corners.begin() + 3 * member,
                            corners.begin() + 3 * member + 3);
    auto patchTriangles = TrianglesOf(points, patchCorners);
    btBvhTriangleMeshShape patchShape(patchTriangles.get(), true);
    btTriangleInfoMap found;
    btGenerateInternalEdgeInfo(&patchShape, &found);
    int place = int(std::ranges::find(patch, triangle) - patch.begin());
    if (const btTriangleInfo* own = found.find(place)) seams->insert(triangle, *own);
}

static void SwapSides(btManifoldPoint& contact) {
    contact.m_normalWorldOnB = -contact.m_normalWorldOnB;
    std::swap(contact.m_positionWorldOnA, contact.m_positionWorldOnB);
    std::swap(contact.m_localPointA, contact.m_localPointB);
}

void TriangleShape::SmoothSeams() {
    using Side = const btCollisionObjectWrapper*;
    gContactAddedCallback = [](btManifoldPoint& contact, Side a, int partA, int indexA, Side b, int partB,
                               int indexB) {
        constexpr int BothFaces = BT_TRIANGLE_CONCAVE_DOUBLE_SIDED | BT_TRIANGLE_CONVEX_DOUBLE_SIDED;
        for (auto [side, index] : {std::pair(a, indexA), std::pair(b, indexB)})
            if (auto* whole = side->getCollisionObject()->getCollisionShape();
                whole->getShapeType() == TRIANGLE_MESH_SHAPE_PROXYTYPE)
                static_cast<TriangleShape*>(whole->getUserPointer())->FindSeams(index);
        // Bullet expects the triangle on the second side.
        if (a->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE) {
            SwapSides(contact);
            btAdjustInternalEdgeContacts(contact, a, b, partA, indexA, BothFaces);
            SwapSides(contact);
        } else {
            btAdjustInternalEdgeContacts(contact, b, a, partB, indexB, BothFaces);
        }
        return true;
    };
}

std::optional<ColliderShape::Hit> TriangleShape::Cast(const Vec3& from, const Vec3& direction,
                                                      float length) const {
    struct Nearest : btTriangleRaycastCallback {
        using btTriangleRaycastCallback::btTriangleRaycastCallback;
        btScalar reportHit(const btVector3& facingNormal, btScalar share, int, int) override {
            normal = facingNormal;
            return share;
        }
        btVector3 normal{0, 0, 0};
    };
    btVector3 start = ToBullet(from), end = ToBullet(from + direction * length);
    Nearest nearest(start, end);
    GroundPlan::Area way;
    way.Add(from);
    way.Add(FromBullet(end));
    if (auto near = plan->Around(way)) {
        for (const GroundPlan::Member& member : *near) {
            if (!member.area.Meets(way)) continue;
            btVector3 triangle[3];
            for (int i = 0; i < 3; ++i)
                triangle[i] = ToBullet(points[size_t(corners[size_t(3 * member.triangle + i)])]);
            nearest.processTriangle(triangle, 0, member.triangle);
        }
    } else {
        static_cast<btBvhTriangleMeshShape&>(*bullet).performRaycast(&nearest, start, end);
    }
    if (nearest.m_hitFraction >= 1) return {};
    return Hit{nearest.m_hitFraction * length, FromBullet(nearest.normal)};
}
