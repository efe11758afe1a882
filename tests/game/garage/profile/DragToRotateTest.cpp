#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/ui/input/Input.h"
#include "game/garage/profile/DragToRotateObject.h"
#include "tests/EngineTest.h"

using DragToRotateTest = EngineTest;

TEST_F(DragToRotateTest, WithTheRayTestOnlyAFingerOnTheThingTurnsIt) {
    Object& stage = Place(R"(<template><object id="stage">
        <DragToRotateObject rotateTransform="thing" _rayCastCheck="true" _rayCastCamera="eye"/>
        <object id="eye" pos="0 0 -10"><Camera enabled="false"/></object>
        <object id="thing"><BoxCollider/></object></object></template>)");
    stage.Find("eye")->Get<Camera>()->target =
        MakeAsset<RenderTexture>(RenderTexture::Settings{.width = 90, .height = 160});
    Pass(0.1);
    auto& drag = *stage.Get<DragToRotateObject>();
    drag.ScreenOffset = 0.25f;
    Vec2 screen(Screen::Size());
    Vec2 onThing = screen * Vec2(0.5f, 0.25f);
    EXPECT_FALSE(drag.OnDragStart({.pressPosition = screen * 0.5f, .position = onThing})) << "it came later";
    EXPECT_TRUE(drag.OnDragStart({.pressPosition = onThing}));
    drag.OnDrag({.pressPosition = screen * 0.5f, .position = screen * 0.25f});
    EXPECT_NEAR(stage.Find("thing")->transform.LocalEuler().y, 30, 0.01);
}

TEST_F(DragToRotateTest, ItSpinsOnAsFastAsTheFingerWentBeforeItLifted) {
    Object& thing = *Place(R"(<template><object name="Page" anchor="center"><Canvas/><InputReceiver/>
        <object name="Grip" size="700 700"><Image/><DragToRotateObject rotateTransform="thing"/></object>
        <object id="thing"/></object></template>)")
                         .Find("thing");
    Vec2 place = Vec2(Screen::Size()) * 0.5f;
    for (auto [rest, expected] : {std::pair(0.0, -17), std::pair(0.5, 0)}) {
        Input::Press(0, place);
        for (float way : {30, 30, 30, 2}) {
            Frames(1);
            Input::Move(0, place += Vec2(way, 0));
        }
        Pass(rest);
        Input::Release(0);
        Frames(1);
        float yaw = thing.transform.LocalEuler().y;
        Pass(3);
        EXPECT_NEAR(DeltaAngle(yaw, thing.transform.LocalEuler().y), expected, 1) << rest;
    }
    // A slow frame can hold all of it.
    Input::Press(0, place);
    Frames(1);
    Input::Move(0, place + Vec2(90, 0));
    Input::Release(0);
    Loop::Frame(0.1);
    float yaw = thing.transform.LocalEuler().y;
    Pass(3);
    EXPECT_NEAR(DeltaAngle(yaw, thing.transform.LocalEuler().y), -9, 2);
}
