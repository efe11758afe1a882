#include "tests/EngineTest.h"
#include <glm/geometric.hpp>

static void ExpectNear(const Vec3& a, const Vec3& b, float most = 1e-4f) {
    EXPECT_LT(glm::distance(a, b), most)
        << a.x << " " << a.y << " " << a.z << " / " << b.x << " " << b.y << " " << b.z;
}

class TransformTest : public EngineTest {};

TEST_F(TransformTest, AnglesAreReadBackFromTheRotation) {
    ExpectNear(Euler({0, 90, 0}) * Forward, Right);
    ExpectNear(Euler({30, 0, 0}) * Forward, {0, -0.5f, 0.8660254f});
    const std::pair<Vec3, Vec3> cases[] = {{{10, 20, 30}, {10, 20, 30}},
                                           {{100, 0, 0}, {80, 180, 180}},
                                           {{-10, -20, 0}, {350, 340, 0}},
                                           {{90, 50, 0}, {90, 50, 0}}};
    for (auto& [set, read] : cases) ExpectNear(ToEuler(Euler(set)), read, 0.05f);
}

TEST_F(TransformTest, ANewParentKeepsTheWorldPlace) {
    Object& child = Object::Create("child");
    child.transform.SetLocalPosition({1, 2, 3});
    child.transform.SetLocalEuler({0, 30, 0});
    for (Vec3 scale : {Vec3(1), Vec3(0.01f), Vec3(1, 1, 3), Vec3(-1, 1, 1)}) {
        Object& parent = Object::Create("parent");
        parent.transform.SetLocalPosition({5, 10000, 0});
        parent.transform.SetLocalEuler({0, 90, 0});
        parent.transform.SetLocalScale(scale);
        Vec3 position = child.transform.Position(), forward = child.transform.Forward();
        child.SetParent(&parent);
        ExpectNear(child.transform.Position(), position, 0.01f);
        ExpectNear(child.transform.Forward(), forward);
        child.SetParent(nullptr);
        ExpectNear(child.transform.Position(), position, 0.01f);
        ExpectNear(child.transform.Forward(), forward);
    }
}
