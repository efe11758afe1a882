#pragma once
#include "engine/core/math/Curve.h"
#include "engine/scene/assets/Template.h"
#include "game/track/RoadType.h"
#include "game/track/props/loose/DizivUzerPhysicProp.h"

class AudioMixer;
class AudioSource;
class CarController;
class DizivUzerCamera;
class DizivUzerController;
class EngineSound;
class SoundSource;

// The race car's sounds: its engine and gears, drifts, the ground beside the road, and impacts.
class DizivuzerSound : public Component {
public:
    struct DriftSounds {
        RoadType::RoadTypes roadType = RoadType::RoadTypes::NONE;
        Ref<SoundSource> ss_main, ss_release;

        void SetVolume(float volume);
        // Unless it plays already.
        void PlayDrift();
        void PlayRelease(float delay);

        FIELDS(roadType, ss_main, ss_release)
    };

    static constexpr int CallbackOrder = -40; // has its usual engine before the race chooses the car's

    void SetToCarSound(const std::string& engineKey);
    void ShiftGear();
    void PlayDrift(RoadType::RoadTypes roadType);
    // Volumes, 0 to 1.
    void SetDrift(float drift);
    void SetDirt(float dirt);
    void PlayImpact(DizivUzerPhysicProp::ImpactType impactType);
    void SetPause(bool set);

    void OnStarted() override;
    void OnUpdate() override;

private:
    void InstantiateSound(const AssetPtr<Template>& soundObj);
    void FadeEngine();
    void SetVolume();

    Ref<DizivUzerController> dizivUzerController;
    Ref<CarController> carController;
    Ref<DizivUzerCamera> dizivUzerCamera;
    Ref<AudioMixer> audioMixer;
    Curve _RPMSoundCurve;                      // share of the engine's speed, by its load
    std::vector<AssetPtr<Template>> soundList; // engines; the first one stands in for unknown ones
    std::vector<DriftSounds> _driftSounds;     // one for a surface
    AssetPtr<Template> _gearShiftTemplate;
    float _velocityVsRPM = 0.5f, _RPMLerpScale = 1, _gearShiftTime = 0.2f;
    Ref<AudioSource> sound_dirt;
    Ref<SoundSource> ss_impactPlastic, ss_impactMetal, ss_impactWood, ss_impactCar, ss_impactHay;

    Ref<EngineSound> _engineSound;
    bool isPaused = false;
    float engineShare = 1; // of its usual volume
    float lastCarRPM = 0;
    double _gearShift = 0; // when it ends, in game time

    SCENE_FIELDS(dizivUzerController, carController, dizivUzerCamera, audioMixer, _RPMSoundCurve, soundList,
                 _driftSounds, _gearShiftTemplate, _velocityVsRPM, _RPMLerpScale, _gearShiftTime, sound_dirt,
                 ss_impactPlastic, ss_impactMetal, ss_impactWood, ss_impactCar, ss_impactHay)
};
