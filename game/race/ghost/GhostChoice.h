#pragma once
#include "game/data/races/MVRace.h"

// Whose recording a player races against.
struct GhostChoice {
    std::string playerID;
    bool isConnectedToFacebook = false; // then friends come first
    float pressPercentThreshold = 0;    // who hardly touched the screen is no fun to race against

    // Someone a little better than the player. None when there is nobody, or no recording.
    Ptr<MVRace::Participant> Choose(const MVRace& race) const;

private:
    bool IsFit(const MVRace::Participant& entrant) const;
    Ptr<MVRace::Participant> FindFriend(const MVRace& race, size_t from) const;
};
