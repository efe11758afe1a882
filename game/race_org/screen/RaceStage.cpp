#include "game/race_org/screen/RaceStage.h"
#include "engine/core/WhileAlive.h"
#include "engine/render/Camera.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/Track.h"
#include "game/garage/profile/ZoomToCar.h"
#include "game/race/SpecialRaceBase.h"
#include "game/race_org/screen/RaceBackground3D.h"
#include "game/race_org/times/ShowRaceParticipant.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarSpawner.h"
#include "game/visuals/items/BaseCarAccessory.h"
#include "game/visuals/lights/RealtimeCarLights.h"
#include <algorithm>

REGISTER_COMPONENT(RaceStage);

void RaceStage::SetRaceBackground(const MVRace& race) {
    DisableRaceBackground();
    const Track& track = MVManagers::instance->mvCarhandler->GetTrackVisuals(race.track_key);
    AssetPtr<Template> background = track.GetTrackBackground(race.track_variant).LoadNow();
    raceBackground3D = background->Instantiate().Get<RaceBackground3D>();
    raceBackground3D->GetTransform().SetPosition({-500, -3000, 0}); // only now: land is made at height 0
}

// Its cars go with it, also those that are still on their way.
void RaceStage::DisableRaceBackground() {
    if (raceBackground3D) raceBackground3D->object->DestroyNow();
    Track::SetCurrentTrackVariant(TrackVariant::Normal);
}

void RaceStage::OnDestroyed() { Track::SetCurrentTrackVariant(TrackVariant::Normal); }

void RaceStage::SetVisible(bool set) { raceBackground3D->object->SetActive(set); }

void RaceStage::SetRotation(float value) {
    constexpr float Most = 0.34f; // the gate and its cars stay beside the pages
    if (raceBackground3D) raceBackground3D->SetRotation(std::clamp(value, -Most, Most));
}

bool RaceStage::ShowsCar(int spot) const { return bool(shownCars.at(size_t(spot)).roof); }

void RaceStage::ShowPlayerCars(const Ptr<MVRace>& race) {
    shownCars.assign(carParticipants.size(), {});
    for (auto& tag : carParticipants) {
        Tweens::Cancel(*tag->object);
        tag->object->SetActive(false);
    }
    const MVCarHandler& handler = *MVManagers::instance->mvCarhandler;
    const CarSpecialRace* special = handler.GetSpecialRace(race->special);
    auto framing = special ? special->cameraControl : CarSpecialRace::CameraControl();
    raceBackground3D->MoveCameraToSpecialRacePos(framing.moveUpCamera);
    if (framing.moveUpCamera) raceBackground3D->MakeRoomForTowing();
    raceBackground3D->SetGroupSize(framing.groupComposerSize);

    for (size_t spot = 0; spot < std::min(shownCars.size(), race->participants.size()); ++spot) {
        Ptr<CarData> record = race->participants[spot]->GetCar();
        if (!record) continue;
        auto show = [=, this](Car3DModel& model) {
            model.SetCar(*Car::GetCarFromCardata(record));
            PlaceCar(model, spot, special);
            ShowTag(*race, spot);
        };
        CarSpawner::SpawnCarModelRaw(handler.Get3DModelRefrence(*record), *raceBackground3D->object,
                                     WhileAlive(this, show));
    }
}

void RaceStage::PlaceCar(Car3DModel& model, size_t spot, const CarSpecialRace* special) {
    RaceBackground3D& background = *raceBackground3D;
    const Transform& place = background.carParents.at(spot)->transform;
    float scale = place.LocalScale().x;
    model.ScaleBy(scale);
    model.GetTransform().SetPosition(place.Position());
    model.GetTransform().SetRotation(place.Rotation());
    if (Track::currentTrackVariant == TrackVariant::Night) {
        model.SetLensFlairCameraTransform(*background.GetBackgroundCamera().object);
        model.AddRealtimeCarLights().SetLights(true);
    }
    model.CreateShadow(false);

    Object* roof = model.GetAccessoryPlacementTransform("roof_pos");
    auto* mounted = roof ? roof->GetInChildren<BaseCarAccessory>() : nullptr;
    shownCars[spot] = {&model, roof ? roof : model.object,
                       mounted ? scale * std::clamp(mounted->Height() - 0.15f, 0.0f, 0.5f) : 0};
    // What special races add is made for the cars of a race, which have twice their size.
    if (AssetPtr<Template> look = special ? special->specialRaceBase.LoadNow() : nullptr)
        look->Instantiate(background.object)
            .Get<SpecialRaceBase>()
            ->AttatchToCar3DModel(model, &background.carAttatchmentRotation.at(spot)->transform, scale / 2);
    if (model.currentSpecialCarType == Car3DModel::SpecialCarType::Monster) // wide ones stand further apart
        model.GetTransform().SetLocalPosition(model.GetTransform().LocalPosition() * Vec3(1.25f, 1, 1));
    background.carZooms.at(spot)->ZoomToACar(&model, false);
}

void RaceStage::ShowTag(const MVRace& race, size_t spot) {
    ShowRaceParticipant& tag = *carParticipants[spot];
    tag.SetParticipant(race.participants[spot], int(spot) + 1, false);
    tag.object->SetActive(true);
    tag.GetTransform().SetLocalScale(0);
    Tweens::Scale(*tag.object, spot == 0 ? 1 : 0.75f, 0.25f)
        .Delay(0.5f + 0.1f * float(spot))
        .With(Ease::Spring)
        .OnStart([] { MVSoundManager::Play(&MVSoundManager::ss_Pop); });
}

void RaceStage::OnLateUpdate() {
    for (size_t spot = 0; spot < shownCars.size(); ++spot)
        if (shownCars[spot].roof) FollowCar(spot);
}

// Cars are framed by the window's shape.
void RaceStage::OnResized() {
    for (size_t spot = 0; spot < shownCars.size(); ++spot)
        if (auto& model = shownCars[spot].model)
            raceBackground3D->carZooms.at(spot)->ZoomToACar(model.Get(), false);
}

void RaceStage::FollowCar(size_t spot) {
    const ShownCar& car = shownCars[spot];
    Vec3 seen = raceBackground3D->GetBackgroundCamera().ToViewport(car.roof->transform.Position() +
                                                                   Up * car.extraHeight);
    Vec2 onCanvas = (Vec2(seen) - 0.5f) * _thisCanvas->GetRect().Size();
    Object& tag = *carParticipants[spot]->object;
    tag.GetRect().SetAnchoredY(onCanvas.y);
    // The arrow stays under its tag, wherever the car is panned to.
    float reach = tag.GetRect().Size().x / 2 - 44;
    _carParticipantsArrowRT[spot]->GetRect().SetAnchoredX(
        std::clamp(onCanvas.x - tag.GetRect().AnchoredPosition().x, -reach, reach));
}
