#pragma once
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "game/data/races/MVRace.h"

class ParticipantReward;
class ShowRaceParticipant;
class StatsRating;

// The ranking of a race with what its places earn, and the best times of the player's own cars.
class ShowRaceTimes : public Component {
public:
    // Until then it shows that it waits.
    void SetToRace(const Ptr<MVRace>& race);
    // The rows slide in once they are all there.
    void PopInPlayers(float extraWait);

    void OnEnabled() override;
    void OnLateUpdate() override;

private:
    Routine SetGlobal(bool waitFrames);
    void ShowWinner();
    void ShowEntrant(size_t place);
    void Fill(ShowRaceParticipant& row, size_t place) const;
    void MoveToPlayerPosition(float wait);
    void SetLocal();

    Ref<Object> globalTimes_content, localTimes_content;
    Ref<Object> _parentContent; // holds both, and scrolls
    Ref<Object> noParticipants_text, loadingObj, localHeadline;
    Ref<ShowRaceParticipant> currentRaceWinner;
    AssetPtr<Template> participantTemplate, localCarTemplate;
    Ref<Object> _estimatedChange; // of the player's division
    Ref<StatsRating> _estimatedRating;
    std::vector<Ref<ParticipantReward>> _participantRewards; // by toolbox id
    Ref<ParticipantReward> _currentWinnerReward;

    Ptr<MVRace> thisRace;
    std::vector<Ref<ShowRaceParticipant>>
        participantObjs; // from the second place on; spare ones are inactive
    Ref<Object> myPlayerObj;
    RoutineHandle setGlobalRoutine;
    bool buildWhenShown = false, _instantiated = false, _hasPopedIn = false, _waitToPopIn = false;

    SCENE_FIELDS(globalTimes_content, localTimes_content, _parentContent, noParticipants_text, loadingObj,
                 localHeadline, currentRaceWinner, participantTemplate, localCarTemplate, _estimatedChange,
                 _estimatedRating, _participantRewards, _currentWinnerReward)
};
