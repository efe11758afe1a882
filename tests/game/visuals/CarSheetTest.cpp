#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/light/Environment.h"
#include "engine/render/light/Light.h"
#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/assets/Assets.h"
#include "game/visuals/cars/CarAssets.h"
#include "game/visuals/items/BaseCarAccessory.h"
#include "tests/game/visuals/CarsTest.h"
#include <fstream>

// Shows cars side by side. PICTURES=DIR in the environment saves what is seen.
class CarSheetTest : public CarsTest {
protected:
    CarSheetTest() {
        Window::OpenOffscreen({1800, 1100});
        Object& sun = Object::Create("Sun");
        sun.Add<Light>().color = Color(1, 0.97f, 0.9f);
        sun.transform.SetEuler({48, 150, 0});
        auto& air = Object::Create("Air").Add<Environment>();
        air.hazeStart = 900, air.hazeEnd = 2000;
        air.sky = air.horizon = Color(0.72f, 0.82f, 0.9f);
        eye = &Object::Create("Eye").Add<Camera>();
    }
    ~CarSheetTest() override { Window::OpenOffscreen(); }

    // Row by row, from the upper left.
    Object& Cell(int index, int columns) {
        Object& cell = Object::Create("Cell");
        cell.transform.SetPosition({float(index % columns) * -5.2f, 0, float(index / columns) * 6.5f});
        cells = std::max(cells, index + 1);
        return cell;
    }
    void Save(const std::string& name, int columns) {
        const char* folder = std::getenv("PICTURES");
        if (!folder) return;
        float rows = float((cells + columns - 1) / columns);
        Vec3 middle(float(columns - 1) * -2.6f, 0, (rows - 1) * 3.25f);
        float distance = 90;
        eye->isOrthographic = true;
        eye->size = float(columns) * 2.7f * 1100 / 1800;
        eye->GetTransform().SetPosition(middle + Euler({-28, 0, 0}) * Vec3(0, 0, distance));
        eye->GetTransform().LookAt(middle + Vec3(0, 0.6f, 0));
        Frames(2);
        std::ofstream(std::string(folder) + "/" + name + ".png") << Screen::Capture().EncodePng();
    }

    Camera* eye;
    int cells = 0;
};

TEST_F(CarSheetTest, EveryTypeHasAModelOfItsOwn) {
    const char* colors[] = {"E5343F", "2C79E6", "FFD23B", "F4F6FA", "35A853", "2B303C", "FF8524"};
    // From the front and from behind, in three colours.
    for (int page = 0; page < (std::getenv("PICTURES") ? 6 : 1); ++page) {
        cells = 0;
        std::vector<Ref<Object>> shown;
        for (auto& visuals : Hub().mvCarhandler->carVisuals) {
            Object& cell = Cell(cells, 5);
            shown.emplace_back(&cell);
            Car3DModel& car = Spawn(visuals->modelKey);
            car.SetCar(Record({}, colors[(cells + page / 2 * 2) % 7]));
            car.object->SetParent(&cell, false);
            cell.transform.SetEuler({0, page % 2 ? 215.0f : 35.0f, 0});
            EXPECT_EQ(car.carWheels.size(), 4u);
        }
        Save("cars_" + std::to_string(page), 5);
        for (auto& cell : shown) cell->DestroyNow();
    }
    for (auto& unicar : Hub().mvUnicarManager->UnicarList())
        EXPECT_TRUE(Hub().mvCarhandler->Has3DModelRefrence(unicar->Model_key)) << unicar->Uni_key;
}

TEST_F(CarSheetTest, EveryItemFitsOnEveryCar) {
    for (std::string model : {"pebble", "haulo", "glidewing", "overland"}) {
        cells = 0;
        std::vector<Ref<Object>> shown;
        for (auto& item : Hub().mvPlayerinventory->accessoryTemplates) {
            if (item->itemType == BaseInventoryItem::ItemType::BUCKETS) continue;
            Object& cell = Cell(cells, 5);
            shown.emplace_back(&cell);
            Car3DModel& car = Spawn(model);
            car.SetCar(Record({item->key}, "2C79E6"));
            car.object->SetParent(&cell, false);
            cell.transform.SetEuler({0, item->key.starts_with("exhaust") ? 215.0f : 35.0f, 0});
            if (item->IsAccessory()) EXPECT_TRUE(car.object->GetInChildren<BaseCarAccessory>()) << item->key;
        }
        Save("items_" + model, 5);
        for (auto& cell : shown) cell->DestroyNow();
    }
}
