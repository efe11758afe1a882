#include "game/scanner/screen/ScannerGauge.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"

REGISTER_COMPONENT(ScannerGauge);

static constexpr float GaugeStep = 0.2f; // of the ring

static int MissingSteps(const ScannerSlots& slots) { return slots.extra <= 0 ? 1 : 0; }
static float ShareOfRing(const ScannerSlots& slots, float charges) {
    return charges / float(std::max(1, slots.GetTotal() + MissingSteps(slots)));
}

void ScannerGauge::UpdatePowerSlots() {
    const ScannerSlots slots = MVManagers::MyPlayer()->scannerSlots;
    powerSlotsExtra->SetActive(MissingSteps(slots) > 0);
    for (auto& background : powerSlotsBackground)
        background->SetAmount(1 - float(MissingSteps(slots)) * GaugeStep);
    LerpPowerSlots(ShareOfRing(slots, slots.current));

    float missing = float(slots.GetTotal()) - slots.current;
    bool isCharging = missing != std::floor(missing);
    currentTextId = isCharging ? MissingSteps(slots) + int(missing) : -1;
    for (auto& highlight : highlightSlots) highlight->SetEnabled(isCharging);
    if (!isCharging) return highlightSlots.at(1)->SetAmount(0);
    highlightSlots.at(0)->GetTransform().SetLocalEuler({0, 0, -360 * GaugeStep * float(currentTextId)});
    UpdateRefillTimer();
}

void ScannerGauge::LerpPowerSlots(float target) {
    Tweens::Cancel(*this);
    Tweens::Value(this, powerSlots.at(0)->Amount(), target, 0.2f, [this](float share) { SetFill(share); });
}

void ScannerGauge::UpdateRefillTimer() {
    constexpr float plus = 0.005f; // hides the seam
    constexpr double SecondsBetweenRequests = 5;
    auto player = MVManagers::MyPlayer();
    if (!player || player->scannerSlots.current >= float(player->scannerSlots.GetTotal())) {
        currentTextId = -1;
        return;
    }
    const ScannerSlots& slots = player->scannerSlots;
    float slotMinutes = MVManagers::Settings()->scanner_slots.slot_charging_minutes;
    double minutesLeft = glm::fract(float(slots.GetTotal()) - slots.current) * slotMinutes -
                         (MVManagers::Backend().GetCurrentTime() - slots.collectTime).TotalMinutes();
    if (minutesLeft > 0) {
        float charges = std::floor(slots.current) + 1 - float(minutesLeft) / slotMinutes;
        if (!Tweens::IsTweened(*this)) SetFill(ShareOfRing(slots, charges));
        highlightSlots.at(1)->SetAmount(float(currentTextId) * GaugeStep + plus + powerSlots.at(0)->Amount());
        return;
    }
    if (Clock::RealSeconds() - lastGetScannerSlots > SecondsBetweenRequests) {
        lastGetScannerSlots = Clock::RealSeconds();
        MVManagers::Backend().progression->GetScannerSlots();
    }
    currentTextId = -1;
    highlightSlots.at(1)->SetAmount(0);
}

void ScannerGauge::SetFill(float share) {
    for (auto& fill : powerSlots) fill->SetAmount(share);
}
