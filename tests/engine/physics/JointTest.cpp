#include "engine/physics/joints/HingeJoint.h"
#include "engine/physics/joints/SixAxisJoint.h"
#include "tests/engine/physics/PhysicsTest.h"
#include <glm/geometric.hpp>

// Two boxes without gravity, one behind the other, held together between them.
class JointTest : public PhysicsTest {
protected:
    JointTest()
        : front(Put(
              R"(<object name="Front"><RigidBody mass="100" usesGravity="false"/><BoxCollider/></object>)")),
          back(Put(
              R"(<object name="Back" pos="0 0 -2"><RigidBody mass="50" usesGravity="false"/><BoxCollider/></object>)")) {
    }

    float Gap() {
        return glm::distance(front.transform.PointToWorld({0, 0, -1}),
                             back.transform.PointToWorld({0, 0, 1}));
    }
    float Yaw() { return DeltaAngle(front.transform.EulerAngles().y, back.transform.EulerAngles().y); }

    Object &front, &back;
};

TEST_F(JointTest, AHingeTurnsAboutItsAxisUpToItsLimitAndBouncesThere) {
    auto& hinge = front.Add<HingeJoint>();
    hinge.anchor = {0, 0, -1};
    hinge.axis = {0, -1, 0};
    hinge.limits = HingeLimits{-45, 45, 1, 1};
    hinge.Connect(*back.Get<RigidBody>());
    Frames(2);
    back.Get<RigidBody>()->SetAngularVelocity({1, 3, 0});
    float widest = 0, widestGap = 0;
    bool cameBack = false;
    for (int i = 0; i < 240; ++i) {
        Frames(1);
        widest = std::max(widest, std::abs(Yaw()));
        widestGap = std::max(widestGap, Gap());
        cameBack |= widest > 40 && std::abs(Yaw()) < 20;
    }
    EXPECT_GT(widest, 40);
    EXPECT_LT(widest, 52);
    EXPECT_TRUE(cameBack);
    EXPECT_LT(widestGap, 0.05f);
    EXPECT_GT(glm::dot(front.transform.Up(), back.transform.Up()), 0.99f);
}

TEST_F(JointTest, ATowBarHoldsWhileCodeTurnsTheCarAndTheLoadChanges) {
    auto& bar = front.Add<SixAxisJoint>();
    bar.anchor = {0, 0, -1};
    bar.turning = {40, 1};
    bar.rolling = {30, 1};
    bar.connectedMassScale = 6;
    bar.Connect(*back.Get<RigidBody>());
    front.Get<RigidBody>()->SetVelocity({0, 0, 10});
    Pass(1);
    EXPECT_EQ(back.Get<RigidBody>()->Mass(), 50);
    EXPECT_NEAR(front.Get<RigidBody>()->Velocity().z, 10 * 100 / (100 + 50 / 6.0f), 0.1f);
    for (int i = 0; i < 60; ++i) {
        front.transform.TurnInWorld(Up, 1.5f);
        back.Get<RigidBody>()->SetMass(50 - float(i) * 0.5f);
        Frames(1);
        ASSERT_LT(Gap(), 0.1f);
        ASSERT_LT(back.Get<RigidBody>()->Speed(), 20);
    }
    Pass(1);
    EXPECT_LT(std::abs(Yaw()), 42);

    back.Destroy();
    Frames(3);
    EXPECT_EQ(front.Get<SixAxisJoint>(), nullptr);
}
