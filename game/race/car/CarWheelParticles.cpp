#include "game/race/car/CarWheelParticles.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "game/data/colors/ColorExtension.h"
#include "game/data/races/Track.h"
#include "game/race/DizivUzerController.h"
#include <algorithm>

REGISTER_COMPONENT(CarWheelParticles);

static constexpr float NightTint = 0.6f, NightSkidTint = 0.8f;
static constexpr float NightSkidLight = 0.3f, NightSkidOpacity = 0.6f;

void CarWheelParticles::MetaParticle::TintForNight() {
    if (skipVariant) return;
    // Always from the look by day, so that it never darkens further.
    bool isWhite = particleGradientColor.value_or(particle->startColor).color == Color();
    if (!isWhite || particle->SharedMaterials().empty()) {
        if (!particleGradientColor) particleGradientColor = particle->startColor;
        particle->startColor = LerpToColor(wheelParticleShadowColor, NightTint);
        return;
    }
    if (!particleMaterial) particleMaterial = particle->SharedMaterials()[0];
    auto tinted = particleMaterial->Copy();
    auto tint = [&](const char* name) {
        Color color = particleMaterial->GetColor(name);
        tinted->SetColor(name, ColorExtension::LerpKeepAlpha(color, wheelParticleShadowColor, NightTint));
    };
    tint("_Color");
    if (shadowMaterial) tint("_ColorDark");
    particle->SetMaterial(tinted);
}

void CarWheelParticles::MetaParticle::ShowAsByDay() {
    if (particleMaterial) particle->SetMaterial(particleMaterial);
    if (particleGradientColor) particle->startColor = *particleGradientColor;
}

Particles::StartColor CarWheelParticles::MetaParticle::LerpToColor(const Color& color, float amount) const {
    using ColorExtension::LerpKeepAlpha;
    if (!particleGradientColor) return {};
    Particles::StartColor tinted = *particleGradientColor;
    tinted.color = LerpKeepAlpha(tinted.color, color, amount);
    tinted.other = LerpKeepAlpha(tinted.other, color, amount);
    if (tinted.mode == Particles::StartColor::Mode::Gradient) tinted.mode = Particles::StartColor::Mode::One;
    return tinted;
}

void CarWheelParticles::WheelParticles::Play() {
    for (auto& meta : metaParticles) {
        meta.particle->emits = true;
        if (!meta.particle->IsPlaying()) meta.particle->Play();
    }
}

void CarWheelParticles::WheelParticles::Stop() {
    for (auto& meta : metaParticles) meta.particle->emits = false;
}

void CarWheelParticles::WheelParticles::Reset() {
    for (auto& meta : metaParticles) meta.particle->Clear();
}

void CarWheelParticles::WheelParticles::SetToVariant(TrackVariant variant) {
    for (auto& meta : metaParticles)
        variant == TrackVariant::Night ? meta.TintForNight() : meta.ShowAsByDay();
}

void CarWheelParticles::SetRoadType(RoadType::RoadTypes roadType) {
    if (roadType == _lastRoadType) return;
    auto& race = DizivUzerController::instance;
    if (roadType != RoadType::RoadTypes::NONE && !(race && race->currentLevelObj)) return;
    if (_debugParticle)
        Log::Plain("Set to " + std::string(NameOf(roadType)) + " " + std::to_string(Clock::Time()));
    currentWheelParticles = nullptr;
    for (auto& set : _wheelParticles) {
        if (set.roadType == roadType) currentWheelParticles = &set;
        set.Stop();
    }
    if (currentWheelParticles) currentWheelParticles->Play();
    _lastRoadType = roadType;
}

void CarWheelParticles::ResetParticles() {
    SetRoadType(RoadType::RoadTypes::NONE);
    for (auto& set : _wheelParticles) set.Reset();
}

void CarWheelParticles::SetInStartUp(bool set) {
    _inStartUp = set;
    if (!currentWheelParticles) return;
    for (auto& meta : currentWheelParticles->metaParticles) meta.particle->rate = set ? 10 : 0;
}

void CarWheelParticles::PlaySmokeParticles(float smokeEffect) {
    if (!currentWheelParticles || !currentWheelParticles->setStartSize) return;
    float size = currentWheelParticles->particleSizeCurve.At(smokeEffect < 0.1f ? 0 : smokeEffect);
    for (auto& meta : currentWheelParticles->metaParticles) meta.particle->sizeMultiplier = size;
}

CarWheelParticles::WheelParticles* CarWheelParticles::GetWheelParticleOfType(RoadType::RoadTypes roadType) {
    auto found = std::ranges::find(_wheelParticles, roadType, &WheelParticles::roadType);
    return found == _wheelParticles.end() ? nullptr : &*found;
}

Color CarWheelParticles::GetCurrentSkidColor() const {
    if (!currentWheelParticles) return Color(0, 0, 0);
    const Color& color = currentWheelParticles->skidColor;
    if (Track::currentTrackVariant != TrackVariant::Night) return color;
    Color tinted = Lerp(color, wheelParticleShadowColor, NightSkidTint);
    // A shade over the road, which keeps the light of the lamps.
    return Color(Vec4(tinted) * NightSkidLight).WithAlpha(NightSkidOpacity);
}

void CarWheelParticles::OnTrackVariantChanged() {
    for (auto& set : _wheelParticles) set.SetToVariant(Track::currentTrackVariant);
}
