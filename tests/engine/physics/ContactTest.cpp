#include "tests/engine/physics/PhysicsTest.h"

class ContactTest : public PhysicsTest {
protected:
    Object& PutGate() {
        return Put(
            R"(<object name="Gate" pos="0 0 10"><BoxCollider isTrigger="true" size="10 10 3"/><Toucher/></object>)");
    }
    // Three shapes on one child, driving forward.
    Object& PutCar() {
        Object& car = Put(R"(<object name="Car"><RigidBody usesGravity="false"/><Toucher/>
            <object name="Colliders"><object name="Body"><BoxCollider size="2 1 6"/><BoxCollider center="0 1 0"/>
            <SphereCollider center="0 0 3"/></object></object></object>)");
        car.Get<RigidBody>()->SetVelocity({0, 0, 20});
        return car;
    }
};

TEST_F(ContactTest, ACarOfThreeShapesPassesAGateOnce) {
    Object &gate = PutGate(), &car = PutCar();
    Pass(0.5);
    EXPECT_EQ(gate.Get<Toucher>()->notes, Notes{"in Body"});
    EXPECT_GT(gate.Get<Toucher>()->stays, 5);
    Pass(1);
    EXPECT_EQ(gate.Get<Toucher>()->notes, (Notes{"in Body", "out Body"}));
    EXPECT_EQ(car.Get<Toucher>()->notes, (Notes{"in Gate", "out Gate"}));
    EXPECT_NEAR(car.Get<RigidBody>()->Velocity().z, 20, 1e-3f);
}

TEST_F(ContactTest, AGateThatGoesLetsOut) {
    for (bool isDestroyed : {false, true}) {
        Object &gate = PutGate(), &car = PutCar();
        Pass(0.5);
        if (isDestroyed)
            gate.Destroy();
        else
            gate.SetActive(false);
        Frames(1);
        EXPECT_EQ(car.Get<Toucher>()->notes, (Notes{"in Gate", "out Gate"}));
        car.Destroy();
        Frames(1);
    }
}

TEST_F(ContactTest, CallbacksMayDestroyMoveAndCreateBodies) {
    PutGround();
    std::vector<Object*> crates;
    for (int i = 0; i < 4; ++i) {
        crates.push_back(&Put(R"(<object name="crate" pos=")" + std::to_string(i * 3) +
                              R"( 2 0"><RigidBody/><BoxCollider/><Toucher/></object>)"));
    }
    Ref<Object> own = crates[0], immediate = crates[1];
    crates[0]->Get<Toucher>()->answer = [&](Object&) { own->Destroy(); };
    crates[1]->Get<Toucher>()->answer = [&](Object&) { immediate->DestroyNow(); };
    crates[2]->Get<Toucher>()->answer = [&](Object&) { crates[2]->transform.SetPosition({6, 20, 0}); };
    Ref<Object> made;
    crates[3]->Get<Toucher>()->answer = [&](Object&) {
        if (!made) made = &Put(R"(<object pos="9 4 0"><RigidBody/><BoxCollider/></object>)");
    };
    Pass(1.2);
    EXPECT_FALSE(own);
    EXPECT_FALSE(immediate);
    EXPECT_GT(crates[2]->transform.Position().y, 5);
    ASSERT_TRUE(made);
    Pass(4);
    EXPECT_NEAR(made->transform.Position().y, 1.5f, 0.1f);
}

TEST_F(ContactTest, ACallbackMayEndTheScene) {
    std::vector<Ref<Object>> all = {&PutGround()};
    for (int i = 0; i < 3; ++i)
        all.push_back(&Put(R"(<object pos=")" + std::to_string(i * 3) +
                           R"( 2 0"><RigidBody/><BoxCollider/><Toucher/></object>)"));
    all[1]->Get<Toucher>()->answer = [&](Object&) {
        for (auto& object : all) object->DestroyNow();
    };
    Pass(2);
    EXPECT_FALSE(all[3]);
    Object& crate = Put(R"(<object pos="0 9 0"><RigidBody/><BoxCollider/></object>)");
    Pass(1);
    EXPECT_LT(crate.transform.Position().y, 5);
}
