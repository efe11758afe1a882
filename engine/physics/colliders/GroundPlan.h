#pragma once
#include "engine/core/math/Math.h"
#include <optional>
#include <span>
#include <vector>

// Where triangles lie, seen from above: a short ray up or down is spared all that lie beside it.
class GroundPlan {
public:
    struct Area {
        void Add(const Vec3& point);
        bool Meets(const Area& other) const {
            return low.x <= other.high.x && low.y <= other.high.y && high.x >= other.low.x &&
                   high.y >= other.low.y;
        }

        Vec2 low{INFINITY}, high{-INFINITY};
    };
    struct Member {
        int triangle;
        Area area;
    };

    // Three corners a triangle. They keep the given order.
    GroundPlan(const std::vector<Vec3>& points, const std::vector<int>& corners,
               const std::vector<int>& order);

    // All that meet the area, and others nearby. None when it is too wide for the plan, or beside it.
    std::optional<std::span<const Member>> Around(const Area& area) const;

private:
    glm::ivec2 CellAt(const Vec2& place) const;

    Vec2 origin;
    float cellSize;
    glm::ivec2 size;
    std::vector<size_t> ends; // by cell: of its members
    std::vector<Member> members;
};
