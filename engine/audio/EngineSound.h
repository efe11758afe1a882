#pragma once
#include "engine/audio/AudioClip.h"
#include "engine/scene/Component.h"

class AudioSource;

// The sound of a motor: loops taken at several speeds, pitched by the present one and faded into each other.
class EngineSound : public Component {
public:
    struct Layer {
        AssetPtr<AudioClip> clip;
        float rpm = 1000; // at which the clip was taken

        FIELDS(clip, rpm)
    };

    std::string engineKey;
    float minimumRpm = 800, rpmLimit = 6000;
    bool usesGears = true;
    float gearBoxVolume = 0.5f;

    // Written by the game whenever they change. The engine idles until it hears of a speed.
    std::optional<float> currentRpm;
    bool gasPedal = true, isShifting = false;
    float speed = 0, topSpeed = 200; // km/h
    float masterVolume = 1;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateUpdate() override;

private:
    AudioSource& AddSource(const AssetPtr<AudioClip>& clip);

    std::vector<Layer> layers; // in the order of their speeds
    AssetPtr<AudioClip> wind;  // heard as the car gets faster
    std::vector<Ref<AudioSource>> sources;
    Ref<AudioSource> windSource;
    float rpm = 0, load = 0;

    SCENE_FIELDS(engineKey, minimumRpm, rpmLimit, usesGears, gearBoxVolume, masterVolume, layers, wind)
};
