#include "engine/scene/Lifecycle.h"
#include "engine/core/Log.h"
#include "engine/scene/Broadcast.h"
#include "engine/scene/SceneClass.h"
#include "engine/scene/SceneEvent.h"
#include "engine/scene/motion/Tween.h"
#include "tests/EngineTest.h"

static std::vector<std::string> calls;

class IGreeted {
public:
    virtual ~IGreeted() = default;
    virtual void OnGreeted(int times) = 0;
};

class Witness : public Component, public IGreeted {
public:
    void OnCreated() override {
        Note("created");
        if (destroysItself) object->Destroy();
    }
    void OnEnabled() override { Note("enabled"); }
    void OnDisabled() override { Note(object->IsActive() ? "disabled" : "disabled, inactive"); }
    void OnStarted() override { Note("started"); }
    void OnUpdate() override { ++updates; }
    void OnDestroyed() override { Note(friendly ? "destroyed with " + friendly->label : "destroyed"); }
    void OnLowMemory() override { Note("told"); }
    void OnGreeted(int times) override { greetings += times; }
    void Greet(int times) { greetings += times; }
    void Fail() { throw Error("on purpose"); }

    int updates = 0, greetings = 0;
    std::string label;
    bool destroysItself = false;
    Ref<Witness> friendly;
    std::vector<Ref<Object>> things;
    SceneEvent onPress;

private:
    void Note(const std::string& what) { calls.push_back(label + " " + what); }

    SCENE_FIELDS(label, destroysItself, friendly, things, onPress)
    SCENE_OPERATIONS(Greet, Fail)
};
REGISTER_COMPONENT(Witness);

class EarlyWitness : public Witness {
public:
    static constexpr int CallbackOrder = -1;
};
REGISTER_COMPONENT(EarlyWitness, Witness);

class LifecycleTest : public EngineTest {
protected:
    LifecycleTest() { calls.clear(); }
    std::vector<std::string> Take() { return std::exchange(calls, {}); }
};

using Calls = std::vector<std::string>;

TEST_F(LifecycleTest, CallbacksComeInOrder) {
    Object& root = Place(R"(<template><object name="root">
        <Witness label="a"/><object name="child"><EarlyWitness label="b"/></object>
        <object name="off" active="false"><Witness label="c"/></object></object></template>)");
    EXPECT_EQ(Take(), (Calls{"b created", "a created", "b enabled", "a enabled"}));
    Frames(1);
    EXPECT_EQ(Take(), (Calls{"b started", "a started"}));
    root.Find("off")->SetActive(true);
    EXPECT_EQ(Take(), (Calls{"c created", "c enabled"}));
    root.SetActive(false);
    EXPECT_EQ(Take(), (Calls{"b disabled", "a disabled, inactive", "c disabled"}));
    root.Get<Witness>()->SetEnabled(false);
    root.SetActive(true);
    EXPECT_EQ(Take(), (Calls{"b enabled", "c enabled"}));
    root.Destroy();
    EXPECT_TRUE(Take().empty());
    Frames(1);
    EXPECT_EQ(Take(), (Calls{"b disabled", "c disabled", "b destroyed", "a destroyed", "c destroyed"}));
}

TEST_F(LifecycleTest, WhatComesUpInTheMiddleOfAFrameHasStartedBeforeItIsDrawn) {
    Object& root =
        Place(R"(<template><object name="root" active="false"><Witness label="a"/></object></template>)");
    Object& clock = Object::Create("clock");
    Tweens::Call(&clock, 0, [&] { root.SetActive(true); });
    Frames(1);
    EXPECT_EQ(Take(), (Calls{"a created", "a enabled", "a started"}));
}

TEST_F(LifecycleTest, TheDeadReadAsNoneButReachEachOther) {
    Object& root = Place(R"(<template><object name="root">
        <object name="one"><Witness label="a" friendly="two"/></object>
        <object name="two"><Witness label="b"/></object></object></template>)");
    Ref<Object> reference = &root;
    Ref<Witness> witness = root.Find("one")->Get<Witness>();
    root.Destroy();
    EXPECT_FALSE(reference);
    EXPECT_THROW((void)witness->label, Error);
    EXPECT_FALSE(root.IsActiveInScene());
    Object::Create("meanwhile").DestroyNow();
    Take();
    Frames(1);
    EXPECT_EQ(calls.at(2), "a destroyed with b");
}

TEST_F(LifecycleTest, AnObjectMayDestroyItselfWhileItIsCreated) {
    Place(R"(<template><object name="root"><Witness label="a" destroysItself="true"/></object></template>)");
    Frames(2);
    EXPECT_EQ(calls, (Calls{"a created", "a destroyed"}));
}

class Tidier : public Component {
public:
    void OnLowMemory() override { own->Destroy(); }
    void OnDestroyed() override {
        if (own) own->Destroy();
    }
    Ref<Object> own;
};
REGISTER_COMPONENT(Tidier);

TEST_F(LifecycleTest, WhatDiesWithItsOwnerMayBeDestroyedByIt) {
    Object& owned = Place(R"(<template><object name="owned"><Witness label="a"/></object></template>)");
    Object::Create("owner").Add<Tidier>().own = &owned;
    Take();
    Loop::Quit();
    EXPECT_EQ(calls, (Calls{"a disabled", "a destroyed"}));
}

TEST_F(LifecycleTest, WhatAnEarlierListenerHasDestroyedHearsNoMore) {
    Object& root = Place(R"(<template><object name="root"><Tidier/>
        <object name="owned"><Witness label="a"/></object></object></template>)");
    root.Get<Tidier>()->own = root.Find("owned");
    Take();
    Lifecycle::TellAll(&Component::OnLowMemory);
    EXPECT_TRUE(calls.empty());
}

TEST_F(LifecycleTest, CopiesReferToTheirOwnParts) {
    Object& outside = Object::Create("outside");
    Object& root =
        Place(R"xml(<template><object name="root"><Witness id="w" label="a" friendly="w" things="inner root">
        <onPress call="w.Greet(2)"/><onPress call="inner.Greet"/></Witness>
        <object name="inner"><Witness label="b"/></object></object></template>)xml");
    root.Get<Witness>()->things.emplace_back(&outside);
    Object& copy = root.Copy();
    Witness* witness = copy.Get<Witness>();
    EXPECT_EQ(witness->friendly, witness);
    EXPECT_EQ(witness->things, (std::vector<Ref<Object>>{copy.Find("inner"), &copy, &outside}));
    witness->onPress.Raise(5);
    EXPECT_EQ(witness->greetings, 2);
    EXPECT_EQ(copy.Find("inner")->Get<Witness>()->greetings, 5);
    EXPECT_EQ(root.Get<Witness>()->greetings, 0);
}

TEST_F(LifecycleTest, TheRootsOfASceneReferToEachOther) {
    Object::CopyAll(
        Template::Parse(R"(<template><object name="first"><Witness label="a" friendly="second"/></object>
        <object name="second"><Witness label="b"/></object></template>)")
            ->roots);
    Witness& first = *Object::FindAnywhere("first")->Get<Witness>();
    EXPECT_EQ(first.friendly, Object::FindAnywhere("second")->Get<Witness>());
}

TEST_F(LifecycleTest, BroadcastsReachActiveObjectsUnlessAsked) {
    Object& root = Place(R"(<template><object name="root"><Witness enabled="false"/>
        <object name="off" active="false"><Witness/></object></object></template>)");
    Broadcast(&IGreeted::OnGreeted, false, 1);
    Broadcast(&IGreeted::OnGreeted, true, 10);
    EXPECT_EQ(root.Get<Witness>()->greetings, 11);
    EXPECT_EQ(root.Find("off")->Get<Witness>()->greetings, 10);
}

TEST_F(LifecycleTest, AFaultyFileReportsAllItsFaults) {
    try {
        Template::Parse(
            R"(<template><object name="root"><Witness friendly="nobody" label="x" colour="red" key="x"/>
            <object name="child"><Witness friendly="root/x" things="root ghost"/></object>
            <Withness/></object></template>)",
            "menu.xml");
        FAIL();
    } catch (const Error& error) {
        std::string text = error.what();
        for (const char* fault : {"menu.xml:3: root: there is no component Withness",
                                  "menu.xml:1: root (Witness).friendly: there is no part \"nobody\"",
                                  "menu.xml:1: root (Witness): no such field: colour key",
                                  "menu.xml:2: child (Witness).friendly: there is no part \"root/x\"",
                                  "menu.xml:2: child (Witness).things: there is no part \"ghost\""})
            EXPECT_NE(text.find(fault), std::string::npos) << fault << "\nin" << text;
    }
}

TEST_F(LifecycleTest, RectanglesFollowTheirParents) {
    Object& root = Place(R"(<template><object name="root" size="200 100">
        <object name="child" anchor="top-stretch" at="0 -5" size="-20 10"/></object></template>)");
    RectTransform& child = root.Find("child")->GetRect();
    EXPECT_EQ(child.Size(), Vec2(180, 10));
    EXPECT_EQ(root.Find("child")->transform.LocalPosition(), Vec3(0, 45, 0));
    root.GetRect().SetSize({400, 300});
    EXPECT_EQ(child.Size(), Vec2(380, 10));
    EXPECT_EQ(root.Find("child")->transform.LocalPosition(), Vec3(0, 145, 0));
    root.Find("child")->transform.SetLocalPosition({7, 100, 0});
    EXPECT_EQ(child.AnchoredPosition(), Vec2(7, -50));
}
