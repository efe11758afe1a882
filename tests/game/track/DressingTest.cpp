#include "engine/physics/Physics.h"
#include "engine/splines/Spline.h"
#include "game/track/Course.h"
#include "game/track/props/loose/DizivUzerPhysicProp.h"
#include "game/track/scenery/Plots.h"
#include "tests/game/track/OnTrackTest.h"
#include <glm/geometric.hpp>
#include <set>

class DressingTest : public OnTrackTest, public testing::WithParamInterface<const char*> {
protected:
    static const Course& Road() { return *Race().currentLevelObj->Get<Course>(); }
    static Course::Slice Beside(const Vec3& place) { return Road().At(Road().Road().Project(place)); }
};
INSTANTIATE_TEST_SUITE_P(Tracks, DressingTest, testing::Values("city0", "onboard0", "offroad2", "sport0"));

TEST_P(DressingTest, LoosePropsStandOnTheGroundBetweenRoadAndWalls) {
    Open(GetParam());
    std::set<ObstacleType> kinds;
    for (auto* prop : AllOnTrack<DizivUzerPhysicProp>()) {
        if (prop->object->name.starts_with("Bag")) continue; // on their belt
        kinds.insert(prop->obstacleType);
        Vec3 place = prop->GetTransform().Position();
        Course::Slice slice = Beside(place);
        float fromEdge = std::abs(glm::dot(place - slice.middle, slice.right)) - slice.halfWidth;
        EXPECT_GT(fromEdge, 0.5f);
        EXPECT_LT(fromEdge, 3.5f);
        auto ground = Physics::Cast({.from = place + Up, .direction = -Up, .length = 3});
        EXPECT_NEAR(ground ? ground->distance : 0, 1, 0.06f) << prop->object->Parent()->name;
        EXPECT_FALSE(prop->Get<RigidBody>()->IsEnabled());
    }
    EXPECT_GE(kinds.size(), 5u);
}

TEST_P(DressingTest, ChevronsPointTheWayInBothDirections) {
    for (bool reversed : {false, true}) {
        Open(GetParam(), TrackVariant::Normal, reversed);
        const Object& signs = *Object::FindAnywhere("Signs");
        EXPECT_GT(signs.ChildCount(), 20);
        for (const Object* sign : signs.Children()) {
            Course::Slice slice = Beside(sign->transform.Position());
            Vec3 pointing = Normalized(sign->transform.Matrix()[0]);
            EXPECT_NEAR(glm::dot(pointing, glm::cross(slice.right, Up)), reversed ? -1 : 1, 0.05f);
        }
    }
}

TEST(Plot, TurnedOnesOverlapOnlyWhereTheyReallyDo) {
    Plot square{{0, 0}, {1, 1}};
    auto diamond = [](float at) { return Plot{{at, at}, {1, 1}, glm::normalize(Vec2(1, 1))}; };
    EXPECT_TRUE(square.Overlaps(diamond(1.6f)));
    EXPECT_FALSE(square.Overlaps(diamond(1.8f))); // though the boxes around them do
    EXPECT_NEAR(diamond(0).DistanceTo({3, 0}), 3 - std::sqrt(2.0f), 1e-4f);
}
