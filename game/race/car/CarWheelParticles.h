#pragma once
#include "engine/render/effects/Particles.h"
#include "game/core/Broadcasts.h"
#include "game/data/Enums.h"
#include "game/track/RoadType.h"

// What a wheel throws up and leaves behind, by the surface below it.
class CarWheelParticles : public Component, public ITrackVariantChanged {
public:
    struct MetaParticle {
        Ref<Particles> particle;
        AssetPtr<Material> particleMaterial; // as it is by day; taken from the particles when first needed
        bool shadowMaterial = false;         // it has a dark colour too
        bool skipVariant = false;            // keeps its look at night
        std::optional<Particles::StartColor> particleGradientColor; // by day

        void TintForNight();
        void ShowAsByDay();
        // The colour by day, so far on its way to the other one.
        Particles::StartColor LerpToColor(const Color& color, float amount) const;

        FIELDS(particle, particleMaterial, shadowMaterial, skipVariant)
    };
    // For one surface.
    struct WheelParticles {
        RoadType::RoadTypes roadType = RoadType::RoadTypes::NONE;
        std::vector<MetaParticle> metaParticles;
        bool setStartSize = false; // the smoke's amount sizes them, by this curve
        Curve particleSizeCurve;
        Color skidColor;
        float skidWidth = 0.25f, skidIntensistyMultiplier = 1, skidMin = 0;

        void Play();
        void Stop();
        void Reset();
        void SetToVariant(TrackVariant variant);

        FIELDS(roadType, metaParticles, setStartSize, particleSizeCurve, skidColor, skidWidth,
               skidIntensistyMultiplier, skidMin)
    };

    // How shadows are coloured on the present track.
    static inline Color wheelParticleShadowColor{1, 1, 1};

    void SetRoadType(RoadType::RoadTypes roadType);
    void ResetParticles();
    bool IsInStartUp() const { return _inStartUp; }
    void SetInStartUp(bool set);
    void PlaySmokeParticles(float smokeEffect);
    WheelParticles* GetWheelParticleOfType(RoadType::RoadTypes roadType);

    Color GetCurrentSkidColor() const;
    float GetCurrentSkidWidth() const {
        return currentWheelParticles ? currentWheelParticles->skidWidth : 0.25f;
    }
    float GetCurrentSkidMultiplier() const {
        return currentWheelParticles ? currentWheelParticles->skidIntensistyMultiplier : 1;
    }
    float GetCurrentSkidMin() const { return currentWheelParticles ? currentWheelParticles->skidMin : 1; }

    void OnTrackVariantChanged() override;

private:
    std::vector<WheelParticles> _wheelParticles;
    bool _debugParticle = false; // logs each change of surface

    WheelParticles* currentWheelParticles = nullptr;
    RoadType::RoadTypes _lastRoadType = RoadType::RoadTypes::NONE;
    bool _inStartUp = false;

    SCENE_FIELDS(_wheelParticles, _debugParticle)
};
