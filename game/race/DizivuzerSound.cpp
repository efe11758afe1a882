#include "game/race/DizivuzerSound.h"
#include "engine/audio/AudioMixer.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/EngineSound.h"
#include "engine/audio/GearBoxSound.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/race/DizivUzerCamera.h"
#include "game/race/DizivUzerController.h"
#include "game/race/car/CarController.h"

REGISTER_COMPONENT(DizivuzerSound);

static constexpr float SpeedToKilometres = 3.6f;
static constexpr float EngineFadeTime = 0.3f; // real seconds

void DizivuzerSound::DriftSounds::SetVolume(float volume) {
    ss_main->SetVolume(volume);
    ss_release->SetVolume(volume);
}

void DizivuzerSound::DriftSounds::PlayDrift() {
    if (ss_main->IsPlaying()) return;
    ss_main->PlaySound();
    PlayRelease(float(ss_main->GetAudioSource().Length()));
}

void DizivuzerSound::DriftSounds::PlayRelease(float delay) { ss_release->PlaySound(delay); }

void DizivuzerSound::OnStarted() {
    sound_dirt->Play();
    if (!_engineSound) InstantiateSound(soundList.at(0));
}

void DizivuzerSound::SetToCarSound(const std::string& engineKey) {
    for (auto& engine : soundList)
        if (engine->Root().Get<EngineSound>()->engineKey == engineKey) return InstantiateSound(engine);
    Log::Plain("Could not find " + engineKey);
}

void DizivuzerSound::InstantiateSound(const AssetPtr<Template>& soundObj) {
    if (_engineSound) _engineSound->object->Destroy();
    Object& engine = soundObj->Instantiate(object);
    engine.transform.SetLocalPosition(Vec3(0));
    _engineSound = engine.Get<EngineSound>();
    MVSoundManager::SetVolume(*_engineSound);
    if (!_engineSound->usesGears) return;
    Object& gears = _gearShiftTemplate->Instantiate(&engine);
    gears.Get<GearBoxSound>()->masterVolume = _engineSound->gearBoxVolume;
}

void DizivuzerSound::OnUpdate() {
    if (isPaused != dizivUzerController->IsPaused()) SetPause(!isPaused);
    FadeEngine();
    if (isPaused) return;
    if (_engineSound && Clock::Time() >= _gearShift) _engineSound->isShifting = false;
    SetVolume();
    float far = InverseLerp(60, 120, dizivUzerCamera->CameraCarDistance());
    audioMixer->SetFloat("EngineLPFFrequency", 17000 - 15000 * far);
    audioMixer->SetFloat("EngineHPFFrequency", 20 + 130 * far);
}

void DizivuzerSound::SetPause(bool set) {
    isPaused = set;
    auto hold = [set](AudioSource& sound) { set ? sound.Pause() : sound.Resume(); };
    hold(*sound_dirt);
    for (auto& drift : _driftSounds) {
        hold(drift.ss_main->GetAudioSource());
        hold(drift.ss_release->GetAudioSource());
    }
}

// It keeps its speed in a pause, and would go on roaring.
void DizivuzerSound::FadeEngine() {
    float step = Clock::UnscaledFrameTime() / EngineFadeTime;
    engineShare = Clamp01(engineShare + (isPaused ? -step : step));
    MVSoundManager::SetVolume(*_engineSound, engineShare);
}

void DizivuzerSound::SetVolume() {
    const CarController& car = *carController;
    EngineSound& engine = *_engineSound;
    bool isPressed =
        dizivUzerController->currentCarInputState == DizivUzerController::CarInputState::ACCELERATING;
    float rate = _RPMLerpScale * Clock::FrameTime() * (isPressed ? 1.0f : 2.0f);
    lastCarRPM = Lerp(lastCarRPM, car.CurrentRPM() / 3000, rate);

    float speed = car.CurrentSpeedRaw() * SpeedToKilometres, share = speed / car.m_Topspeed;
    if (engine.usesGears) {
        float top = car.m_Topspeed / CarController::NoOfGears * float(car.CurrentGear() + 1);
        share = Lerp(share, speed / top, 0.3f);
    }
    float load = _RPMSoundCurve.At(Clamp01(Lerp(share, lastCarRPM, _velocityVsRPM)));
    if (car.jumpTime > 0.1f) load = 1;
    engine.gasPedal = isPressed && !(engine.usesGears && engine.isShifting);
    engine.currentRpm = engine.minimumRpm + load * (engine.rpmLimit - engine.minimumRpm);
    engine.speed = speed + 1;
    engine.topSpeed = car.m_Topspeed;
}

void DizivuzerSound::ShiftGear() {
    if (!_engineSound || !_engineSound->usesGears) return;
    _engineSound->isShifting = true;
    _gearShift = Clock::Time() + _gearShiftTime;
}

void DizivuzerSound::PlayDrift(RoadType::RoadTypes roadType) {
    for (auto& sounds : _driftSounds)
        if (sounds.roadType == roadType) sounds.PlayDrift();
}

void DizivuzerSound::SetDrift(float drift) {
    for (auto& sounds : _driftSounds) sounds.SetVolume(drift);
}

void DizivuzerSound::SetDirt(float dirt) { MVSoundManager::SetVolume(*sound_dirt, dirt); }

void DizivuzerSound::PlayImpact(DizivUzerPhysicProp::ImpactType impactType) {
    using enum DizivUzerPhysicProp::ImpactType;
    switch (impactType) {
    case PLASTIC:
        return ss_impactPlastic->PlaySound();
    case WOOD:
        return ss_impactWood->PlaySound();
    case METAL:
        return ss_impactMetal->PlaySound();
    case CAR_CRASH:
        return ss_impactCar->PlaySound();
    case HAY:
        return ss_impactHay->PlaySound();
    case NONE:
        return;
    }
}
