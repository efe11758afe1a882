#include "game/ui/widgets/PlayerLevel.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/buttons/ButtonHighlight.h"
#include "game/ui/widgets/PlayerNameAndImage.h"
#include <algorithm>

REGISTER_COMPONENT(PlayerLevel);

void PlayerLevel::SetToPlayer(Ptr<GSPlayer> player) {
    if (!player) player = MVManagers::MyPlayer();
    if (!player || !player->setFromGamesparks || !player->driver_progression)
        return Log::Failure("Player not set!");
    PlayerDriverProgressionLevel& progression = *player->driver_progression;
    int level = progression.GetLevel();
    int highest = MVManagers::Settings()->driver_progression.max_driver_progression_level;
    playerLevel->SetText(std::to_string(level));
    if (highest < level + 1) {
        std::string max = Localized("DriverProgression", "max");
        nextLevel_Text->SetFits(true);
        nextLevel_Text->SetText(Culture::Current().ToUpper(max));
    } else {
        nextLevel_Text->SetText(std::to_string(level + 1));
    }

    // A step that was filled just now stays so, though its reward comes only with the next record.
    bool hasReward = progression.ShouldHighlight();
    bool isAtEnd = level >= highest && progression.xp >= progression.progression.total_xp;
    float fill = hasReward || isAtEnd ? 1 : progression.CurrentStepPercentage();
    SetHighlight(fill >= 1);
    _nextIsLevel = !progression.unclaimedLevelRewards.empty() || progression.IsNextRewardLevel();
    levelFill->GetRect().SetRightInset(RightSize(fill));
    if (_playerNameAndImage) {
        _playerNameAndImage->SetPlayerName(player->PlayerDisplayName());
        _playerNameAndImage->SetPlayerProfilePicture(*player);
    }
    ShowXP(progression);
    _nextLevelObj->SetActive(_nextIsLevel);
    _nextStepObj->SetActive(!_nextIsLevel);
}

void PlayerLevel::ShowXP(const PlayerDriverProgressionLevel& progression) {
    int gained = int(progression.CurrentLevelXP()), needed = progression.progression.xp_to_next_level;
    auto& levels = *MVManagers::instance->mvDriverProgressionManager;
    bool isFull = progression.GetLevel() < progression.GetRawLevel(); // until its rewards are fetched
    if (isFull) gained = needed = levels.GetLevelByIndex(progression.GetLevel())->Xp_to_next_level;
    xp_Text->SetText(FillText("{0}/{1}", std::min(gained, needed), needed));
}

float PlayerLevel::RightSize(float fill) const {
    constexpr float StepMarker = 44; // takes the end of the bar
    float width = levelBG->GetRect().Size().x, way = _nextIsLevel ? width : width - StepMarker;
    return width - way * std::clamp(fill, 0.0f, 1.0f);
}

void PlayerLevel::SetHighlight(bool on) {
    if (on == _lastHighlight) return;
    _lastHighlight = on;
    ColorHandler& colors = *MVManagers::instance->colorHandler;
    auto paint = [on](const auto& images, const AssetPtr<ButtonColor>& lit,
                      const AssetPtr<ButtonColor>& normal) {
        for (auto& image : images) image->SetColor((on ? lit : normal)->baseColor);
    };
    paint(_blueColors, colors.buttonColorBlue, colors.buttonColorGray);
    paint(_grayColors, colors.buttonColorWhite, colors.buttonColorGray);
    paint(_whiteColors, colors.buttonColorHighlight, colors.buttonColorWhite);
    if (!_backgroundImage) return;
    if (_highlightObj) {
        _highlightObj->SetActive(on);
    } else if (on) {
        _highlightObj = &colors.highlightPrefab->Instantiate(_backgroundImage->object);
        _highlightObj->Get<ButtonHighlight>()->SetMaskTopButtom(0, 0);
    }
    paint(std::vector{_backgroundImage}, colors.buttonColorHighlight, colors.buttonColorWhite);
}

void PlayerLevel::ChangeXPFromTo(float from, float to, float wait) {
    if (auto player = MVManagers::MyPlayer(); player && player->driver_progression)
        ShowXP(*player->driver_progression);
    if (from == to) return;
    Stop(changeXP);
    changeXP = Start(ChangeXPIE(from, to < from ? to + 1 : to, wait));
}

Routine PlayerLevel::ChangeXPIE(float from, float to, float wait) {
    constexpr float GainTime = 0.3f, FillTime = 1;
    co_await Seconds{wait};
    levelFillBG->SetActive(true);
    for (double start = Clock::Time(); Clock::Time() < start + GainTime; co_await NextFrame{})
        levelFillBG->GetRect().SetRightInset(
            RightSize(Lerp(from, to, float(Clock::Time() - start) / GainTime)));
    levelFillBG->GetRect().SetRightInset(RightSize(to));
    co_await Seconds{0.2};

    to = std::clamp(to, 0.0f, 1.0f);
    if (to == 1) MVSoundManager::Play(&MVSoundManager::ss_LevelUpReady);
    for (double start = Clock::Time(); Clock::Time() < start + FillTime; co_await NextFrame{}) {
        float value = Lerp(from, to, float(Clock::Time() - start) / FillTime);
        SetHighlight(value >= 1);
        levelFill->GetRect().SetRightInset(RightSize(value));
    }
    levelFillBG->SetActive(false);
    levelFill->GetRect().SetRightInset(RightSize(to));
    SetHighlight(to >= 1);
}
