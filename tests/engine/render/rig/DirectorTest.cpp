#include "engine/render/rig/Director.h"
#include "engine/render/Camera.h"
#include "tests/EngineTest.h"

class DirectorTest : public EngineTest {
protected:
    float X(const char* camera = "camera") { return root.Find(camera)->transform.Position().x; }
    void Switch(const char* name, bool on) { root.Find(name)->SetActive(on); }

    Object& root = Place(R"(<template><object name="root">
        <object name="camera" pos="-5 0 0"><Camera/><Director blendTime="1"/></object>
        <object name="a" pos="10 0 0"><VirtualCamera fieldOfView="30"/></object>
        <object name="b" pos="20 0 0" active="false"><VirtualCamera fieldOfView="50"/></object>
        <object name="c" pos="30 0 0" active="false"><VirtualCamera priority="1"/></object>
        <object name="stage"><StageRoot/><object name="camera" pos="500 0 0"><Camera/><Director/></object>
        <object name="view" pos="100 0 0"><VirtualCamera priority="9"/></object></object></object></template>)");
};

TEST_F(DirectorTest, TheLatestOfTheHighestPriorityIsShown) {
    Frames(1);
    EXPECT_EQ(X(), 10);
    EXPECT_EQ(X("stage/camera"), 100);
    Switch("b", true);
    Pass(0.5);
    EXPECT_NEAR(X(), 15, 0.1);
    EXPECT_NEAR(root.Find("camera")->Get<Camera>()->fieldOfView, 40, 0.3);
    Switch("b", true); // changes nothing
    Pass(0.6);
    EXPECT_EQ(X(), 20);
    Switch("c", true);
    Pass(0.25);
    float before = X();
    Switch("c", false); // back from where it is
    Frames(1);
    EXPECT_NEAR(X(), before, 0.1);
    Pass(1.1);
    EXPECT_EQ(X(), 20);
    Switch("b", false);
    Pass(1.1);
    EXPECT_EQ(X(), 10);
}

TEST_F(DirectorTest, CutsWhenAskedToAndFollowsItsView) {
    Frames(1);
    Director& director = *root.Find("camera")->Get<Director>();
    EXPECT_EQ(Director::Main(), &director);
    director.blendStyle = BlendStyle::Cut;
    Switch("c", true);
    Frames(1);
    EXPECT_EQ(X(), 30);
    root.Find("c")->transform.SetLocalPosition({33, 0, 0});
    Frames(1);
    EXPECT_EQ(X(), 33);
    director.blendStyle = BlendStyle::EaseInOut;
    director.blendTime = 0;
    Switch("c", false);
    Frames(1);
    EXPECT_EQ(X(), 10);
}
