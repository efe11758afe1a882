#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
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
    EXPECT_FALSE(drag.OnDragStart({.position = screen * 0.5f}));
    EXPECT_TRUE(drag.OnDragStart({.position = screen * Vec2(0.5f, 0.25f)}));
    drag.OnDrag({.pressPosition = screen * 0.5f, .position = screen * 0.25f});
    EXPECT_NEAR(stage.Find("thing")->transform.LocalEuler().y, 30, 0.01);
}
