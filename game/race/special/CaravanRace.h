/*
 * Holds the data of a towing race with two caravans: one in the physics behind the player's car,
 * and one without a hitch that stands in for the ghost's. The scene supplies the settings and the
 * driven caravan, while the replay copy, the cached components and the ghost's material are filled
 * in by Instantiate, so the race callbacks rely on that having run.
 */
#pragma once
#include "engine/core/math/Curve.h"
#include "engine/render/Material.h"
#include "engine/scene/assets/Template.h"
#include "game/race/special/TowingRace.h"

class DestructibleObject;
class Renderer;
class RigidBody;

// A race with a caravan that falls to pieces where it hits something.
class CaravanRace : public TowingRace {
public:
    void Instantiate(DizivUzerController& controller, CarController& car) override;
    void OnStartCountDown() override;
    void OnRaceStart() override;
    void OnUpdateCar(CarController& car) override;
    void OnSpawnGhost(Car3DModel& ghostCar) override;
    void OnSpecialEvent() override;
    // Null until Instantiate has made the copy.
    Object* GetSpecialTransform() const override { return caravanReplayObject.Get(); }
    // This class's own part in it reads only scene fields, not what Instantiate fills in.
    void AttatchToCar3DModel(Car3DModel& car, const Transform* rotationReference, float scale) override;

private:
    Object& Towed() const override { return *caravanObject; }

    // Switched off.
    Object& CreateSimpleCaravan(const std::string& name, Object* parent) const;
    void ColorCaravan(const Renderer& carmeshRenderer, Object& caravanRoot, bool isGhost) const;
    static void ColorKayak(Object& caravanRoot, const Color& color, bool isGhost);
    void SaveKayakColor(Object& caravanRoot);
    float InitialMass() const;
    void AddDownForce();
    void RegisterCaravanBreaking();

    Ref<Object> caravanObject;
    AssetPtr<Template> caravanSimpleObject; // for ghosts and previews
    AssetPtr<Texture> propsTexture;         // none: its parts carry their colours
    AssetPtr<Material> trailMaterial;
    Gradient trailsColorGradient;
    Ref<Object> centerOfMass;
    // Two separate switches: with both off, losing parts changes only the looks and the replay.
    bool decreaseDownforceOnDamage = false, decreaseMassOnDamage = false;
    float caravanBaseMass = 100, fragmentMass = 10, fragmentDownforceDecrease = 0;
    Curve fragmentDurabilityOverTime, fragmentMassMultiplierOverTime;
    // Also the running value: each lost part can lower it by fragmentDownforceDecrease, so 50 with
    // a decrease of 5 is 35 after three parts.
    float downForce = 0; // for each unit a second

    Ref<Object> caravanReplayObject;
    Ref<DestructibleObject> destructibleCaravan, destructibleCaravanReplay;
    Ref<RigidBody> caravanRigidBody;
    AssetPtr<Material> ghostProps;
    // Each Instantiate adds one, and the ghost takes the last.
    std::vector<Color> kayakColors;

    SCENE_FIELDS(caravanObject, caravanSimpleObject, propsTexture, trailMaterial, trailsColorGradient,
                 centerOfMass, decreaseDownforceOnDamage, decreaseMassOnDamage, caravanBaseMass, fragmentMass,
                 fragmentDownforceDecrease, fragmentDurabilityOverTime, fragmentMassMultiplierOverTime,
                 downForce)
};
