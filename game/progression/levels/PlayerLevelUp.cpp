#include "game/progression/levels/PlayerLevelUp.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/widgets/PlayerNameAndImage.h"

REGISTER_COMPONENT(PlayerLevelUp);

static void SpringToScale(Object& thing, float scale, float seconds, float delay) {
    Tweens::Scale(thing, scale, seconds).Delay(delay).With(Ease::Spring).Unscaled();
}

static void StopLevelUpLoop() {
    if (MVManagers::instance && MVManagers::instance->mvSoundManager)
        if (auto& loop = MVManagers::instance->mvSoundManager->ss_LevelUpLoop) loop->StopSound();
}

void PlayerLevelUp::ShowLevelUp(int from, int to) {
    _playerName->SetPlayerProfilePicture(*MVManagers::MyPlayer());
    object->SetActive(true);
    StopAll();
    Start(ShowLevelUpIE(from, to));
}

void PlayerLevelUp::OnDisabled() { StopLevelUpLoop(); }

void PlayerLevelUp::Rewind() {
    Tweens::Cancel(*_parentObj);
    _parentObj->GetRect().SetAnchoredX(0);
    _levelUpText->GetRect().SetAnchoredY(0);
    for (Object* part : {_levelMask.Get(), _levelUpText.Get(), _playerName->object})
        part->transform.SetLocalScale(0);
    _levelUpBackground->SetAlpha(0);
    _levelUpRays->SetAlpha(0);
}

Routine PlayerLevelUp::ShowLevelUpIE(int from, int to) {
    constexpr float FadeTime = 0.3f;
    MVSoundManager::Play(&MVSoundManager::ss_LevelUpStart);
    MVSoundManager::Play(&MVSoundManager::ss_LevelUpLoop);
    Rewind();
    RollNumbers(from, to, 0);
    _levelUpBackground->FadeTo(0.9f, FadeTime).Unscaled();
    _levelUpRays->FadeTo(0.5f, FadeTime).Unscaled();
    SpringToScale(*_levelUpText, 1, 0.2f, 0.2f);
    co_await RealSeconds{0.75};

    Tweens::MoveAnchoredY(*_levelUpText, 162, 0.2f).With(Ease::QuadOut).Unscaled();
    SpringToScale(*_playerName->object, 1, 0.2f, 0.1f);
    SpringToScale(*_levelMask, 1, 0.2f, 0.1f);
    co_await RealSeconds{1};

    Tweens::Value(this, 0, 1, 1, [=, this](float raise) { RollNumbers(from, to, raise); })
        .With(Ease::QuadInOut)
        .Unscaled();
    co_await RealSeconds{1.2};

    SpringToScale(*_levelMask, 2, 0.15f, 0);
    co_await RealSeconds{0.5};

    onLevelShown.Raise();
    co_await RealSeconds{0.5};

    Tweens::MoveAnchoredX(*_parentObj, -MVscreenresolutionHelper::LocalScreenWidth(), FadeTime)
        .With(Ease::QuadIn)
        .Unscaled();
    _levelUpBackground->FadeTo(0, FadeTime).Unscaled();
    _levelUpRays->FadeTo(0, FadeTime).Unscaled();
    StopLevelUpLoop();
    co_await RealSeconds{FadeTime};
    object->SetActive(false);
}

void PlayerLevelUp::RollNumbers(int from, int to, float raise) {
    bool isMax = to == MVManagers::Settings()->driver_progression.max_driver_progression_level + 1;
    bool keepsTens = to > 10 && to % 10 != 0 && !isMax;
    auto show = [&](Text& label, std::string number) {
        float ems = raise * label.LargestSize() / label.ShownSize(); // a word is set smaller than a number
        std::string tag = "<voffset=" + Culture::Invariant().Format(ems, "0.###") + "em>";
        label.SetText(number.insert(keepsTens ? number.size() - 1 : 0, tag));
    };
    show(*_currentLevel, std::to_string(from));
    show(*_nextLevel, isMax ? Localized("DriverProgression", "max") : std::to_string(to));
}
