#include "engine/animation/Animator.h"
#include "engine/render/SkinnedRenderer.h"
#include "engine/scene/assets/SceneFile.h"
#include "tests/EngineTest.h"

class Lamp : public Component {
public:
    void Flash() { ++flashes; }
    void Land() {
        ++landings;
        Get<Animator>()->Trigger("rest");
    }
    void Vanish() { object->Destroy(); }

    Color color{1, 0, 0, 1};
    float intensity = 0;
    bool isLit = false;
    int flashes = 0, landings = 0;

private:
    SCENE_FIELDS(color, intensity, isLit)
    SCENE_OPERATIONS(Flash, Land, Vanish)
};
REGISTER_COMPONENT(Lamp);

class AnimatorTest : public EngineTest {
protected:
    Animator& Animate(const std::string& clips) {
        for (auto& [id, asset] : SceneFile::ReadAssets("<assets>" + clips + "</assets>", "test")) {
            asset->name = "test#" + id;
            animator.clips.emplace_back(asset);
        }
        return animator;
    }

    Object& root = Place(R"(<template><object name="root"><Lamp/>
        <object name="lid"><object name="hinge"><SkinnedRenderer/></object></object><object name="label" size="10 10"><Lamp/></object>
        </object></template>)");
    Lamp& lamp = *root.Get<Lamp>();
    Animator& animator = root.Add<Animator>();
};

TEST_F(AnimatorTest, ClipsMovePartsAndFields) {
    Animate(R"(<Clip id="open">
        <move what="lid/hinge.rot.x" keys="0 0, 1 200"/><move what="lid.scale" keys="0 1, 1 3"/>
        <move what="label.alpha" keys="0 0, 1 1"/><move what="label.at.y" keys="0 0, 1 8"/>
        <move what="intensity" keys="0 0, 1 4"/><move what="isLit" keys="0 0, 0.6 1"/>
        <move what="lid.active" keys="0 1, 0.6 0"/><move what="color" colors="#FF0000 0, #0000FF 1"/>
        <move what="lid/hinge.shape.1" keys="0 0, 1 60"/></Clip>)");
    auto look = [&](float share) {
        animator.Play("open", share);
        animator.Advance(0);
    };
    look(0.5f);
    Object& hinge = *root.Find("lid/hinge");
    EXPECT_NEAR(AngleBetween(hinge.transform.LocalRotation(), Euler({100, 0, 0})), 0, 0.1f);
    EXPECT_EQ(root.Find("lid")->transform.LocalScale(), Vec3(2));
    EXPECT_EQ(root.Find("label")->Get<Lamp>()->color, Color(1, 0, 0, 0.5f));
    EXPECT_EQ(root.Find("label")->GetRect().AnchoredPosition(), Vec2(0, 4));
    EXPECT_EQ(hinge.Get<SkinnedRenderer>()->BlendShape(1), 30);
    EXPECT_EQ(lamp.intensity, 2);
    EXPECT_EQ(lamp.color, Color(0.5f, 0, 0.5f, 1));
    EXPECT_FALSE(lamp.isLit);
    EXPECT_TRUE(root.Find("lid")->IsActive());
    look(0.75f);
    EXPECT_TRUE(lamp.isLit);
    EXPECT_FALSE(root.Find("lid")->IsActive());
    look(2.25f);
    EXPECT_EQ(lamp.intensity, 1);
}

TEST_F(AnimatorTest, EachCallComesOncePerPass) {
    Animate(R"(<Clip id="blink" length="0.5" loop="true"><call at="0" operation="Flash"/>
        <call at="0.5" operation="Flash"/><call at="0.2" operation="Flash"/></Clip>
        <Clip id="once"><call at="0.1" operation="Flash"/></Clip>)");
    for (double frame : {1.0 / 60, 0.16, 0.05}) {
        animator.Trigger("blink");
        lamp.flashes = 0;
        for (double time = 0; time < 4.9; time += frame) Loop::Frame(frame);
        EXPECT_NEAR(lamp.flashes, 30, 1) << frame;
    }
    lamp.flashes = 0;
    animator.Trigger("blink");
    animator.Advance(5.1f);
    EXPECT_EQ(lamp.flashes, 31);
    lamp.flashes = 0;
    animator.Trigger("once");
    Pass(3);
    EXPECT_EQ(lamp.flashes, 1);
    animator.Play("once", 0.5f);
    animator.speed = 0;
    Pass(1);
    EXPECT_EQ(lamp.flashes, 1);
}

TEST_F(AnimatorTest, TriggersRestartAndAreLostWhileInactive) {
    Animate(R"(<Clip id="rest"/><Clip id="fall" next="rest"><move what="pos.y" keys="0 10, 1 0"/></Clip>
        <Clip id="land"><call at="0.2" operation="Land"/></Clip>)");
    Frames(1);
    EXPECT_EQ(animator.State(), "rest");
    animator.Trigger("fall");
    animator.Advance(0.001f);
    EXPECT_NEAR(root.transform.LocalPosition().y, 10, 0.02f);
    Pass(0.5);
    animator.Trigger("fall");
    Pass(0.5);
    EXPECT_NEAR(root.transform.LocalPosition().y, 5, 0.1f);
    Pass(0.6);
    EXPECT_EQ(root.transform.LocalPosition().y, 0);
    EXPECT_EQ(animator.State(), "rest");
    animator.Trigger("land");
    Pass(1);
    EXPECT_EQ(lamp.landings, 1);
    EXPECT_EQ(animator.State(), "rest");
    animator.Trigger("fall");
    root.SetActive(false);
    animator.Trigger("land");
    root.SetActive(true);
    Frames(1);
    EXPECT_EQ(animator.State(), "rest");
}

TEST_F(AnimatorTest, AClipMaySwitchItsOwnObjectOff) {
    Animate(R"(<Clip id="hide" next="hide"><move what="active" keys="0 1, 0.5 0"/>
        <call at="0.5" operation="Flash"/></Clip>)");
    Pass(1);
    EXPECT_FALSE(root.IsActive());
    EXPECT_EQ(lamp.flashes, 1);
}

TEST_F(AnimatorTest, FollowsTheClockThatItIsSetTo) {
    Animate(R"(<Clip id="rise"><move what="pos.y" keys="0 0, 10 10"/></Clip>)");
    Clock::SetTimeScale(0.5f);
    Pass(2);
    EXPECT_NEAR(root.transform.LocalPosition().y, 1, 0.05f);
    animator.unscaled = true;
    Pass(2);
    EXPECT_NEAR(root.transform.LocalPosition().y, 3, 0.05f);
    animator.SetEnabled(false);
    Pass(2);
    EXPECT_NEAR(root.transform.LocalPosition().y, 3, 0.05f);
}

TEST_F(AnimatorTest, AFloatLeadsFromOneClipToAnother) {
    Animate(
        R"(<Clip id="calm" loop="true" towards="wild" by="Blend"><move what="pos.x" keys="0 0, 4 4"/></Clip>
        <Clip id="wild"><move what="pos.x" keys="0 10, 2 30"/></Clip>)");
    animator.SetFloat("Blend", 0.5f);
    Pass(1.5); // half of a pass that lasts 3 s
    EXPECT_NEAR(root.transform.LocalPosition().x, (2 + 20) / 2, 0.1f);
}

TEST_F(AnimatorTest, FaultsAndDeathEndNothingElse) {
    ExpectError("has no part ghost");
    ExpectError("calls Missing");
    Animate(R"(<Clip id="end"><move what="ghost.pos" keys="0 0, 1 1"/><move what="pos.x" keys="0 0, 1 1"/>
        <call at="0.5" operation="Missing"/><call at="0.5" operation="Vanish"/>
        <call at="0.5" operation="Flash"/></Clip>)");
    animator.Trigger("end");
    animator.Advance(0.7f);
    EXPECT_NEAR(root.transform.LocalPosition().x, 0.7f, 0.01f);
    EXPECT_EQ(lamp.flashes, 0);
    Frames(2);
}
