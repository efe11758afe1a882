#include "engine/render/Camera.h"
#include "game/data/races/Track.h"
#include "game/race_org/divisions/RaceGroupLayout3DElement.h"
#include "game/visuals/cars/motion/RandomCarMovement.h"
#include "game/visuals/items/BaseCarAccessory.h"
#include "game/visuals/stages/MVRenderTexture.h"
#include "tests/Pictures.h"
#include "tests/game/visuals/CarsTest.h"

class StagesTest : public CarsTest {
protected:
    MVRenderTexture& Stage() { return *Hub().mvCarhandler->MVRenderTexture; }
    std::vector<Car3DModel*> Cars() { return Stage().object->GetAllInChildren<Car3DModel>(); }
    static int Seen(const Texture& texture) {
        Picture picture = texture.Read();
        int seen = 0;
        for (size_t i = 3; i < picture.pixels.size(); i += 4) seen += picture.pixels[i] > 0;
        return seen;
    }
    void Film() { Stage().object->GetInChildren<Camera>()->Render(); }
};

TEST_F(StagesTest, ThePopupStageShowsOneCarUntilItIsHandedBack) {
    Stage().ShowCar("glidewing", false);
    Pass(1.5);
    ASSERT_EQ(Cars().size(), 1u);
    EXPECT_TRUE(Cars()[0]->Get<RandomCarMovement>());
    Film();
    const Texture& picture = *Stage().GetRenderTexture();
    EXPECT_GT(Seen(picture), 50000);
    SavePicture("stage_car", picture.Read());

    Stage().DisableAfter(250);
    Stage().ShowCar("pebble", false, Color(0.2f, 0.3f, 0.6f));
    Pass(0.5);
    ASSERT_EQ(Cars().size(), 1u) << "what is shown meanwhile stays";
    EXPECT_FALSE(Cars()[0]->Get<RandomCarMovement>());
    Film();
    SavePicture("stage_silhouette", picture.Read());
    Stage().DisableAfter(250);
    Pass(0.2);
    EXPECT_EQ(Cars().size(), 1u);
    Pass(0.2);
    EXPECT_TRUE(Cars().empty());
    EXPECT_EQ(Seen(picture), 0);
}

TEST_F(StagesTest, WhoComesLateDoesNotTakeAnothersPlace) {
    Stage().ShowCar("pebble", false);
    Object& toolbox = Object::Create("toolbox");
    Stage().ShowCenter3DObj(toolbox);
    Ref<Object> extras[] = {&Object::Create("a"), &Object::Create("b")};
    for (auto& extra : extras) Stage().Show3DObject(extra.Get());
    Stage().Show3DObject(nullptr);
    Frames(3);
    EXPECT_TRUE(Cars().empty());
    EXPECT_TRUE(toolbox.IsInside(*Stage().object));
    Stage().HideRenderTextureObjs();
    EXPECT_FALSE(extras[0] || extras[1]);
}

TEST_F(StagesTest, TheSunIsOffAtNight) {
    Track::SetCurrentTrackVariant(TrackVariant::Night);
    Stage().ShowCar("pebble", false);
    Object& sun = *Stage().object->Find("PopupSun");
    EXPECT_FALSE(sun.IsActive());
    Track::SetCurrentTrackVariant(TrackVariant::Normal);
    Stage().ShowCar("pebble", false);
    EXPECT_TRUE(sun.IsActive());
}

TEST_F(StagesTest, ALineUpStandsOnItsFloorInItsColours) {
    Object& element = Assets::Load<Template>("cars/stages/lineup")->Instantiate();
    auto& layout = *element.Get<RaceGroupLayout3DElement>();
    layout.SetBackgroundColor(Color(0.24f, 0.49f, 1), Color(0.18f, 0.36f, 0.73f));
    layout.InstantiateCars();
    auto texture = layout.CreateRenderTexture(750, 360, 2);
    EXPECT_EQ(texture->name, "Layout3DElement antialiasing 2");
    Pass(0.5);
    auto cars = element.GetAllInChildren<Car3DModel>();
    ASSERT_EQ(cars.size(), 3u);
    EXPECT_EQ(cars[0]->wheelParticles.size(), 4u);
    element.GetInChildren<Camera>()->Render();
    EXPECT_GT(Seen(*texture), 750 * 360 / 2);
    SavePicture("stage_lineup", texture->Read());
    auto next = layout.CreateRenderTexture(500, 380, 0);
    EXPECT_FALSE(texture) << "there is one at a time";
    EXPECT_EQ(next->name, "Layout3DElement antialiasing 1");
}

TEST_F(StagesTest, EveryLineUpIsSeenWholeInPicturesOfEveryShape) {
    for (std::string name : {"lineup", "flash", "marathon", "monster", "trailer", "caravan"}) {
        Object& element = Assets::Load<Template>("cars/stages/" + name)->Instantiate();
        auto& layout = *element.Get<RaceGroupLayout3DElement>();
        layout.SetBackgroundColor(Color(0.24f, 0.49f, 1), Color(0.18f, 0.36f, 0.73f));
        layout.InstantiateCars();
        Pass(0.5);
        Camera& camera = *element.GetInChildren<Camera>();
        for (glm::ivec2 size : {glm::ivec2(750, 360), {750, 200}, {500, 380}}) {
            auto texture = layout.CreateRenderTexture(size.x, size.y, 2);
            for (auto* car : element.GetAllInChildren<Car3DModel>())
                for (Object* wheel : car->GetAllWheels()) {
                    Vec3 seen = camera.ToViewport(wheel->transform.Position());
                    EXPECT_TRUE(seen.x > 0.03f && seen.x < 0.97f && seen.y > 0.08f) << name << " " << size.y;
                }
            camera.Render();
            SavePicture("stage_" + name + "_" + std::to_string(size.y), texture->Read());
        }
        element.DestroyNow();
    }
}
