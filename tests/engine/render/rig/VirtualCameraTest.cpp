#include "engine/render/rig/VirtualCamera.h"
#include "engine/render/rig/DollyCart.h"
#include "engine/render/rig/TargetGroup.h"
#include "tests/EngineTest.h"
#include <algorithm>
#include <glm/geometric.hpp>

class VirtualCameraTest : public EngineTest {
protected:
    // Where a point shows in the picture: 0..1 from the lower left corner.
    static Vec2 OnScreen(const CameraPose& pose, float aspect, const Vec3& point) {
        Vec3 place = glm::inverse(pose.rotation) * (point - pose.position);
        EXPECT_GT(place.z, 0);
        float slope = std::tan(pose.fieldOfView / 2 * Radians);
        return {0.5f + place.x / place.z / slope / aspect / 2, 0.5f + place.y / place.z / slope / 2};
    }
    static void ExpectNear(Vec2 a, Vec2 b, float most) {
        EXPECT_LT(glm::distance(a, b), most) << a.x << " " << a.y << " / " << b.x << " " << b.y;
    }
};

TEST_F(VirtualCameraTest, TheWholeGroupIsInThePicture) {
    Object& root = Place(R"(<template><object name="root">
        <object name="a" pos="0 0 0"/><object name="b" pos="4 1 2"/><object name="gone" pos="90 0 0"/>
        <TargetGroup id="group"><targets object="a" radius="0.5"/><targets object="b" radius="1"/>
        <targets object="gone" weight="0"/></TargetGroup>
        <object name="camera" pos="-3 6 -12"><VirtualCamera group="group"/></object></object></template>)");
    VirtualCamera& camera = *root.Find("camera")->Get<VirtualCamera>();
    Vec3 middle(2, 0.5f, 1);
    for (float aspect : {0.56f, 1.0f, 2.0f}) {
        CameraPose pose = camera.Pose(aspect);
        ExpectNear(OnScreen(pose, aspect, middle), {0.5f, 0.5f}, 0.01f);
        float widest = 0;
        for (auto& target : root.Get<TargetGroup>()->targets) {
            if (target.weight == 0) continue;
            for (const Vec3& side : {Right, -Right, Up, -Up}) {
                Vec3 edge = target.object->transform.Position() + pose.rotation * side * target.radius;
                Vec2 place = glm::abs(OnScreen(pose, aspect, edge) - 0.5f) * 2.0f;
                widest = std::max({widest, place.x, place.y});
            }
        }
        EXPECT_NEAR(widest, 1, 0.02f) << aspect;
        camera.screenX = 0.7f;
        ExpectNear(OnScreen(camera.Pose(aspect), aspect, middle), {0.7f, 0.5f}, 0.01f);
        camera.screenX = 0.5f;
    }
    float whole = camera.Pose(4).fieldOfView;
    camera.softZoneHeight = 0.5f;
    EXPECT_NEAR(std::tan(camera.Pose(4).fieldOfView / 2 * Radians), 2 * std::tan(whole / 2 * Radians), 0.01f);
    root.Find("a")->Destroy();
    root.Find("b")->Destroy();
    EXPECT_EQ(camera.Pose(1).rotation, NoRotation);
}

TEST_F(VirtualCameraTest, LooksAtItsTargetAndShakesALittle) {
    Object& root = Place(R"(<template><object name="root"><object name="car" pos="3 0 4"/>
        <VirtualCamera lookAt="car"/></object></template>)");
    VirtualCamera& camera = *root.Get<VirtualCamera>();
    root.Find("car")->transform.SetLocalPosition({0, 0, -7});
    EXPECT_LT(AngleBetween(camera.Pose(1).rotation * Forward, Vec3(0, 0, -1)), 0.1f);
    camera.noise = 2;
    auto lean = [&] { return AngleBetween(camera.Pose(1).rotation * Forward, Vec3(0, 0, -1)); };
    float widest = 0, before = lean();
    for (int i = 0; i < 600; ++i) {
        Frames(1);
        float angle = lean();
        EXPECT_LT(std::abs(angle - before), 0.5f);
        widest = std::max(widest, before = angle);
    }
    EXPECT_GT(widest, 1);
    EXPECT_LT(widest, 3);
}

TEST_F(VirtualCameraTest, TheCartReadsBackWithinItsPath) {
    Object& root = Place(R"(<template><object name="root">
        <DollyCart points="0 0 0 | 1 0 0 | 2 0 1 | 2 0 2 | 1 0 3 | 0 0 2"/></object></template>)");
    DollyCart& cart = *root.Get<DollyCart>();
    const std::pair<float, float> cases[] = {{4, 4},        {-2, 4},         {6, 0},
                                             {-0.5f, 5.5f}, {14.25f, 2.25f}, {-1e-9f, 0}};
    for (auto& [set, read] : cases) {
        cart.SetPosition(set);
        EXPECT_EQ(cart.Position(), read);
    }
    cart.SetPosition(2);
    EXPECT_EQ(root.transform.LocalPosition(), Vec3(2, 0, 1));
    Vec3 before = root.transform.LocalPosition();
    for (float position = 2; position < 9; position += 0.05f) {
        cart.SetPosition(position);
        EXPECT_LT(glm::distance(before, root.transform.LocalPosition()), 0.12f);
        before = root.transform.LocalPosition();
    }
}
