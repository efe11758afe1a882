#pragma once
#include "engine/scene/Component.h"

class CarController;

// Records the player's run, and plays the ghost's.
class DizivUzerReplay : public Component {
public:
    void RecordPlayer(CarController& /*car*/, const std::string& /*playerID*/, const std::string& /*carID*/) {
    }
    void PlayGhostReplay() {}
    // Of the present recording, in real seconds.
    static void SetRecordPlayerEndTime(float /*endTime*/) {}
};
