#include "engine/physics/Physics.h"
#include "engine/splines/SplineFollower.h"
#include "engine/splines/SplineProjector.h"
#include "engine/splines/SplineRoad.h"
#include "tests/EngineTest.h"
#include <glm/geometric.hpp>

class SplineTest : public EngineTest {
protected:
    Spline& Circle(float radius) {
        std::vector<Vec3> points;
        for (int i = 0; i < 8; ++i) points.push_back(Euler({0, float(i) * 45, 0}) * Vec3(0, 0, radius));
        Spline& spline = Object::Create("circle").Add<Spline>();
        spline.SetPoints(points, true);
        return spline;
    }
    Spline& Line(std::vector<Vec3> points) {
        Spline& spline = Object::Create("line").Add<Spline>();
        spline.SetPoints(std::move(points), false);
        return spline;
    }
};

TEST_F(SplineTest, PercentsAreSharesOfTheLength) {
    // Unevenly spaced points, in a place that is turned and stretched.
    Spline& spline = Line({{0, 0, 0}, {0, 0, 1}, {5, 0, 10}, {30, 2, 12}, {31, 2, 12}});
    spline.GetTransform().SetLocalPosition({100, 10, 0});
    spline.GetTransform().SetLocalEuler({0, 90, 0});
    spline.GetTransform().SetLocalScale(2);
    EXPECT_EQ(spline.PositionAt(0), spline.WorldPoints().front());
    EXPECT_LT(glm::distance(spline.PositionAt(1), spline.WorldPoints().back()), 1e-4f);
    float piece = spline.Length() / 200;
    for (int i = 0; i < 200; ++i) {
        double from = i / 200.0, to = (i + 1) / 200.0;
        EXPECT_NEAR(glm::distance(spline.PositionAt(from), spline.PositionAt(to)), piece, piece * 0.03f) << i;
        EXPECT_NEAR(spline.PercentAt(spline.DistanceAt(from)), from, 1e-9);
    }
}

TEST_F(SplineTest, ACircleIsRoundAndProjectsItsOwnPoints) {
    Spline& spline = Circle(50);
    EXPECT_NEAR(spline.Length(), 2 * Pi * 50, 1);
    for (double percent = 0.01; percent < 1; percent += 0.037) {
        SplineSample place = spline.At(percent);
        EXPECT_NEAR(glm::length(place.position), 50, 0.1f);
        EXPECT_NEAR(glm::dot(place.direction, Normalized(place.position)), 0, 0.01f);
        EXPECT_NEAR(spline.Project(place.position * 1.2f + Vec3(0, 3, 0)), percent, 1e-3);
    }
}

TEST_F(SplineTest, ProjectionsStopExactlyAtTheEndsOfTheirRange) {
    Spline& spline = Circle(50);
    Vec3 point = spline.PositionAt(0.5);
    EXPECT_EQ(spline.Project(point, 0.1, 0.3), 0.3);
    EXPECT_EQ(spline.Project(point, 0.7, 0.9), 0.7);
    EXPECT_EQ(spline.Project(spline.PositionAt(0.05), 0.8, 1), 1);
    EXPECT_EQ(spline.Project(spline.PositionAt(0.95), 0, 0.2), 0);
    EXPECT_NEAR(spline.Project(spline.PositionAt(0.02), 0.9, 0.1), 0.02, 1e-3);
    EXPECT_NEAR(spline.Project(spline.PositionAt(0.97), 0.9, 0.1), 0.97, 1e-3);
}

TEST_F(SplineTest, SurvivesFewPoints) {
    for (int count = 0; count <= 2; ++count)
        for (bool isClosed : {false, true}) {
            std::vector<Vec3> points;
            for (int i = 0; i < count; ++i) points.push_back({0, 0, float(i) * 10});
            Spline& spline = Object::Create("short").Add<Spline>();
            spline.SetPoints(points, isClosed);
            SplineSample middle = spline.At(0.5);
            EXPECT_TRUE(IsFinite(middle.position) && IsFinite(middle.rotation));
            EXPECT_FLOAT_EQ(spline.Length(), count < 2 ? 0 : isClosed ? 20 : 10);
            EXPECT_TRUE(std::isfinite(spline.Project({1, 1, 4})));
        }
}

TEST_F(SplineTest, AFollowerKeepsItsPercentAndLoops) {
    Object& car = Object::Create("car");
    auto& follower = car.Add<SplineFollower>();
    follower.SetSpline(&Circle(50));
    follower.SetPercent(0.9);
    EXPECT_EQ(follower.Percent(), 0.9);
    EXPECT_LT(glm::distance(car.transform.Position(), follower.Result().position), 1e-4f);
    follower.SetOffset(3);
    EXPECT_NEAR(glm::length(car.transform.Position()), 47, 0.1f) << "to the right, which lies inside";
    follower.Move(follower.GetSpline()->Length() * 0.2f);
    EXPECT_NEAR(follower.Percent(), 0.1, 1e-6);
    follower.loops = false;
    follower.Move(1000);
    EXPECT_EQ(follower.Percent(), 1);
    follower.SetPercent(0);
    follower.movesItself = true;
    follower.speed = 10;
    Pass(2);
    EXPECT_NEAR(follower.GetSpline()->DistanceAt(follower.Percent()), 20, 0.5);
}

TEST_F(SplineTest, ARoadIsLaidAlongItAndIsSolid) {
    Place(R"(<template><object><Spline id="way" isClosed="true" points="0 0 50 | 50 0 0 | 0 5 -50 | -50 0 0"/>
        <object name="road"><SplineRoad spline="way" outline="-4 0 | 4 0"/></object></object></template>)");
    Object& road = *Object::FindAnywhere("road");
    auto& spline = *road.Parent()->Get<Spline>();
    auto& vertices = road.Get<SplineRoad>()->GetMesh()->vertices;
    for (const Vertex& vertex : vertices) EXPECT_GT(vertex.normal.y, 0.9f);
    EXPECT_FLOAT_EQ(vertices.back().uv.y, std::round(vertices.back().uv.y));
    Frames(2);
    for (double percent = 0; percent < 1; percent += 0.01) {
        SplineSample place = spline.At(percent);
        for (float side : {-3.8f, 0.0f, 3.8f, 4.3f}) {
            Vec3 from = place.position + place.rotation * Vec3(side, 2, 0);
            auto hit = Physics::Cast({.from = from, .direction = {0, -1, 0}, .length = 5});
            ASSERT_EQ(hit.has_value(), side < 4) << percent << " " << side;
            if (hit) EXPECT_NEAR(hit->distance, 2, 0.1f);
        }
    }
}

TEST_F(SplineTest, AProjectorPutsItsTargetOnTheNearestPlace) {
    Spline& spline = Circle(50);
    Object& root = Place(R"(<template><object pos="60 1 0"><SplineProjector target="nearest"/>
        <object name="nearest"/></object></template>)");
    auto& projector = *root.Get<SplineProjector>();
    projector.SetSpline(&spline);
    projector.ComputeNow();
    EXPECT_NEAR(projector.Percent(), 0.25, 1e-3);
    EXPECT_LT(glm::distance(projector.Target()->transform.Position(), Vec3(50, 0, 0)), 0.1f);
    projector.SetPercent(0.5);
    EXPECT_EQ(projector.Percent(), 0.5);
    EXPECT_LT(glm::distance(projector.Target()->transform.Position(), Vec3(0, 0, -50)), 0.1f);
}
