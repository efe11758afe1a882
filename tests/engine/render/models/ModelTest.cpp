#include "engine/render/models/Model.h"
#include "engine/core/Error.h"
#include "engine/render/Mesh.h"
#include "engine/scene/assets/Assets.h"
#include <cmath>
#include <filesystem>
#include <glm/geometric.hpp>
#include <gtest/gtest.h>

static float AreaOf(const Skin& skin, Surface::Slot slot) {
    float area = 0;
    for (auto& facet : skin.facets)
        for (size_t i = 2; i < facet.corners.size() && facet.surface.slot == slot; ++i)
            area += glm::length(glm::cross(facet.corners[i - 1] - facet.corners[0],
                                           facet.corners[i] - facet.corners[0])) /
                    2;
    return area;
}

class SkinTest : public testing::Test {
protected:
    SkinTest() {
        Box box;
        box.size = {20, 20, 40};
        box.color = *Surface::Parse("paint");
        skin = box.Build();
    }
    const Surface glass = {Surface::Slot::Glass, 0, Color()};
    Skin skin;
};

TEST_F(SkinTest, CarvesWindowsIntoTheSide) {
    EXPECT_NEAR(AreaOf(skin, Surface::Slot::Paint), 4000, 1);
    Carving window{.area = {{-5, -5}, {5, -5}, {5, 5}, {-5, 5}}, .color = glass};
    skin.Carve(window);
    EXPECT_NEAR(AreaOf(skin, Surface::Slot::Paint), 3900, 1);
    EXPECT_NEAR(AreaOf(skin, Surface::Slot::Glass), 100, 1);
    window.depth = 2;
    window.isWallPainted = true;
    skin.Carve(window);
    EXPECT_NEAR(AreaOf(skin, Surface::Slot::Glass), 100 + 80, 1) << "glass stands around glass";
}

TEST_F(SkinTest, CarvesOnlyWhatFacesTheView) {
    skin.Carve({.view = Carving::View::Rear, .circle = {0, 0, 4}, .color = glass});
    for (auto& facet : skin.facets)
        if (facet.surface.slot == Surface::Slot::Glass) EXPECT_FLOAT_EQ(facet.corners[0].z, -20);
    EXPECT_GT(AreaOf(skin, Surface::Slot::Glass), 45);
    float before = AreaOf(skin, Surface::Slot::Glass);
    skin.Carve({.area = {{100, 0}, {110, 0}, {110, 5}}, .color = glass});
    EXPECT_EQ(AreaOf(skin, Surface::Slot::Glass), before) << "beyond the edge there is nothing to carve";
}

TEST_F(SkinTest, KeepsItsAreaWhereTwoCornersLieCloseTogether) {
    skin.facets.clear();
    skin.Add({{0, 0, 0}, {10, 0, 0}, {10, 10, 0}, {9.992f, 10.008f, 0}, {0, 10.008f, 0}}, Forward,
             *Surface::Parse("paint"));
    skin.Merge();
    EXPECT_NEAR(AreaOf(skin, Surface::Slot::Paint), 100, 0.5f)
        << "a bend is cut off, and the skin has a hole";
}

// Where facets meet, each edge is there twice, once each way: else the ground shines through.
TEST_F(SkinTest, LeavesNoGapsInTheMesh) {
    skin.Carve({.line = {{-12, -6}, {0, 7}, {12, 3}}, .width = 3, .color = *Surface::Parse("paint.dark")});
    skin.Carve({.view = Carving::View::Top, .circle = {0, 0, 6}, .color = *Surface::Parse("paint.dark")});
    Mesh mesh;
    skin.AddTo(mesh);
    std::map<std::tuple<float, float, float, float, float, float>, int> edges;
    for (size_t i = 0; i < mesh.indices.size(); ++i) {
        const Vec3 &a = mesh.vertices[mesh.indices[i]].position,
                   &b = mesh.vertices[mesh.indices[i % 3 == 2 ? i - 2 : i + 1]].position;
        ++edges[{a.x, a.y, a.z, b.x, b.y, b.z}];
        --edges[{b.x, b.y, b.z, a.x, a.y, a.z}];
    }
    int open = 0;
    for (auto& [edge, count] : edges) open += count != 0;
    EXPECT_EQ(open, 0);
}

TEST(BoxTest, IsNoRounderThanHalfItsSize) {
    Box box;
    box.size = {20, 20, 40};
    box.color = *Surface::Parse("paint");
    box.round = 10;
    box.Build();
    box.round = 10.1f;
    EXPECT_THROW(box.Build(), Error) << "it would be turned inside out";
}

// Else it looks torn where it turns upwards.
TEST(TubeTest, IsNoThinnerInItsBends) {
    Tube bar;
    bar.color = *Surface::Parse("steel");
    bar.radius = 3;
    bar.sides = 4;
    bar.line = {{34, -12, -22}, {34, -8, 12}, {34, 34, 14}, {28, 40, 14}, {0, 41, 15}};
    float volume = 0, length = 0;
    for (const Skin::Facet& facet : bar.Build().facets)
        for (size_t i = 2; i < facet.corners.size(); ++i)
            volume += glm::dot(facet.corners[0], glm::cross(facet.corners[i - 1], facet.corners[i])) / 6;
    for (size_t i = 1; i < bar.line.size(); ++i) length += glm::distance(bar.line[i - 1], bar.line[i]);
    EXPECT_GE(volume / length, 18);
}

// A stripe or a door must not show as a dent in what the paint mirrors.
TEST(SmoothHull, KeepsItsRoundnessWhereItIsCarved) {
    Hull hull;
    hull.isSmooth = true;
    hull.side = {{50, 0}, {50, 40}, {-50, 40}, {-50, 0}};
    hull.widths = Curve::Linear({{0, 20}, {10, 22}, {30, 22}, {40, 20}});
    hull.carvings = {{.circle = {0, 20, 8}, .color = *Surface::Parse("lamp")}};
    Mesh mesh;
    hull.Build().AddTo(mesh);
    int glowing = 0;
    for (const Vertex& vertex : mesh.vertices) {
        if (vertex.normal.x < 0.9f || vertex.position.y < 10 || vertex.position.y > 30) continue;
        EXPECT_NEAR(vertex.normal.y, (vertex.position.y - 20) / 100, 0.005f) << vertex.position.y;
        glowing += vertex.uv1.x == float(Surface::Finish::Glow);
    }
    EXPECT_GE(glowing, 18);
}

TEST(Models, AllAreWholeMeshes) {
    std::filesystem::path folder = Assets::Path("models");
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (entry.path().extension() != ".xml") continue;
        std::string file =
            "models/" + std::filesystem::relative(entry.path(), folder).replace_extension().string();
        for (std::string name : Assets::Names(file)) {
            if (name.ends_with('#')) name.pop_back();
            auto mesh = Assets::Load<Mesh>(name);
            EXPECT_GE(mesh->indices.size(), 6u) << name;
            for (const Vertex& vertex : mesh->vertices)
                ASSERT_TRUE(IsFinite(vertex.position) && std::abs(glm::length(vertex.normal) - 1) < 0.01f)
                    << name;
        }
    }
}
