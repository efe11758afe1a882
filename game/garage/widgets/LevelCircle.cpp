#include "game/garage/widgets/LevelCircle.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/GlobalDelayedActionHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/UniCar.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/garage/widgets/LevelCircleLevelUp.h"
#include "game/visuals/Grayscale.h"

REGISTER_COMPONENT(LevelCircle);

static constexpr const char* Fraction = "{0}/{1}";

static float Blend(float from, float to, float share) { return Lerp(from, to, Eased(Ease::QuadOut, share)); }

float LevelCircle::ShareOf(int parts, int cost) { return cost > 0 ? Clamp01(float(parts) / float(cost)) : 1; }

void LevelCircle::SetToCar(const Ptr<Car>& car, bool showLevelUp) {
    currentCar = car;
    const UpgradeLevel& level = *car->carData->upgrade_2;
    int parts = MVManagers::MyPlayer()->GetPartsForCar(*car->carData);
    Car::UpgradeIssue issue = car->CanUpgradeUp();
    bool isAtTop = issue == Car::UpgradeIssue::MAXLEVEL;
    ColorHandler& colors = *MVManagers::instance->colorHandler;
    const ButtonColor& highlight = *colors.buttonColorHighlight;

    levelText->SetText(std::to_string(level.current_level));
    levelText->SetColor(isAtTop && !car->IsOnCooldown() ? highlight.baseColor : Color(0, 0, 0));
    if (_levelCircleLevelUp) _levelCircleLevelUp->object->SetActive(false);
    if (fractionText)
        fractionText->SetText(FillText(Fraction, parts, isAtTop ? "--" : std::to_string(level.parts_cost)));
    SetLevelFill(isAtTop ? 1 : ShareOf(parts, level.parts_cost));
    levelFill->SetColor(highlight.baseColor);
    if (levelFillBackground) levelFillBackground->SetColor(highlight.shadowColor);

    HideSparkle();
    if (!showLevelUp || !_upgradeRawImage || isAtTop || issue == Car::UpgradeIssue::PARTS) return;
    colors.SetUpgradeParticle(*_upgradeRawImage);
    _upgradeRawImage->SetEnabled(true);
}

void LevelCircle::SetToUnicar(const UniCar& unicar) {
    if (fractionText) fractionText->object->SetActive(false);
    levelText->SetText(std::to_string(MVManagers::MyPlayer()->GetPartsForCar(unicar.Uni_key)));
    levelText->object->GetRect().SetAnchoredY(-11); // below the sign for parts
    partsTextObj->SetActive(true);
    SetLevelFill(unicar.CanBuild() ? 1 : 0);
    HideSparkle();
}

void LevelCircle::SetToShopCar(const std::string& uni_key, int amount, bool enableFillEffect, bool areHeld) {
    Ptr<Car> car = Car::GetCarOfType(uni_key, true);
    _currentParts = MVManagers::MyPlayer()->GetPartsForCar(uni_key);
    if (areHeld) _currentParts = std::max(_currentParts - amount, 0);
    _addedParts = amount;
    _nextLevelParts = car ? car->carData->upgrade_2->parts_cost : FirstCost;
    levelText->object->GetRect().SetAnchoredPosition({0, 0});
    levelText->SetText(FillText(Fraction, _currentParts, _nextLevelParts));
    if (fractionText) fractionText->object->SetActive(false);
    SetLevelFill(ShareOf(_currentParts, _nextLevelParts));
    SetFillEffect(ShareOf(_currentParts + amount, _nextLevelParts));
    if (levelFillEffect) levelFillEffect->SetEnabled(enableFillEffect);
}

void LevelCircle::SetLevelFill(float amount) {
    levelFill->SetAmount(amount);
    if (levelFillBackground) levelFillBackground->SetAmount(amount);
}

void LevelCircle::SetFillEffect(float amount) {
    if (!levelFillEffect) return;
    levelFillEffect->SetEnabled(true);
    levelFillEffect->SetAmount(amount);
}

void LevelCircle::SetGrayscale(bool set) {
    levelFill->SetMaterial(GrayscaleMaterial(set));
    if (levelFillBackground) levelFillBackground->SetMaterial(GrayscaleMaterial(set));
    if (_upgradeRawImage) _upgradeRawImage->SetMaterial(GrayscaleMaterial(set));
}

void LevelCircle::HideSparkle() {
    if (_upgradeRawImage) _upgradeRawImage->SetEnabled(false);
}

void LevelCircle::ShowLevelUp() {
    if (!_levelCircleLevelUp) return;
    levelText->SetText("");
    _levelCircleLevelUp->SetToLevel(currentCar->carData->upgrade_2->current_level);
    _levelCircleLevelUp->object->SetActive(true);
    _levelCircleLevelUp->StartLevelUpEffect();
}

void LevelCircle::ChangeXPFromTo(float from, float to, float waitTime) {
    Stop(changeXP);
    changeXP = Start(ChangeXPIE(from, to < from ? to + 1 : to, waitTime));
}

Routine LevelCircle::ChangeXPIE(float from, float to, float waitTime) {
    co_await Seconds(waitTime);
    co_await StartFillEffect(from, to, 0.3f);
    co_await Seconds(0.2);
    for (float time = 0; time < 1; time += Clock::FrameTime()) {
        SetLevelFill(Blend(from, to, time));
        co_await NextFrame();
    }
    if (levelFillEffect) levelFillEffect->SetEnabled(false);
    SetLevelFill(to);
}

// It goes on while the ring is hidden, as the cards of a toolbox are for a moment.
RoutineHandle LevelCircle::StartFillEffect(float from, float to, float time) {
    return GlobalDelayedActionHandler::Instance->Start(FillEffectIE(this, from, to, time));
}

Routine LevelCircle::FillEffectIE(Ref<LevelCircle> ring, float from, float to, float time) {
    for (float passed = 0; ring && passed < time; passed += Clock::FrameTime()) {
        ring->SetFillEffect(Blend(from, to, passed / time));
        co_await NextFrame();
    }
    if (ring) ring->SetFillEffect(to);
}

void LevelCircle::SetShopFillEffect() {
    if (levelFillEffect) StartFillEffect(levelFill->Amount(), levelFillEffect->Amount(), 0.5f);
}

void LevelCircle::SetToolboxFillEffect(float time) {
    SetShopFillEffect();
    Tweens::Value(this, float(_currentParts), float(_currentParts + _addedParts), time,
                  [this](float parts) {
                      if (levelText) levelText->SetText(FillText(Fraction, int(parts), _nextLevelParts));
                  })
        .Unscaled()
        .With(Ease::QuadOut);
}
