#pragma once
#include "engine/scene/Object.h"

// The intro: the player's car beside the opponent's, at the start of the track.
class ShowRaceOpponent : public Component {
public:
    Ref<Object> carParent; // the cars' place on the track

    void SetCloseupObj(bool set) {
        if (carParent) carParent->SetActive(set);
    }
    void OnGhostReveived() {}

private:
    SCENE_FIELDS(carParent)
};
