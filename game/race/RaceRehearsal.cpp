#include "game/race/RaceRehearsal.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/effects/Particles.h"
#include "engine/render/light/Light.h"
#include "engine/render/models/Shapes.h"
#include "engine/render/screen/Drawing.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Object.h"
#include "game/data/races/Track.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/car/Skidmarks.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/visuals/cars/Car3DModel.h"
#include <algorithm>
#include <iterator>

static void AddFaintMark(Skidmarks& marks, const Vec3& place) {
    Color32 faint;
    faint.a = 1;
    int first = marks.AddSkidMark(place, Up, faint, 0.1f, -1);
    marks.AddSkidMark(place + Forward * 0.4f, Up, faint, 0.1f, first);
}

// A speck in each material.
static Object& AddSpecks(const std::vector<AssetPtr<Material>>& materials, const Vec3& place) {
    auto mesh = MakeAsset<Mesh>();
    for (size_t i = 0; i < materials.size(); ++i) {
        mesh->BeginPart();
        Shapes::AddBox(*mesh, Vec3(0), Vec3(0.1f), Color());
    }
    mesh->FitBounds();
    Object& specks = Object::Create("Specks");
    specks.transform.SetPosition(place);
    auto& renderer = specks.Add<MeshRenderer>();
    renderer.SetMesh(mesh);
    renderer.SetMaterials(materials);
    return specks;
}

// In all materials of the cars; at night in a lamp's light and outside, as they drive through both.
static Object& AddCarSpecks(const DizivUzerController& race, const Vec3& place) {
    std::vector<AssetPtr<Material>> materials = race.raceReplay->GhostMaterials();
    for (const auto* part : race.carController->object->GetAllInChildren<MeshRenderer>())
        std::ranges::copy(part->SharedMaterials(), std::back_inserter(materials));
    Object& specks = AddSpecks(materials, place);
    if (Track::currentTrackVariant != TrackVariant::Night) return specks;
    Object& litSpecks = AddSpecks(materials, place + Up);
    litSpecks.SetParent(&specks);
    auto& lamp = litSpecks.Add<Light>();
    lamp.kind = Light::Kind::Point;
    lamp.range = 0.5f;
    return specks;
}

static void DrawWithEffects(EffectVolume* effects) {
    if (!effects) return Screen::Rehearse();
    auto vignette = effects->vignette;
    auto depth = effects->depthOfField;
    effects->vignette = {true, 0.5f};
    effects->depthOfField = {true, 1, depth.focusDistance};
    Screen::Rehearse();
    effects->vignette = vignette;
    effects->depthOfField = depth;
}

void RaceRehearsal::Draw() {
    const auto& race = DizivUzerController::instance;
    if (!race || !Drawing::IsOn()) return;
    CarController& car = *race->carController;
    bool isCarHidden = car.carModel && !car.carModel->object->IsActive();
    car.SetCarGraphics(true);
    std::vector<Particles*> kinds = car.object->GetAllInChildren<Particles>();
    std::erase_if(kinds, [](const Particles* kind) { return kind->Count(); });
    for (Particles* kind : kinds) kind->Emit(1);
    Vec3 place = car.GetTransform().Position();
    if (Skidmarks* marks = race->GetSkidController()) AddFaintMark(*marks, place);
    Object& specks = AddCarSpecks(*race, place + Up);

    DrawWithEffects(race->dizivUzerCamera->Effects());

    specks.DestroyNow();
    for (Particles* kind : kinds) kind->Clear(false);
    if (isCarHidden) car.SetCarGraphics(false);
}
