#pragma once
#include "engine/core/Event.h"
#include "game/backend/BackendTopic.h"
#include "game/backend/Callback.h"
#include <string>

class Json;

// Where the backend wants the recording of a run.
struct GhostUploadInformation {
    std::string raceType; // "NORMAL" or "QUICK"
    std::string raceID, uploadURL;
};

// Recorded runs, which others race against.
class GhostRequests : public BackendTopic {
public:
    using BackendTopic::BackendTopic;

    // Told with a race's result: the recording may still be under way.
    Event<const GhostUploadInformation&> onGhostWanted;

    void UploadGhostFile(const std::string& bytes, const GhostUploadInformation& uploadInformation);
    // returnGhost is given the recording's file.
    void GetDownloadlinkForGhost(const std::string& downloadID, Callback<const std::string&> returnGhost,
                                 Callback<> onError);

    // For results: an answer without an address wants none.
    void WantGhost(const char* raceType, const std::string& raceID, const Json& uploadURL) const;
};
