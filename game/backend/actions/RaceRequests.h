#pragma once
#include "engine/core/Event.h"
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>
#include <vector>

class Guid;
class Json;
struct DivisionChange;
struct GenericReward;
struct MVRace;

enum class QuickRaceError { UNKNOWN, NOMATCH, DISABLED, UNSENT };

// What a run has brought. Times in seconds, percentages as shares of the run.
struct RaceRun {
    std::string carID;
    double time = 0, driftPercent = 0, pressPercent = 0;
    std::string obstacleHits; // [{"obstacleType": name, "amount": hits}]
    int topSpeedReached = 0;
};

// The races that the player can enter, and their results.
class RaceRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // As last fetched. Each answer brings new records.
    std::vector<Ptr<MVRace>> currentPlayerRaceList;
    std::vector<Ptr<MVRace>> onboardingRaceList; // the scripted ones

    // What is shown: while a player starts out, the scripted races come first, five in all.
    std::vector<Ptr<MVRace>> PlayerRaceList() const;
    // None when it is not shown.
    Ptr<MVRace> GetRace(const std::string& id) const;
    void RemoveRace(const std::string& id);
    void CloseRace(const std::string& id); // takes a scripted one off the list
    void ForgetRaces();

    Event<> onRacesLoaded;                         // all records are new
    Event<const DivisionChange&> onDivisionChange; // by a collected result

    // With retryOnTimeout it tries until an answer comes.
    void Racelist_Get(Callback<> onComplete, Callback<> onError, bool retryOnTimeout);
    // For news of the races.
    void RenewList() { Racelist_Get({}, {}, false); }

    // The car needs a rest from the start on, even when the backend refuses the start.
    void RaceList_StartParticipate(const std::string& raceID, const std::string& carID);
    // onUploadComplete runs once the list has come anew.
    void RaceList_ParticipateInRace(const std::string& raceID, const RaceRun& run,
                                    Callback<> onUploadComplete, Callback<> onError);
    void Racelist_CollectReward(const std::string& raceID,
                                Callback<const Ptr<GenericReward>&> OnCollectReward, OnFailed onError);
    void TestDrive_End(const std::string& trackKey, const std::string& unikey, double rounds,
                       double driftPercent);

    // The callback is told car and guid as they were given.
    void QuickRace_Get(const std::string& carID, const Guid& requestGuid,
                       Callback<const Ptr<MVRace>&, const std::string&, const Guid&> onGetQuickRace,
                       Callback<QuickRaceError> onQuickRaceError);
    void QuickRace_StartParticipate(const std::string& carID, const MVRace& race);
    void QuickRace_Participate(const MVRace& race, const RaceRun& run,
                               Callback<const GenericReward&> onParticipateDone,
                               Callback<> onParticipateError);

    // Takes over how a car is after a race.
    static void UpdateCar(const std::string& carID, const Json& data);

private:
    void OnRaceResult(const std::string& raceID, const std::string& carID, const Json& data,
                      const Callback<>& onUploadComplete);
    void ReadDivisionChange(const Json& data);
    void StartCooldown(const std::string& carID);

    // The last one. A list that was asked for before it was paid may still hold it.
    std::string collectedRace, paidRace;
};
