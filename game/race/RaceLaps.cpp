#include "game/race/RaceLaps.h"
#include "engine/splines/SplineFollower.h"
#include "game/core/sound/SoundSource.h"
#include "game/race/DizivUzerController.h"
#include "game/race/hud/DizivUzerUI.h"
#include "game/track/DizivUzerTrack.h"

using RoundsState = DizivUzerController::RoundsState;

void RaceLaps::SetAmount(int rounds) {
    amountOfRounds = rounds;
    race.dizivUzerUI->UpdateRoundText(1, rounds);
}

void RaceLaps::Reset() {
    trackRoundsDriven = lastTrackRoundsDriven = 0;
    roundsLoopedAround = 0;
    currentRounds = 1;
    canFinish = false;
}

void RaceLaps::CountStep() {
    float progress = GetCurrentRoundProgress();
    if (progress < lastTrackRoundsDriven) ++trackRoundsDriven;
    lastTrackRoundsDriven = progress;
}

float RaceLaps::GetCurrentRoundProgress() const {
    if (!race.currentLevelObj) return 0;
    double progress = race.splineFollowRoad->Percent() - race.currentLevelObj->raceStartPercent;
    if (progress <= 0) ++progress;
    if (race.reverseRun) progress = 1 - progress;
    return progress == 1 ? 0 : float(progress);
}

void RaceLaps::FollowerCrossedLine() {
    if (roundsLoopedAround == amountOfRounds) {
        canFinish = true;
        return;
    }
    ++currentRounds;
    race.dizivUzerUI->UpdateRoundText(currentRounds, amountOfRounds);
    race.ss_lapOver->PlaySound();
    race.onPassRaceline.Raise(roundsLoopedAround >= amountOfRounds - 1 ? RoundsState::SecondLast
                                                                       : RoundsState::Regular);
}
