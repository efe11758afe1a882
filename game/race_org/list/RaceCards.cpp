#include "game/race_org/list/RaceCards.h"
#include "engine/scene/motion/Tween.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/race_org/list/RaceTokenButton.h"
#include "game/ui/TooltipsHandler.h"
#include <algorithm>

REGISTER_COMPONENT(RaceCards);

void RaceCards::Build(const std::vector<Ptr<MVRace>>& races, const RaceGroup& raceGroup) {
    Clear();
    for (auto& race : races) {
        Object& area = race->special.empty() ? *normalArea : *specialArea;
        auto* card = cardTemplate->Instantiate(&area).Get<RaceTokenButton>();
        card->object->name = race->name;
        cards.emplace_back(card);
        card->SetRace(
            race, [this](const std::string& id) { raceList->ShowRace(id, false, false); },
            [this](const std::string& id) { raceList->CollectReward(id); }, raceGroup);
    }
    EnableRaces();
    if (!std::exchange(popinElements, false)) return;
    int shown = 0;
    for (auto& card : cards) {
        if (!card->object->IsActive()) continue;
        card->GetTransform().SetLocalScale(0);
        Tweens::Scale(*card->object, 1, 0.15f).Delay(0.05f * float(shown++)).With(Ease::Spring);
    }
}

void RaceCards::Clear() {
    for (auto& card : std::exchange(cards, {})) card->object->Destroy();
}

void RaceCards::Remove(const std::string& raceID) {
    std::erase_if(cards, [&](auto& card) {
        if (card->Race().gsID() != raceID) return false;
        card->object->Destroy();
        return true;
    });
    EnableRaces();
}

void RaceCards::EnableRaces() {
    const GameSparksMetaSettingsRace& settings = MVManagers::Settings()->race;
    auto& progression = MVManagers::MyPlayer()->driver_progression;
    specials = {.isUnlocked =
                    progression && progression->GetLevel() >= settings.special_race_min_player_level};
    int normalRaces = 0;
    for (auto& card : cards)
        card->object->SetActive(card->Race().special.empty() ? normalRaces++ < settings.max_races_in_list
                                                             : AdmitSpecial(card->Race()));
}

bool RaceCards::AdmitSpecial(const MVRace& race) {
    if (!specials.isUnlocked) return false;
    if (race.DT_raceStartTime > MVManagers::Backend().GetCurrentTime()) {
        specials.nextStart =
            std::min(race.DT_raceStartTime, specials.nextStart.value_or(race.DT_raceStartTime));
        return false;
    }
    if (specials.started++ >= MVManagers::Settings()->race.max_special_races_in_list) return false;
    if (!race.is_closed) specials.current = race.special;
    return true;
}

bool RaceCards::ShowsAsOpen(const std::string& raceID) const {
    return std::ranges::any_of(cards, [&](auto& card) {
        return card->Race().gsID() == raceID && card->GetState() != RaceTokenButton::State::Closed;
    });
}

RaceTokenButton* RaceCards::FirstOpen() const {
    auto card = std::ranges::find_if(
        cards, [](auto& card) { return !card->Race().is_closed && card->object->IsActive(); });
    return card == cards.end() ? nullptr : card->Get();
}

void RaceCards::ShowRaceTimePopup() const {
    // Whoever comes back late finds the race that he has driven closed, and is told at the next one.
    RaceTokenButton* card = FirstOpen();
    if (card && card->Race().MyRank() >= 0 &&
        MVOnboarding::ShouldShowPostTooltip(MVOnboarding::PostOnboardingTooltips::RACETIMES))
        ShowBelowFirst(TooltipsHandler::ShowTooltip(Localized("onboarding_racetime"), *card->timeObj)
                           .SetAnchor(ToolTipAnchor::BUTTOM)
                           .SetDelay(0.5f)
                           .SetOffset(44)
                           .SetSecondAxisOffset(15)
                           .SetFollowTargetPosition(true, true));
}

void RaceCards::ShowBelowFirst(TooltipsHandler::Tooltip& hint) const {
    if (RaceTokenButton* card = FirstOpen()) hint.SetRoomBelow(*card->object, *hintRoom);
    hint.Start();
}
