#include "game/race_org/screen/ShowRaceInformation.h"
#include "engine/core/time/Clock.h"
#include "engine/ui/text/Text.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/MVTimeHandler.h"
#include "game/data/races/MVRace.h"

REGISTER_COMPONENT(ShowRaceInformation);

void ShowRaceInformation::ShowOngoingRace(const Ptr<MVRace>& race) {
    currentRace = race;
    int rank = race->MyRank();
    participants_text->SetText((rank < 0 ? "" : MVTimeHandler::Ordinal(rank + 1) + "/") +
                               std::to_string(race->participants.size()));
    ShowTime();
}

void ShowRaceInformation::OnUpdate() {
    if (currentRace && Clock::Time() > _nextUpdate) ShowTime();
}

void ShowRaceInformation::ShowTime() {
    _nextUpdate = Clock::Time() + 1;
    time_text->SetText(MVTimeHandler::MinuteHourSecondsFormat(currentRace->DT_raceEndTime -
                                                              MVManagers::Backend().GetCurrentTime()));
}
