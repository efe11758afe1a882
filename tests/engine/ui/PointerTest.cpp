#include "engine/ui/input/Pointer.h"
#include "engine/render/Camera.h"
#include "engine/render/screen/Screen.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/input/InputReceiver.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/ScrollView.h"
#include "tests/EngineTest.h"

// Writes down what it hears.
class PointerNotes : public Component, public PressTarget {
public:
    void OnPointerEnter(const PointerEvent&) override { Note("enter"); }
    void OnPointerDown(const PointerEvent&) override { Note("down"); }
    void OnPointerUp(const PointerEvent& event) override {
        Note(event.isDragging ? "up after a drag" : "up");
    }
    void OnPointerExit(const PointerEvent&) override { Note("exit"); }
    void OnPointerClick(const PointerEvent&) override { Note("click"); }
    void Note(const std::string& what) { notes += (notes.empty() ? "" : ", ") + what; }

    std::string notes;
};
REGISTER_COMPONENT(PointerNotes);

class PointerTest : public EngineTest {
protected:
    Object& PlaceOnCanvas(const std::string& objects, int order = 0) {
        return Place("<template><object name='Canvas' anchor='center'><Canvas order='" +
                     std::to_string(order) + "'/><InputReceiver/>" + objects + "</object></template>");
    }
    // A finger goes from place to place, a frame each, and leaves the screen at the last one.
    void Touch(const std::vector<Vec2>& places) {
        for (size_t i = 0; i < places.size(); ++i) {
            i == 0 ? Input::Press(0, places[0]) : Input::Move(0, places[i]);
            Frames(1);
        }
        Input::Release(0);
        Frames(1);
    }
    // All that was written down since the last call.
    static std::string Take(Object& object) { return std::exchange(object.Get<PointerNotes>()->notes, ""); }

    static constexpr Vec2 Middle{375, 667}, Outside{20, 20};
};

TEST_F(PointerTest, ATouchIsToldInItsOrder) {
    Object& box =
        *PlaceOnCanvas("<object name='Box' size='200 200'><Image/><PointerNotes/></object>").Find("Box");
    const std::pair<std::vector<Vec2>, const char*> cases[] = {
        {{Middle}, "enter, down, up, exit, click"},
        {{Middle, Outside}, "enter, down, exit, up after a drag"},
        {{Middle - Vec2(30, 0), Middle + Vec2(30, 0)}, "enter, down, up, exit, click"},
        {{Middle - Vec2(45, 0), Middle + Vec2(45, 0)}, "enter, down, up after a drag, exit"},
        {{Middle, Outside, Middle}, "enter, down, exit, enter, up, exit, click"},
        {{Outside, Middle}, "enter, exit"},
    };
    for (auto& [places, notes] : cases) {
        Touch(places);
        EXPECT_EQ(Take(box), notes);
    }
    // All within one frame: it is seen all the same.
    Input::Press(0, Middle);
    Input::Release(0);
    Frames(2);
    EXPECT_EQ(Take(box), "enter, down, up, exit, click");
    Input::Press(0, Middle);
    Input::Move(0, Outside);
    Input::Release(0);
    Frames(2);
    EXPECT_EQ(Take(box), "enter, down, exit, up after a drag");
}

TEST_F(PointerTest, QuickTapsDoNotPressWhatTheFirstHasBrought) {
    Object& canvas = PlaceOnCanvas(R"(
        <object name='Old' size='200 200'><Image/><PointerNotes/></object>
        <object name='New' active='false' size='200 200'><Image/><PointerNotes/></object>)");
    Touch({Middle});
    canvas.Find("New")->SetActive(true);
    for (int tap : {2, 3}) {
        Touch({Middle});
        EXPECT_EQ(Take(*canvas.Find("New")), "enter, exit") << tap;
    }
    Pass(0.5);
    Touch({Middle});
    EXPECT_EQ(Take(*canvas.Find("New")), "enter, down, up, exit, click");

    canvas.Find("New")->SetActive(false);
    Pass(0.5);
    Touch({Middle});
    canvas.Find("New")->SetActive(true);
    for (int i = 0; i < 8; ++i) {
        Touch({Middle});
        Pass(0.15);
    }
    EXPECT_TRUE(Take(*canvas.Find("New")).ends_with("click")) << "nothing stays dead under a hasty finger";
}

TEST_F(PointerTest, TheTopmostControlIsTouched) {
    Object& canvas = PlaceOnCanvas(R"(
        <object name='Below' size='200 200'><Image/><PointerNotes/></object>
        <object name='Above' size='200 200'><Image/><PointerNotes/><object name='Label'><Text text='a'/></object></object>
        <object name='Hidden' size='200 200'><CanvasGroup takesInput='false'/><Image/><PointerNotes/></object>
        <object name='Clip' at='300 0' size='20 20'><RectMask/>
          <object name='Clipped' at='-300 0' size='200 200'><Image/><PointerNotes/></object></object>)");
    Object& above = *canvas.Find("Above");
    Touch({Middle});
    EXPECT_NE(Take(above), "");
    EXPECT_EQ(Take(*canvas.Find("Below")), "");

    Object& dimmer =
        PlaceOnCanvas("<object name='Dimmer' anchor='stretch'><Image color='#00000080'/></object>", 5);
    Touch({Middle});
    EXPECT_EQ(Take(above), "");
    dimmer.Get<InputReceiver>()->SetEnabled(false);
    Touch({Middle});
    EXPECT_NE(Take(above), "");
    dimmer.Get<InputReceiver>()->SetEnabled(true);
    canvas.Get<Canvas>()->SetOrder(6);
    Touch({Middle});
    EXPECT_NE(Take(above), "");
}

TEST_F(PointerTest, AListScrollsWhenItsChildrenAreDragged) {
    Object& list = *PlaceOnCanvas(R"(
        <object name='List' size='400 400'><RectMask/><ScrollView content='Content'/>
          <object name='Content' anchor='top-stretch' pivot='0.5 1' size='0 1000'>
            <object name='Tabs' anchor='stretch'><ScrollView content='Row' horizontal='true' vertical='false'/>
              <object name='Row' anchor='left-stretch' pivot='0 0.5' size='900 0'>
                <object name='Child' anchor='stretch'><Image/><PointerNotes/></object>
              </object>
            </object>
          </object>
        </object>)")
                        .Find("List");
    Object& content = *list.Find("Content");
    Object& row = *content.Find("Tabs/Row");
    Object& child = *row.Find("Child");
    ScrollView& view = *list.Get<ScrollView>();
    auto place = [&] {
        return Vec2(row.GetRect().AnchoredPosition().x, content.GetRect().AnchoredPosition().y);
    };

    Touch({Middle, Middle + Vec2(0, 100), Middle + Vec2(0, 150), Middle + Vec2(0, 150)});
    EXPECT_EQ(Take(child), "enter, down, up after a drag, exit");
    EXPECT_GT(place().y, 49);
    EXPECT_EQ(place().x, 0);
    EXPECT_GT(view.Velocity().y, 0);
    view.SetVelocity({0, 900});
    Touch({Middle});
    EXPECT_EQ(Take(child), "enter, down, up after a drag, exit") << "it has stopped the list";
    Touch({Middle});
    EXPECT_EQ(Take(child), "enter, down, up, exit, click");
    Touch({Middle, Middle + Vec2(0, 16)});
    EXPECT_EQ(Take(child), "enter, down, up, exit, click") << "an unsteady finger taps all the same";
    Touch({Middle, Middle - Vec2(100, 0), Middle - Vec2(150, 0), Middle - Vec2(150, 0)});
    EXPECT_LT(place().x, -49);
    Pass(3);
    EXPECT_EQ(view.Velocity(), Vec2(0));
    view.SetVerticalPosition(0);
    EXPECT_EQ(place().y, 600);
    EXPECT_NEAR(view.NormalizedPosition().y, 0, 1e-5f);

    Take(child);
    for (bool isDragged : {false, true}) { // before the other finger comes
        Input::Press(0, Middle);
        Frames(1);
        if (isDragged) Input::Move(0, Middle + Vec2(0, 50));
        Pass(1);
        Input::Press(1, Middle + Vec2(150, 0));
        Frames(1);
        Input::Move(0, Middle + Vec2(0, 100));
        Frames(1);
        for (int finger : {0, 1}) Input::Release(finger);
        Frames(1);
        EXPECT_EQ(Take(child).find("click"), std::string::npos) << "it has moved under a resting finger";
    }

    view.SetVerticalPosition(1);
    Input::Press(0, Middle);
    Frames(1);
    Input::Move(0, Middle + Vec2(0, 100));
    Input::Release(0);
    Frames(1);
    EXPECT_NEAR(place().y, 100, 1) << "also when a slow frame brings the whole way";
    Take(child);
    content.GetRect().SetHeight(400);
    Touch({Middle, Middle + Vec2(0, 40)});
    EXPECT_EQ(Take(child), "enter, down, up, exit, click") << "there is nothing to scroll";
}

TEST_F(PointerTest, AListFollowsASwingingThumbAndTheLatestOfTwo) {
    Object& content = *PlaceOnCanvas(R"(
        <object name='List' size='400 400'><Image/><ScrollView content='Content'/>
          <object name='Content' anchor='top-stretch' pivot='0.5 1' size='0 1000'/>
        </object>)")
                           .Find("List/Content");
    Touch({Middle, Middle + Vec2(40, 10), Middle + Vec2(70, 60)});
    auto y = [&] { return content.GetRect().AnchoredPosition().y; };
    EXPECT_GT(y(), 49);

    for (int finger : {0, 1}) {
        Vec2 place = Middle + Vec2(0, 150 * finger);
        Input::Press(finger, place);
        Frames(1);
        Input::Move(finger, place + Vec2(0, 40));
        Frames(1);
    }
    float before = y();
    Input::Move(0, Middle + Vec2(0, 60));
    Frames(1);
    EXPECT_EQ(y(), before) << "the other finger has it now";
}

TEST_F(PointerTest, TheWheelScrollsAListThatFadesWhereMoreFollows) {
    std::string rows;
    for (int i = 0; i < 100; ++i)
        rows += "<object name='Row' size='400 100'><Image color='#FF0000'/></object>";
    Object& list =
        *PlaceOnCanvas(
             "<object name='Paper' anchor='stretch'><Image color='#000000'/></object>"
             "<object name='List' size='400 400'><RectMask/><ScrollView content='Content' fade='50'/>"
             "<object name='Content' anchor='top-stretch' pivot='0.5 1'><Column/><SizeFitter "
             "height='true'/>" +
             rows + "</object></object>")
             .Find("List");
    // Near the lower edge, in the middle and near the upper edge.
    auto reds = [] {
        Picture picture = Screen::Capture();
        auto at = [&](int y) {
            return int(std::lround(picture.At(int(Middle.x), int(Middle.y) + y)[0] / 128.0));
        };
        return std::vector{at(-175), at(0), at(175)};
    };
    auto turn = [&](float notches) {
        Input::TurnWheel(Middle, {0, notches});
        Pass(1);
        return list.Find("Content")->GetRect().AnchoredPosition().y;
    };
    EXPECT_NEAR(turn(3), 0, 0.01f);
    EXPECT_EQ(reds(), (std::vector{1, 2, 2}));
    EXPECT_NEAR(turn(-20), 2800, 1);
    EXPECT_EQ(reds(), (std::vector{1, 2, 1}));
    EXPECT_NEAR(turn(-100), 9600, 0.01f);
    EXPECT_EQ(reds(), (std::vector{2, 2, 1}));

    list.Get<ScrollView>()->GlideTo(*list.Find("Content")->Children().at(50));
    EXPECT_NEAR(turn(0), 4850, 150) << "that row is in view";
    list.Get<ScrollView>()->GlideTo(*list.Find("Content"));
    EXPECT_NEAR(turn(0), 0, 0.01f) << "it begins there";
}

TEST_F(PointerTest, ContentThatLeftTheViewGlidesBack) {
    Object& list = *PlaceOnCanvas(R"(
        <object name='List' size='750 400'><ScrollView content='Content' horizontal='true' vertical='false'/>
          <object name='Content' anchor='left-stretch' pivot='0 0.5' size='300 0'/>
        </object>)")
                        .Find("List");
    RectTransform& content = list.Find("Content")->GetRect();
    content.SetAnchoredPosition({750, 0});
    Frames(3);
    EXPECT_LT(content.AnchoredPosition().x, 740);
    EXPECT_GT(content.AnchoredPosition().x, 100);
    Pass(1);
    EXPECT_NEAR(content.AnchoredPosition().x, 0, 0.01f);
}

TEST_F(PointerTest, CanvasesInSpaceAreTouchedThroughTheirCamera) {
    Object& eye =
        Place("<template><object name='Eye' pos='3 5 -7' rot='20 -30 0'><Camera/></object></template>");
    Camera& camera = *eye.Get<Camera>();
    Object& world = Place(R"(<template>
        <object name='Board' anchor='center' size='200 100' pos='1 4 2' rot='0 -50 0' scale='0.01 0.01 0.01'>
          <Canvas kind='World'/><InputReceiver/><Image/><PointerNotes/></object></template>)");
    Object& screen = Place(R"(<template>
        <object name='Screen' anchor='center'><Canvas kind='Camera'/><CanvasScaler/><InputReceiver/>
          <object name='Corner' anchor='bottom-right' pivot='1 0' size='100 100'><Image/><PointerNotes/></object>
        </object></template>)");
    screen.Get<Canvas>()->SetCamera(&camera);
    Object& corner = *screen.Find("Corner");
    Frames(1);

    Touch({Vec2(700, 50)});
    EXPECT_NE(Take(corner), "");
    camera.viewport = {{0, 0}, {0.5f, 1}};
    Frames(1);
    Touch({Vec2(340, 30)});
    EXPECT_NE(Take(corner), "");
    camera.viewport = {{0, 0}, {1, 1}};

    const std::pair<Vec3, bool> places[] = {
        {{-95, 45, 0}, true}, {{95, -45, 0}, true}, {{-105, 0, 0}, false}};
    for (auto& [place, isHit] : places) {
        Touch({Vec2(camera.ToPixels(world.transform.PointToWorld(place)))});
        EXPECT_EQ(Take(world) != "", isHit);
    }
}

TEST_F(PointerTest, ThingsAreTouchedThroughACameraThatTakesInput) {
    Object& eye =
        Place("<template><object name='Eye' pos='0 0 -10'><Camera/><InputReceiver/></object></template>");
    Object& car =
        Place("<template><object name='Car'><PointerNotes/><BoxCollider size='2 2 2'/></object></template>");
    Frames(3);
    Touch({Middle});
    EXPECT_EQ(Take(car), "enter, down, up, exit, click");
    Touch({Outside});
    EXPECT_EQ(Take(car), "");
    PlaceOnCanvas("<object name='Dimmer' anchor='stretch'><Image/></object>").SetActive(true);
    Touch({Middle});
    EXPECT_EQ(Take(car), "");
    Object::FindAnywhere("Canvas")->SetActive(false);
    eye.Get<InputReceiver>()->SetEnabled(false);
    Touch({Middle});
    EXPECT_EQ(Take(car), "");
}

TEST_F(PointerTest, TextIsTypedWhereTheCaretStands) {
    Object& canvas = PlaceOnCanvas(R"(
        <object name='Field' size='300 60'><Image/><InputField label='Label' limit='6' text='ab'/>
          <object name='Label' anchor='stretch'><Text align='Left' wrap='false'/></object>
        </object>)");
    InputField& field = *canvas.Find("Field")->Get<InputField>();
    int changes = 0, ends = 0;
    field.OnChange.Add([&] { ++changes; });
    field.OnEndEdit.Add([&] { ++ends; });
    auto press = [&](Key key) {
        Input::PressKey(key);
        Input::ReleaseKey(key);
        Frames(1);
    };
    Touch({Middle});
    EXPECT_TRUE(field.IsFocused());
    Input::Type("éd<b>");
    press(Key::Left);
    press(Key::Backspace);
    EXPECT_EQ(field.GetText(), "abédb"); // six characters fitted, the last but one went
    field.SetText("x");
    EXPECT_EQ(field.Caret(), 1);
    EXPECT_EQ(changes, 2);
    press(Key::SelectAll);
    Input::Type("new");
    press(Key::Left);
    EXPECT_EQ(field.GetText(), "new");
    EXPECT_EQ(field.Caret(), 2);
    press(Key::Home);
    press(Key::Right);
    EXPECT_EQ(field.Caret(), 1);
    press(Key::SelectAll);
    Input::Type("  pasted "); // with blanks around
    press(Key::Left);
    Input::Type("x");
    Frames(1);
    EXPECT_EQ(field.GetText(), "pasted") << "a full one takes no more in";
    press(Key::Return);
    EXPECT_FALSE(field.IsFocused());
    EXPECT_EQ(ends, 1);
}
