#pragma once
#include "engine/core/Ptr.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <vector>

struct MVRace;

// The races that the player can enter, and their results.
class RaceRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // As last fetched. Each answer brings new records.
    std::vector<Ptr<MVRace>> currentPlayerRaceList;

    // With retryOnTimeout it tries until an answer comes.
    void Racelist_Get(Callback<> onComplete, Callback<> onError, bool retryOnTimeout);
    // Opens the races, or one of them.
    static void LoadRaceNow(const std::string& raceId);
};
