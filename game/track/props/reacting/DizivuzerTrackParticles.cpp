/*
 * Plays all its particle systems when the car is near enough and fast enough: with the place at
 * 0.4 and an adjustment of 0.03, a car at 0.42 counts and one at 0.44 does not.
 */
#include "game/track/props/reacting/DizivuzerTrackParticles.h"
#include "engine/render/effects/Particles.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(DizivuzerTrackParticles);

void DizivuzerTrackParticles::PlayParticles(float carSpeed, const Transform& car, double carPercent) {
    if (_useTrackPercent && std::abs(carPercent - _trackPercent) > _adjustment) return;
    if (carSpeed < _minSpeed) return;
    for (auto& particles : _particleSystems) {
        if (_setToCarForward) particles->GetTransform().SetRotation(LookRotation(car.Forward()));
        particles->Play();
    }
}
