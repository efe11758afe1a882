#pragma once
#include "engine/core/Ptr.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Component.h"

class MVRaceList;
struct MVRace;

// The way from a chosen car to the start of a race: at once, or when its cooldown was paid or watched away.
class RaceEntry : public Component {
public:
    void SetRace(const Ptr<MVRace>& race);
    void OnSelectCar(const std::string& selectedCarID);
    // Without a question. False when the race cannot start; the player is told why.
    bool StartWith(const std::string& carID);
    // The listed record. None when the race is over, or about to be: then the player is told.
    static Ptr<MVRace> FindOpenRace(const MVRace& asked);
    // The race is being loaded, or a cooldown is being paid for.
    bool IsCommitted() const { return !canPressAgain; }

    void OnDisabled() override;

private:
    void OnSelectCarProceed();
    void RemoveCooldown(bool byVideo);
    void RunWithCooldownedCar();
    Routine RunWithCooldownedCarIE();

    Ref<MVRaceList> raceTokens;

    Ptr<MVRace> currentRace;
    std::string currentCarID;
    Latest cooldownRemoval; // who has left the race meanwhile is not started in it
    bool canPressAgain = true;

    SCENE_FIELDS(raceTokens)
};
