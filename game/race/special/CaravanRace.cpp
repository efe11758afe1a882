/*
 * Runs a race with a breakable caravan behind the car. Instantiate prepares the driven caravan and
 * a hidden copy for the ghost, the countdown hitches the driven one, and the race start turns on
 * its collision checks. Each part it then throws is noted in the replay and can make it lighter or
 * weaken its downforce. On the ghost's side, OnSpawnGhost colours and shows the copy, and each
 * OnSpecialEvent throws one of its parts.
 */
#include "game/race/special/CaravanRace.h"
#include "engine/physics/RigidBody.h"
#include "engine/physics/joints/SixAxisJoint.h"
#include "game/core/ExtensionMethods.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"
#include "game/race/ghost/DizivUzerReplay.h"
#include "game/track/props/loose/DestructibleObject.h"
#include "game/visuals/GetRandomColor.h"
#include "game/visuals/cars/Car3DModel.h"
#include "game/visuals/cars/CarMaterialNames.h"

REGISTER_COMPONENT(CaravanRace, TowingRace);

void CaravanRace::Instantiate(DizivUzerController& controller, CarController& car) {
    // The base class goes first, before this class builds its own objects on top.
    TowingRace::Instantiate(controller, car);
    caravanRigidBody = caravanObject->Get<RigidBody>();
    caravanReplayObject = &CreateSimpleCaravan("caravanReplayObject", object);
    destructibleCaravanReplay = caravanReplayObject->Get<DestructibleObject>();
    destructibleCaravan = caravanObject->Get<DestructibleObject>();
    destructibleCaravan->trailMaterial = trailMaterial;
    destructibleCaravan->trailColorGradient = trailsColorGradient;
    destructibleCaravan->fragmentDurability = fragmentDurabilityOverTime;
    destructibleCaravan->onThrowFragment.Add(this, [this] { RegisterCaravanBreaking(); });
    // The colour is taken while the kayak is still on the caravan, so that the ghost's kayak can
    // match it later.
    SaveKayakColor(*caravanObject);
    // A copy, because the name and texture set below would otherwise change the material the
    // ghost's body uses.
    ghostProps = controller.raceReplay->GhostBodyMaterial().Copy();
    ghostProps->name = "Ghost_Props";
    ghostProps->SetTexture(propsTexture);
}

Object& CaravanRace::CreateSimpleCaravan(const std::string& name, Object* parent) const {
    const Transform& place = caravanObject->transform;
    Object& caravan = caravanSimpleObject->InstantiateAt(place.Position(), place.Rotation(), parent);
    caravan.name = name;
    caravan.SetActive(false);
    return caravan;
}

void CaravanRace::OnStartCountDown() {
    // A repeated countdown must not add a second joint to the car.
    if (IsHitched()) return;
    if (auto& model = carController->carModel)
        ColorCaravan(model->GetCarBodyRenderer(), *caravanObject, false);
    caravanRigidBody->SetMass(InitialMass());
    caravanRigidBody->SetCenterOfMass(centerOfMass->transform.LocalPosition());
    auto& hook = carController->object->Add<SixAxisJoint>();
    hook.turning = {.degrees = 40, .bounciness = 1};
    hook.rolling = {.degrees = 30, .bounciness = 1};
    hook.connectedMassScale = 6;
    // The joint sits on the car's object and gets its limits before Hitch takes it over.
    Hitch(hook);
}

float CaravanRace::InitialMass() const {
    float mass = caravanBaseMass;
    for (size_t i = 0; i < destructibleCaravan->seperateParts.size(); ++i)
        mass += fragmentMass + fragmentMassMultiplierOverTime.At(float(i));
    return mass;
}

void CaravanRace::OnRaceStart() { destructibleCaravan->SetShouldCheckForCollisions(true); }

void CaravanRace::OnUpdateCar(CarController& car) {
    TowingRace::OnUpdateCar(car);
    if (IsHitched()) AddDownForce();
}

void CaravanRace::AddDownForce() {
    // The push grows with speed and is nothing at a standstill: a downForce of 50 at speed 20
    // gives 1000. It follows the caravan's own up direction, so a tilted caravan is pressed
    // towards its floor, not straight down.
    caravanRigidBody->AddForce(-caravanObject->transform.Up() * downForce * caravanRigidBody->Speed());
}

void CaravanRace::RegisterCaravanBreaking() {
    // Parts that come off before or after the race neither enter the replay nor change the
    // handling.
    if (!dizivUzerController->IsRaceGoing()) return;
    dizivUzerController->raceReplay->AddExtraEventTime();
    if (decreaseMassOnDamage) {
        // With a fragmentMass of 10 and a share of 0.5, this part takes 5 off the mass.
        float share = fragmentMassMultiplierOverTime.At(destructibleCaravan->GetDestructionProgress());
        caravanRigidBody->SetMass(caravanRigidBody->Mass() - fragmentMass * share);
    }
    if (decreaseDownforceOnDamage) downForce -= fragmentDownforceDecrease;
}

void CaravanRace::OnSpawnGhost(Car3DModel& ghostCar) {
    // Colours go on before the copy is shown. This needs ghostProps and a saved kayak colour, both
    // of which come from Instantiate.
    ColorCaravan(ghostCar.GetCarBodyRenderer(), *caravanReplayObject, true);
    ColorKayak(*caravanReplayObject, kayakColors.back(), true);
    caravanReplayObject->SetActive(true);
}

void CaravanRace::OnSpecialEvent() { destructibleCaravanReplay->ThrowNextPart(); }

void CaravanRace::AttatchToCar3DModel(Car3DModel& car, const Transform* rotationReference, float scale) {
    // Every call makes a caravan of its own, named after the car, so several previews can stand
    // side by side.
    Object& caravan = CreateSimpleCaravan(car.object->name + "_simple_caravan", nullptr);
    ColorCaravan(car.GetCarBodyRenderer(), caravan, false);
    HangBehind(caravan, car, rotationReference, scale);
}

void CaravanRace::ColorCaravan(const Renderer& carmeshRenderer, Object& caravanRoot, bool isGhost) const {
    std::vector<ExtensionMethods::MaterialStringPair> looks;
    for (auto& material : carmeshRenderer.SharedMaterials())
        if (CarMaterialNames::IsBody(material)) looks = {{"CarColor", material}};
    if (isGhost) looks.push_back({"Props", ghostProps});
    // The driven caravan and the simple one must share this path, and each child on it needs a
    // Renderer.
    for (Object* part : caravanRoot.Find("Caravan/caravan")->Children())
        ExtensionMethods::SwapOutMaterials(*part->Get<Renderer>(), looks);
}

// None once it has come off.
static GetRandomColor* KayakOf(Object& caravanRoot) {
    Object* kayak = caravanRoot.Find("Caravan/caravan/kayak");
    return kayak ? kayak->Get<GetRandomColor>() : nullptr;
}

void CaravanRace::ColorKayak(Object& caravanRoot, const Color& color, bool isGhost) {
    GetRandomColor* kayak = KayakOf(caravanRoot);
    if (!kayak) return;
    // Set before the tint, so that it already holds when the colour is applied.
    kayak->makeGhost = isGhost;
    kayak->SetTint(color);
}

void CaravanRace::SaveKayakColor(Object& caravanRoot) {
    // Needs the kayak to be in place; there is no check here as there is in ColorKayak.
    kayakColors.push_back(KayakOf(caravanRoot)->GetUsedTint());
}
