#include "game/race/ghost/GhostChoice.h"

static constexpr float friendThresholdTime = 1; // seconds

bool GhostChoice::IsFit(const MVRace::Participant& entrant) const {
    return !entrant.disqualified && entrant.press_percent.value_or(1) > pressPercentThreshold;
}

Ptr<MVRace::Participant> GhostChoice::Choose(const MVRace& race) const {
    auto& entrants = race.participants;
    if (entrants.empty()) return nullptr;
    size_t own = 0;
    while (own < entrants.size() && entrants[own]->GetPlayerID() != playerID) ++own;
    size_t ahead = own == 0 ? 0 : own - 1, index = ahead;
    while (index > 0 && !IsFit(*entrants[index])) --index;
    if (!IsFit(*entrants[index])) index = ahead;

    Ptr<MVRace::Participant> chosen = entrants[index];
    if (isConnectedToFacebook && !chosen->is_fb_friend)
        if (auto fbFriend = FindFriend(race, index)) chosen = fbFriend;
    bool hasRecording = chosen->fake || (!chosen->ghost_upload_id.empty() &&
                                         chosen->press_percent.value_or(1) > pressPercentThreshold);
    return hasRecording ? chosen : nullptr;
}

Ptr<MVRace::Participant> GhostChoice::FindFriend(const MVRace& race, size_t from) const {
    float time = race.participants[from]->GetRaceTime();
    for (size_t i = from; i-- > 0;) {
        auto& entrant = race.participants[i];
        float otherTime = entrant->GetRaceTime();
        if (IsFit(*entrant) && entrant->is_fb_friend && otherTime < time &&
            otherTime >= time - friendThresholdTime && !entrant->ghost_upload_id.empty())
            return entrant;
    }
    return nullptr;
}
