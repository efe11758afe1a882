#pragma once
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "game/data/races/MVRace.h"

class Car3DModel;
class DizivUzerController;

// The intro: the player's car beside the opponent's, at the start of the track.
class ShowRaceOpponent : public Component {
public:
    Ref<Object> carParent; // the cars' place on the track

    // Without an opponent the player's car stands there alone.
    void SetOpponent(const Ptr<MVRace::Participant>& opponent);
    void OnGhostReveived();
    void MoveUpGroup();
    // The ghost came while the intro was not to be seen.
    bool CouldNotMoveUp() const { return couldNotMoveUp; }
    void SetCloseupObj(bool set);

private:
    void SetParticipants(const Ptr<MVRace::Participant>& opponent);
    void SpawnCar(const Ptr<Car>& car, int place);
    void DressCar(Car3DModel& model, Car& car);
    void MakeRoomFor(const Car3DModel& car);
    Routine WaitToSetSpecialCar(Ref<Car3DModel> carObj);
    Routine MoveUpGroupIE();

    Ref<DizivUzerController> trController;
    Ref<Object> participantObj, groupParent, youOpponentText, tipObj;
    AssetPtr<Template> participantTemplate;
    Ref<Object> rowObj;
    bool couldNotMoveUp = false;

    SCENE_FIELDS(carParent, trController, participantObj, groupParent, youOpponentText, tipObj,
                 participantTemplate)
};
