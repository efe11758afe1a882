#include "game/race/car/WheelSkid.h"
#include "engine/core/time/Clock.h"
#include "engine/physics/wheels/WheelCollider.h"
#include "game/race/car/CarWheelParticles.h"
#include "game/race/car/Skidmarks.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(WheelSkid);

static constexpr float SKID_FX_SPEED = 10, MAX_SKID_INTENSITY = 40, WHEEL_SLIP_MULTIPLIER = 10;
static constexpr int offAmountThreshold = 3;

void WheelSkid::SetSkitActive(bool set) {
    if (set) {
        lastPos = GetTransform().Position();
        velocity = Vec3(0);
    }
    useSkit = set;
}

void WheelSkid::SetSkidController(Skidmarks* controller) {
    skidmarksController = controller;
    lastSkid = -1; // of another mesh
}

void WheelSkid::OnFixedStep() {
    velocity = GetTransform().Position() - lastPos;
    lastPos = GetTransform().Position();
    if (!useSkit || !skidmarksController) return;

    intensity = 0;
    const WheelCollider::Contact* contact = wheelCollider->GroundContact();
    if (!contact) {
        ++offAmount;
        if (onGround && offAmount == offAmountThreshold) {
            AddMark(GetTransform().Position(), 0);
            onGround = false;
        }
        if (!onGround) {
            if (wheelParticles) wheelParticles->SetRoadType(RoadType::RoadTypes::IN_AIR);
            return;
        }
    } else {
        if (contact->collider) currentRoadType = RoadType::Of(*contact->collider).value_or(currentRoadType);
        _hitPos = BelowModelWheel(contact->point, contact->normal);
        offAmount = 0;
        if (!onGround) AddMark(_hitPos, 0); // a new strip
    }
    if (wheelParticles) wheelParticles->SetRoadType(currentRoadType);
    onGround = true;
    Slide(contact ? contact->sidewaysSlip : 0);
}

Vec3 WheelSkid::BelowModelWheel(const Vec3& ground, const Vec3& normal) const {
    if (!_modelWheel) return ground;
    Vec3 shown = _modelWheel->transform.Position();
    return shown - normal * glm::dot(shown - ground, normal);
}

void WheelSkid::Slide(float sidewaysSlip) {
    float lateral = std::abs(GetTransform().DirectionToLocal(velocity).x);
    float ahead = glm::dot(velocity, GetTransform().Forward()) / 10;
    float total =
        lateral + std::max(0.0f, (10 - ahead) * std::abs(ahead - sidewaysSlip) * WHEEL_SLIP_MULTIPLIER);
    CarWheelParticles* particles = wheelParticles.Get();
    if (particles)
        total = std::max(total, particles->GetCurrentSkidMin()) * particles->GetCurrentSkidMultiplier();
    if (total < SKID_FX_SPEED) {
        lastSkid = -1;
        return;
    }
    intensity = Clamp01(total / MAX_SKID_INTENSITY);
    AddMark(_hitPos + velocity * Clock::StepLength(), intensity);
    if (particles) particles->PlaySmokeParticles(intensity);
}

// Strips end where their sections lie too far apart, as they would at high speed.
void WheelSkid::AddMark(const Vec3& position, float strength) {
    constexpr float LongestSection = 0.5f;
    constexpr int MostSections = 4;
    Vec3 from = std::exchange(lastMark, position);
    int sections = int(glm::distance(from, position) / LongestSection) + 1;
    if (lastSkid < 0 || sections > MostSections) sections = 1;
    for (int i = 1; i <= sections; ++i)
        AddSection(Lerp(from, position, float(i) / float(sections)), strength);
}

void WheelSkid::AddSection(const Vec3& position, float strength) {
    if (CarWheelParticles* particles = wheelParticles.Get())
        lastSkid = skidmarksController->AddSkidMark(position, Up, Clamp01(strength - _extraWidth * 0.5f),
                                                    particles->GetCurrentSkidColor(),
                                                    particles->GetCurrentSkidWidth() + _extraWidth, lastSkid);
    else
        lastSkid = skidmarksController->AddSkidMark(position, Up, strength, lastSkid);
}

void WheelSkid::OnUpdate() {
    if (_modelWheel && wheelParticles)
        wheelParticles->GetTransform().SetPosition(_modelWheel->transform.Position() -
                                                   Vec3(0, _modelWheelYOffset, 0));
}
