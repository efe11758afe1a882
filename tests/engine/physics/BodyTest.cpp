#include "engine/core/Log.h"
#include "engine/physics/colliders/BoxCollider.h"
#include "engine/physics/colliders/MeshCollider.h"
#include "engine/render/MeshRenderer.h"
#include "tests/engine/physics/PhysicsTest.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(Toucher);

class BodyTest : public PhysicsTest {};

TEST_F(BodyTest, FallsLiesDownAndWakesWhenCodeMovesIt) {
    PutGround();
    Object& crate =
        Put(R"(<object pos="0 3 0"><RigidBody/><BoxCollider center="0 0.5 0"/><Toucher/></object>)");
    RigidBody& body = *crate.Get<RigidBody>();
    Pass(5);
    EXPECT_NEAR(crate.transform.Position().y, 0, 0.02f);
    EXPECT_TRUE(body.IsAsleep());
    EXPECT_EQ(crate.Get<Toucher>()->notes, Notes{"hit Ground"});
    EXPECT_NEAR(crate.Get<Toucher>()->hardest, std::sqrt(2 * 9.81f * 3), 0.3f);
    EXPECT_GT(crate.Get<Toucher>()->normal.y, 0.99f);

    body.SetVelocity({2, 0, 0});
    crate.transform.SetPosition({0, 50, 0});
    Pass(0.5);
    EXPECT_NEAR(crate.transform.Position().x, 1, 0.1f);
    EXPECT_LT(crate.transform.Position().y, 49.5f);
}

TEST_F(BodyTest, SceneryThatMovesPushesWhatSleepsInItsWay) {
    PutGround();
    Object& crate = Put(R"(<object><RigidBody/><BoxCollider center="0 0.5 0"/></object>)");
    Transform& gate = Put(R"(<object pos="-3 0 0"><BoxCollider size="1 4 4"/></object>)").transform;
    Pass(5);
    EXPECT_TRUE(crate.Get<RigidBody>()->IsAsleep());
    for (int frame = 0; frame < 4 * 60; ++frame, Frames(1)) gate.SetPosition(gate.Position() + Right / 60.0f);
    EXPECT_NEAR(crate.transform.Position().x, gate.Position().x + 1, 0.2f);
}

TEST_F(BodyTest, RefusesWhatIsNoNumberAndNeverWeighsNothing) {
    Object& crate = Put(R"(<object><RigidBody mass="0" usesGravity="false"/><BoxCollider/></object>)");
    RigidBody& body = *crate.Get<RigidBody>();
    int lines = 0;
    Log::OnMessage().Add(&body, [&](const Log::Message&) { ++lines; });
    Frames(2);
    EXPECT_GT(body.Mass(), 0);
    body.SetMass(-5);
    EXPECT_GT(body.Mass(), 0);
    float none = std::nanf("");
    body.SetVelocity({none, 0, 0});
    body.AddForce({0, INFINITY, 0});
    body.AddTorque(Vec3(none));
    body.SetMass(none);
    body.SetAngularVelocity(Vec3(none));
    EXPECT_EQ(lines, 5);
    crate.transform.SetPosition(Vec3(none));
    Frames(3);
    EXPECT_EQ(lines, 6);
    EXPECT_EQ(crate.transform.Position(), Vec3(0));
}

TEST_F(BodyTest, ForcesPushForOneStepAndVelocityChangesAtOnce) {
    Object& crate = Put(R"(<object><RigidBody mass="4" usesGravity="false"/><BoxCollider/></object>)");
    RigidBody& body = *crate.Get<RigidBody>();
    body.AddForce({0, 0, 400});
    Pass(1);
    EXPECT_NEAR(body.Velocity().z, 400 / 4 * 0.02f, 1e-4f);
    body.AddVelocity({1, 0, 0});
    EXPECT_FLOAT_EQ(body.Velocity().x, 1);
    body.SetAngularVelocity({0, 45, 0});
    float turned = 0;
    for (int frame = 0; frame < 30; ++frame) {
        float before = crate.transform.EulerAngles().y;
        Frames(1);
        turned += std::fmod(crate.transform.EulerAngles().y - before + 720, 360.0f);
    }
    EXPECT_NEAR(turned, 45 * Degrees * 0.5f, 60);
}

TEST_F(BodyTest, RaysHitEveryShapeAtItsSize) {
    struct Case {
        const char* object;
        Vec3 from, direction;
        float distance; // 0: no hit
        Vec3 normal{0, 0, 0};
    };
    const char* triangle = R"(<object pos="0 1 0" scale="2 2 2"><MeshCollider/></object>)";
    // The hull alone reaches up to the last point.
    auto mesh = MakeMesh({{-1, 0, -1}, {-1, 0, 1}, {1, 0, 1}, {-0.5f, 2, 0.5f}}, {0, 1, 2});
    const Case cases[] = {
        {R"(<object scale="2 1 1"><BoxCollider/></object>)", {5, 0, 0}, {-1, 0, 0}, 4, {1, 0, 0}},
        {R"(<object rot="0 90 0" scale="2 1 1"><BoxCollider/></object>)",
         {5, 0, 0},
         {-1, 0, 0},
         4.5f,
         {1, 0, 0}},
        {R"(<object scale="-1 1 1"><BoxCollider center="3 0 0"/></object>)",
         {-10, 0, 0},
         {1, 0, 0},
         6.5f,
         {-1, 0, 0}},
        {R"(<object><BoxCollider/></object>)", {0, 0, 0}, {1, 0, 0}, 0},
        {R"(<object scale="2 2 2"><SphereCollider radius="1"/></object>)",
         {0, 5, 0},
         {0, -3, 0},
         3,
         {0, 1, 0}},
        {R"(<object><CapsuleCollider radius="1" height="6"/></object>)", {0, 8, 0}, {0, -1, 0}, 5, {0, 1, 0}},
        {R"(<object><CapsuleCollider radius="1" height="6"/></object>)",
         {4, 1.5f, 0},
         {-1, 0, 0},
         3,
         {1, 0, 0}},
        {triangle, {-0.5f, 4, 0.5f}, {0, -1, 0}, 3, {0, 1, 0}},
        {triangle, {-0.5f, -4, 0.5f}, {0, 1, 0}, 5, {0, -1, 0}},
        {triangle, {1.5f, 4, -1.5f}, {0, -1, 0}, 0},
        {R"(<object><MeshCollider isConvex="true"/></object>)", {-0.5f, 5, 0.5f}, {0, -1, 0}, 3},
        {R"(<object layer="5"><BoxCollider/></object>)", {5, 0, 0}, {-1, 0, 0}, 0},
        {R"(<object><BoxCollider isTrigger="true"/></object>)", {5, 0, 0}, {-1, 0, 0}, 0}};
    for (const Case& test : cases) {
        Object& object = Put(test.object);
        if (auto* collider = object.Get<MeshCollider>()) collider->SetMesh(mesh);
        auto hit = Physics::Cast({.from = test.from, .direction = test.direction, .length = 9, .layers = 1});
        EXPECT_EQ(hit.has_value(), test.distance > 0) << test.object;
        if (hit) {
            EXPECT_NEAR(hit->distance, test.distance, 1e-3f) << test.object;
            EXPECT_EQ(hit->collider->object, &object);
            if (test.normal != Vec3(0)) EXPECT_GT(glm::dot(hit->normal, test.normal), 0.999f) << test.object;
        }
        object.DestroyNow();
        Frames(1);
    }
}

TEST_F(BodyTest, ABoxWithoutASizeFitsWhatIsShown) {
    Object& object = Object::Create("shown");
    object.Add<MeshRenderer>().SetMesh(MakeMesh({{1, 0, -2}, {1, 3, 2}, {4, 0, 2}}, {0, 1, 2}));
    Bounds box = object.Add<BoxCollider>().GetBox();
    EXPECT_EQ(box.Min(), Vec3(1, 0, -2));
    EXPECT_EQ(box.Max(), Vec3(4, 3, 2));
}

TEST_F(BodyTest, OnlySceneryStopsThrownParts) {
    PutGround();
    Object& crate =
        Put(R"(<object pos="0 2 0"><RigidBody isKinematic="true"/><BoxCollider size="6 1 6"/></object>)");
    Object& part = Put(R"(<object pos="0 5 0" layer="17"><RigidBody/><BoxCollider/></object>)");
    Object& prop = Put(R"(<object pos="1.5 5 0" layer="14"><RigidBody/><BoxCollider/></object>)");
    Pass(3);
    EXPECT_NEAR(part.transform.Position().y, 0.5f, 0.02f);
    EXPECT_NEAR(prop.transform.Position().y, 3, 0.02f);
    EXPECT_EQ(crate.transform.Position().y, 2);
}

TEST_F(BodyTest, AKinematicBodyThatMovesCarriesWhatLiesOnIt) {
    Object& truck = Put(R"(<object><RigidBody isKinematic="true"/><BoxCollider size="4 1 4"/></object>)");
    Object& bag = Put(R"(<object pos="0 1 0"><RigidBody/><BoxCollider/></object>)");
    Pass(1);
    for (int i = 0; i < 100; ++i) {
        truck.Get<RigidBody>()->MoveTo(truck.transform.Position() + Vec3(0.02f, 0, 0));
        Loop::Frame(Clock::StepLength());
    }
    EXPECT_NEAR(truck.transform.Position().x, 2, 1e-3f);
    EXPECT_NEAR(bag.transform.Position().x, truck.transform.Position().x, 0.2f);
}

TEST_F(BodyTest, CollidersFollowWhoeverTheirParentIs) {
    PutGround();
    Object& body = Put(R"(<object name="body" pos="0 5 0"><RigidBody/></object>)");
    Object& box = Put(R"(<object name="box" pos="0 5 0"><BoxCollider/></object>)");
    Frames(2);
    EXPECT_EQ(box.Get<Collider>()->Body(), nullptr);
    box.SetParent(&body);
    EXPECT_EQ(box.Get<Collider>()->Body(), body.Get<RigidBody>());
    Pass(3);
    EXPECT_NEAR(body.transform.Position().y, 0.5f, 0.02f);
    box.SetParent(nullptr);
    Pass(1);
    EXPECT_LT(body.transform.Position().y, -1) << "nothing holds it any more";
    EXPECT_NEAR(box.transform.Position().y, 0.5f, 0.02f);
}
