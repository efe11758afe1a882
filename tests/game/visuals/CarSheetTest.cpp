#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/light/Light.h"
#include "engine/render/pictures/RenderTexture.h"
#include "game/data/cars/CarAssets.h"
#include "game/visuals/items/BaseCarAccessory.h"
#include "game/visuals/items/InventoryItems.h"
#include "tests/Pictures.h"
#include "tests/game/visuals/CarsTest.h"
#include <glm/geometric.hpp>
#include <set>

// Looks at every car. PICTURES=DIR in the environment saves what is seen; tools/car-sheets makes sheets of
// it.
class CarSheetTest : public CarsTest {
protected:
    CarSheetTest() {
        Object& sun = Object::Create("Sun");
        sun.Add<Light>().color = Color(1, 0.97f, 0.92f);
        sun.transform.SetEuler({46, 152, 0});
        eye = &Object::Create("Eye").Add<Camera>();
        eye->SetEnabled(false);
        eye->background = Camera::Background::Color;
        eye->backgroundColor = Color(0.72f, 0.8f, 0.9f);
    }

    static std::string Setting(const char* name, const char* usual = "") {
        const char* value = std::getenv(name);
        return value ? value : usual;
    }
    // All of them, or those that CARS names.
    std::vector<std::string> Models() {
        std::vector<std::string> models;
        for (auto& visuals : Hub().mvCarhandler->carVisuals)
            if (Setting("CARS", visuals->modelKey.c_str()).find(visuals->modelKey) != std::string::npos)
                models.push_back(visuals->modelKey);
        return models;
    }
    Car3DModel& Dressed(const std::string& model, const std::vector<std::string>& items) {
        Car3DModel& car = Spawn(model);
        car.SetCar(Record(items));
        car.CreateShadow(false);
        return car;
    }
    void Save(Car3DModel& car, const std::string& name, float turn, float zoom = 1) {
        if (Setting("PICTURES").empty()) return;
        Bounds body = car.GetCarBodyRenderer().MeshBounds();
        car.GetTransform().SetEuler({0, turn, 0});
        Vec3 middle(0, body.center.y * 0.0075f / std::sqrt(std::min(zoom, 1.0f)), 0);
        if (zoom > 1) middle = car.GetTransform().Rotation() * Vec3(0, middle.y, body.extents.z * 0.006f);
        eye->fieldOfView = 20 / zoom;
        eye->GetTransform().SetPosition(middle +
                                        Euler({-15, 0, 0}) * Forward * (glm::length(body.extents) * 0.042f));
        eye->GetTransform().LookAt(middle);
        eye->target =
            MakeAsset<RenderTexture>(RenderTexture::Settings{.width = 780, .height = 500, .samples = 4});
        eye->Render();
        SavePicture(name, eye->target->Read());
    }

    // How far a ray runs through the body's mesh until it meets the outside of a triangle.
    static float WayToSkin(const Mesh& mesh, const Vec3& from, const Vec3& along) {
        float nearest = INFINITY;
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            auto corner = [&](size_t n) { return mesh.vertices[mesh.indices[i + n % 3]].position - from; };
            bool isInside = true;
            for (size_t n = 0; n < 3; ++n)
                isInside &= glm::dot(glm::cross(corner(n), corner(n + 1)), along) <= 0;
            Vec3 normal = glm::cross(corner(1) - corner(0), corner(2) - corner(0));
            if (isInside && glm::dot(normal, along) < 0)
                nearest = std::min(nearest, glm::dot(normal, corner(0)) / glm::dot(normal, along));
        }
        return nearest;
    }

    Camera* eye;
};

TEST_F(CarSheetTest, EveryTypeHasAModelOfItsOwn) {
    for (const std::string& model : Models()) {
        Car3DModel& car = Dressed(model, {});
        EXPECT_EQ(car.carWheels.size(), 4u);
        Save(car, "close_" + model, 28, 1.7f);
        for (std::string paint : {"red", "yellow", "white", "black"}) {
            if (Setting("PAINTS", paint.c_str()).find(paint) == std::string::npos) continue;
            car.SetCar(Record({"color_" + paint}));
            Save(car, "front_" + paint + "_" + model, 40);
            Save(car, "rear_" + paint + "_" + model, 140);
        }
        car.object->DestroyNow();
    }
    std::set<std::string> used;
    for (auto& unicar : Hub().mvUnicarManager->UnicarList()) {
        const std::string& type = unicar->Uni_key;
        EXPECT_TRUE(Hub().mvCarhandler->Has3DModelRefrence(unicar->Model_key)) << type;
        EXPECT_TRUE(used.insert(unicar->Model_key).second) << type;
        EXPECT_EQ(Hub().mvCarhandler->GetUnicarNameSprite(type)->name, "icons/logo/" + type);
    }
}

TEST_F(CarSheetTest, EveryItemFitsOnEveryCar) {
    const std::vector<std::string> kits[] = {{"color_blue", "roof_rack01", "horn_gold01", "air_intake05",
                                              "bumper_bar01", "spoiler03", "exhaust01", "exhaust07_R",
                                              "antenna_flag01", "rim02", "sticker_stripe_white"},
                                             {"color_purple", "roof_surfboard01", "horn_gold01",
                                              "hood_scoop01", "spoiler01", "rim03", "sticker_flames_green"},
                                             {"color_white", "roof_crown01", "rim01", "sticker_star_red"},
                                             {"color_green", "roof_lamp01"}};
    for (const std::string& model : Models())
        for (size_t kit = 0; kit < std::size(kits); ++kit) {
            Car3DModel& car = Dressed(model, kits[kit]);
            for (const std::string& key : kits[kit]) {
                auto* item =
                    dynamic_cast<const AccessoryInventoryItem*>(Hub().mvPlayerinventory->GetAccessory(key));
                if (!item) continue;
                // A car with a wing or a bar of its own has no place for a second one.
                Object* mount = car.GetAccessoryPlacementTransform(item->transformPlacement);
                ASSERT_TRUE(mount) << model << " " << key;
                EXPECT_EQ(bool(mount->GetInChildren<BaseCarAccessory>()), mount->IsActive())
                    << model << " " << key;
            }
            if (kit < 3) Save(car, "kit" + std::to_string(kit) + "_front_" + model, -52, 0.76f);
            if (kit < 2) Save(car, "kit" + std::to_string(kit) + "_rear_" + model, 132, 0.76f);
            car.object->DestroyNow();
        }
}

TEST_F(CarSheetTest, PlatesAndMountsLieOnTheBody) {
    for (const std::string& model : Models()) {
        Car3DModel& car = Spawn(model);
        const Mesh& body = *car.GetCarBodyRenderer().Get<MeshRenderer>()->SharedMesh();
        // From half a metre outside.
        auto gapAt = [&](const Vec3& place, const Vec3& outwards) {
            return WayToSkin(body, place + outwards * 50.0f, -outwards) - 50;
        };
        for (const char* name : {"FrontPlate", "RearPlate"}) {
            const Transform& plate = car.GetCarBodyRenderer().object->Find(name)->transform;
            float nearest = INFINITY;
            for (Vec3 corner :
                 {Vec3(-20, -4, 1), Vec3(20, 4, 1), Vec3(0.1f, 0, 1), Vec3(0.1f, 4, 1), Vec3(0.1f, -4, 1)})
                nearest = std::min(nearest, gapAt(plate.LocalPosition() + plate.LocalRotation() * corner,
                                                  plate.LocalRotation() * Forward));
            EXPECT_GT(nearest, 0) << model << ": " << name << " is hidden";
            EXPECT_LT(nearest, 4) << model << ": " << name << " floats";
        }
        for (const char* name : {"roof_pos", "hood_pos", "horn_pos"})
            if (Object* mount = car.GetAccessoryPlacementTransform(name); mount->IsActive())
                EXPECT_NEAR(gapAt(mount->transform.LocalPosition() + Right * 0.1f, Up), 0, 4)
                    << model << " " << name;
        // Pipes reach 17 cm further back.
        for (const char* name : {"exhaust_pos", "exhaust_R_pos"})
            for (float aside : {-7.1f, 7.1f}) {
                Vec3 pipe =
                    car.GetAccessoryPlacementTransform(name)->transform.LocalPosition() + Right * aside;
                EXPECT_GT(gapAt(pipe, -Forward), -17) << model << ": " << name << " is hidden";
            }
        car.object->DestroyNow();
    }
}
