/*
 * Measures what cars cost at four points: reading their shared template, making a mesh from a
 * model, putting a car with items together, and drawing six of them. The first three are times,
 * the last is a number of draws. The two figures that dress cars first bring up a PlayedGame and
 * take their car data from Record.
 */
#include "engine/render/Camera.h"
#include "engine/render/Mesh.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/models/Model.h"
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/Scenes.h"
#include "engine/scene/assets/Assets.h"
#include "engine/scene/assets/Template.h"
#include "game/data/cars/CarData.h"
#include "game/visuals/cars/Car3DModel.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"

// The icons are there by then.
static const Figure hub("all that cars are shown with is read at the start", "ms", [] {
    Assets::Load<Sprite>("icons/sign/car");
    // It runs just once, because the figure is about the first read.
    return ShortestOf(1, [] { Assets::Load<Template>("shell/cars"); });
});

static CarData Record(std::vector<std::string> items) {
    CarData car;
    car.color = "2C79E6";
    car.custom_plate = "KESTROW";
    car.accessories = std::move(items);
    return car;
}

static const char* const Types[] = {"pebble", "overland", "shilver", "haulo", "bullhorn", "longhaul"};

static const Figure build("the mesh of a car is made from its numbers", "ms", [] {
    auto model = Assets::Load<Model>("models/cars/overland#body");
    return ShortestOf(20, [&] { model->ToMesh(); });
});

static const Figure assemble("a car with five items is put together", "ms", [] {
    PlayedGame game;
    auto model = Assets::Load<Template>("cars/overland");
    CarData car = Record({"rim02", "spoiler03", "roof_rack01", "sticker_star_red", "exhaust01"});
    return ShortestOf(50, [&] {
        // Making, dressing and destroying are all inside the timed action, so the figure includes
        // the removal, and no cars pile up over the 50 runs.
        Object& made = model->Instantiate();
        made.Get<Car3DModel>()->SetCar(car);
        made.DestroyNow();
    });
});

static const Figure draws("six cars with stickers and their shadows are drawn", "draws", [] {
    PlayedGame game;
    Scenes::Load("MVSettings"); // nothing else in it has depth
    PlayedGame::Frames(10);
    Object& eye = Object::Create("eye");
    eye.transform.SetPosition({0, 3, -30});
    auto& camera = eye.Add<Camera>();
    // The bound must not exceed the length of Types. The cars stand in two rows of three: number 4
    // gets x = 0 and z = 7.
    for (int i = 0; i < 6; ++i) {
        Object& car = Assets::Load<Template>(std::string("cars/") + Types[i])->Instantiate();
        car.transform.SetPosition({float(i % 3 - 1) * 5, 0, float(i / 3) * 7});
        car.Get<Car3DModel>()->SetCar(Record({"rim02", "sticker_star_red"}));
    }
    PlayedGame::Frames(1);
    View view = camera.GetView();
    DrawList list;
    size_t count = 0;
    // The same view is gathered once for the picture and once for the shadows, so a part that
    // appears in both counts twice.
    for (bool isShadow : {false, true}) {
        view.isShadow = isShadow;
        list.Gather(view);
        count += list.Count();
    }
    return double(count);
});
