#include "game/race_org/list/RaceTokenButton.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/KillSwitch.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/RaceGroup.h"
#include "game/data/races/Track.h"
#include "game/garage/list/BaseCarlist.h"
#include "game/garage/widgets/StatsRating.h"
#include "game/ui/MVMessage.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/countdown/TimeUpdateUIText.h"
#include "game/ui/widgets/PlayerNameAndImage.h"
#include "game/visuals/Grayscale.h"

REGISTER_COMPONENT(RaceTokenButton, RaceRequirementsVisuals);

static constexpr double BlinkingMinutes = 10; // before the end

void RaceTokenButton::SetRace(const Ptr<MVRace>& race, const OnRace& onPressRace,
                              const OnRace& onCollectReward, const RaceGroup& raceGroup) {
    currentRace = race;
    state = StateOf(*race);
    raceButton->OnAnimateUpCompleted.Replace(PressAction(onPressRace, onCollectReward));
    for (auto& label : raceNameText) label->SetText(Culture::Current().ToUpper(race->GetRaceName()));
    for (auto& label : raceLapsText) label->SetText(std::to_string(race->laps));
    ShowTrack();
    SetRequirement(*race);
    ShowEntrants(raceGroup);
    ShowOwnPlace(raceGroup);
    ShowState();
}

RaceTokenButton::State RaceTokenButton::StateOf(const MVRace& race) {
    if (race.is_closed) return State::Closed;
    bool isNewcomer = MVOnboarding::GetCurrentState() != MVOnboarding::OnboardingState::DONE;
    if (race.isLocked || (isNewcomer && !race.isOnboarding)) return State::Locked;
    if (GameVersionHelper::GetVersionHelper().buildNumber < race.min_build_version ||
        (!race.special.empty() && !MVManagers::instance->mvCarhandler->HasSpecialRace(race.special)))
        return State::UpdateNeeded;
    if (BaseCarlist::GetQualifiedCars(BaseCarlist::DisableFromList::FromRace(race, false)) == 0)
        return State::NoCar;
    return MVManagers::Backend().GetCurrentTime() > race.DT_raceEndTime ? State::Closing : State::Open;
}

std::function<void()> RaceTokenButton::PressAction(const OnRace& onPressRace,
                                                   const OnRace& onCollectReward) const {
    switch (state) {
    case State::Closed:
        return std::bind_front(onCollectReward, currentRace->gsID());
    case State::Locked:
        return [] { ShowMessage(Localized("onboarding_racelocked"), "onboarding_racelockedtext"); };
    case State::UpdateNeeded:
        return ShowUpdateNow;
    case State::Closing:
        return ShowRaceClosing;
    case State::Open:
    case State::NoCar:
        break;
    }
    return std::bind_front(onPressRace, currentRace->gsID());
}

void RaceTokenButton::ShowMessage(const std::string& title, const char* textKey) {
    TooltipsHandler::HideTooltips();
    MVMessage::ShowMessage(title, Localized(textKey))
        .AddOk()
        .SetMessageIcon(MessageIcons::RACE_CLOSED)
        .SetForceMessage(true) // also in a race, where it is wanted once more
        .EnqeueMVMessageInstance();
}

void RaceTokenButton::ShowRaceClosing() { ShowMessage(Localized("race_closing"), "rece_closing_body"); }
void RaceTokenButton::ShowRaceOver(const MVRace& race) { ShowMessage(race.GetRaceName(), "race_over"); }

void RaceTokenButton::ShowUpdateNow() {
    TooltipsHandler::HideTooltips();
    auto openStore = [] { MVManagers::Backend().killSwitch->OpenUpdateStore(); };
    MVMessage::ShowQuestion(Localized("update_now"), Localized("update_to_race"))
        .AddButton(Localized("update_now"), openStore, ButtonStyle::NORMAL)
        .AddButton(Localized("wait"), {}, ButtonStyle::SMALL)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

void RaceTokenButton::ShowTrack() {
    const MVCarHandler& handler = *MVManagers::instance->mvCarhandler;
    const Track& track = handler.GetTrackVisuals(currentRace->track_key);
    const CarTag& tag = handler.GetCarTag(track.GetTrackTag());
    racetrackImage->SetSprite(track.trackIcon);
    _trackTagImage->SetSprite(tag.tagSpriteSmall);
    _trackTagImageRaceOver->SetSprite(tag.tagSpriteSmall);
    if (tag.tintColors) _trackTagImage->SetColor(tag.tagColor); // the others bring their colours along
    _raceVariantObj->SetActive(currentRace->GetTrackVariant() != TrackVariant::Normal);
}

void RaceTokenButton::ShowState() {
    const MVRace& race = *currentRace;
    raceDoneObj->SetActive(state == State::Closed);
    raceOngoingObj->SetActive(state != State::Closed);
    if (state == State::Closed) return raceButton->SetHighlightColor();
    raceButton->SetColor(*MVManagers::instance->colorHandler->buttonColorWhite);
    timeLeftUpdateUI->SetEndTime(race.DT_raceEndTime);
    timeLeftUpdateUI->SetStartTime(race.DT_raceStartTime);
    timeObj->SetActive(!race.hideParticipantsAndTime);
    TimeSpan left = race.DT_raceEndTime - MVManagers::Backend().GetCurrentTime();
    isBlinking = state == State::Open && left.TotalMinutes() < BlinkingMinutes;
    if (state == State::Locked || state == State::NoCar) SetGrayedOut(true);
}

void RaceTokenButton::ShowEntrants(const RaceGroup& raceGroup) {
    _otherParticipantsImage->SetColor(raceGroup.raceGroupColor);
    _otherParticipantsText->SetText(std::to_string(currentRace->participants.size()));
    auto slot = _friendsObjs.begin();
    for (auto& entrant : currentRace->participants) {
        if (slot == _friendsObjs.end()) return;
        if (!entrant->player || entrant->isMe || !entrant->is_fb_friend) continue;
        PlayerNameAndImage& face = **slot++;
        face.object->SetActive(true);
        face.Get<Image>()->SetColor(raceGroup.raceGroupColor);
        face.SetPlayerProfilePicture(*entrant->player);
    }
}

void RaceTokenButton::ShowOwnPlace(const RaceGroup& raceGroup) {
    const MVRace& race = *currentRace;
    participantsObj->SetActive(race.HasCompletedRace());
    if (!race.HasCompletedRace()) return;
    participantsText->SetText(MVTimeHandler::Ordinal(race.MyRank() + 1));
    int toolbox = std::max(race.MyToolboxID(), 0); // 0: the place earns none
    toolboxIcon->object->SetActive(toolbox > 0);
    toolboxIcon->SetSprite(MVManagers::instance->mvPlayerinventory->GetToolboxSprite(toolbox));
    _participantImage->SetColor(
        MVManagers::instance->colorHandler->GetRarityColor(toolbox > 0 ? toolbox + 1 : 0));
    _racegroupBackground->object->SetActive(!race.isOnboarding); // which brings no division points
    _racegrounRating->SetArrows(race.EstimatedRankChanges());
    _racegroupLogo->SetColor(raceGroup.raceGroupColor);
    _racegroupBackground->SetColor(raceGroup.raceGroupColorLighter);
}

void RaceTokenButton::SetGrayedOut(bool set) {
    RaceRequirementsVisuals::SetGrayedOut(set);
    for (Graphic* faded : std::initializer_list<Graphic*>{raceNameText.at(0).Get(), timeText.Get(),
                                                          participantsText.Get(), _trackTagImage.Get()})
        faded->SetAlpha(set ? 0.4f : 1);
    for (auto& image : {racetrackImage, toolboxIcon, _trackTagImage, timeBar})
        image->SetMaterial(GrayscaleMaterial(set));
    AssetPtr<Material> grey = set ? MVManagers::instance->colorHandler->grayScaleMaterial : nullptr;
    _otherParticipantsImage->SetMaterial(grey);
    for (auto& face : _friendsObjs) {
        face->Get<Image>()->SetMaterial(grey);
        face->SetGrayOut(set);
    }
}

void RaceTokenButton::OnUpdate() {
    if (!isBlinking) return;
    blinkTime += Clock::FrameTime();
    const Color& red = MVManagers::instance->colorHandler->redTimerColor;
    timeText->SetColor(Lerp(Color(1, 1, 1), red, (std::sin(8 * blinkTime) + 1) / 2));
}
