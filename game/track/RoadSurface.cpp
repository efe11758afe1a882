#include "game/track/RoadSurface.h"
#include "game/track/Course.h"
#include "game/track/MeshGrid.h"
#include <array>

REGISTER_COMPONENT(RoadSurface);

static constexpr float TightestStraight = 0.012f; // curvature of what is no bend yet

struct RoadSurface::Row {
    Course::Slice slice;
    float distance;
    bool isInBend;           // the strips that begin here
    std::vector<Vec2> edges; // of the strips on one side: from the middle, and how high

    Vec3 At(float side, size_t edge) const { return slice.At(side * edges[edge].x, edges[edge].y); }
};

std::vector<RoadSurface::Row> RoadSurface::MakeRows() const {
    float length = course->Road().Length(), fixed = 0;
    for (auto& strip : road) fixed += strip.width;
    int count = int(std::round(length / spacing));
    std::vector<Row> rows;
    for (int i = 0; i <= count; ++i) {
        double percent = double(i) / count;
        Row row{course->At(percent), length * float(percent),
                std::abs(course->CurvatureAt(percent + 0.5 / count)) > TightestStraight};
        Vec2 edge(0);
        row.edges.push_back(edge);
        for (auto* strips : {&road, &verge})
            for (auto& strip : *strips) {
                edge += Vec2(strip.width > 0 ? strip.width : row.slice.halfWidth - fixed, -strip.drop);
                row.edges.push_back(edge);
            }
        rows.push_back(std::move(row));
    }
    return rows;
}

void RoadSurface::AddStrips(const std::vector<Strip>& strips, size_t firstEdge, const Row& from,
                            const Row& to, Grids& grids) const {
    for (float side : {-1.0f, 1.0f}) {
        const Strip* shown = &strips[0];
        for (size_t i = 0; i < strips.size(); ++i) {
            if (!strips[i].onlyInBends || from.isInBend) shown = &strips[i];
            bool isOther = shown->other && int(from.distance / shown->length) % 2 == 1;
            size_t inner = firstEdge + i, outer = inner + 1;
            if (side < 0) std::swap(inner, outer);
            std::array corners = {from.At(side, inner), to.At(side, inner), to.At(side, outer),
                                  from.At(side, outer)};
            grids[shown->ground].AddFace(corners, isOther ? *shown->other : shown->color);
        }
    }
}

std::optional<float> RoadSurface::VergeHeight(float fromEdge) const {
    float height = 0;
    for (const Strip& strip : verge) {
        if (fromEdge <= strip.width) return height - strip.drop * Clamp01(fromEdge / strip.width);
        fromEdge -= strip.width;
        height -= strip.drop;
    }
    return {};
}

void RoadSurface::OnCreated() {
    course = object->GetInParents<Course>();
    std::vector<Row> rows = MakeRows();
    Grids roadGrids, vergeGrids;
    for (size_t i = 1; i < rows.size(); ++i) {
        AddStrips(road, 0, rows[i - 1], rows[i], roadGrids);
        AddStrips(verge, road.size(), rows[i - 1], rows[i], vergeGrids);
    }
    Place(roadGrids, "RaceRoad");
    Place(vergeGrids, "RaceGround");
}

void RoadSurface::Place(Grids& grids, const char* tag) {
    for (auto& [ground, grid] : grids) {
        grid.castsShadows = false;
        Object& solid = *grid.Place(*object, material, tag);
        if (ground != RoadType::RoadTypes::NONE) solid.Add<RoadType>().ThisType = ground;
    }
}
