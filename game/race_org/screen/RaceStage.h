#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class Car3DModel;
class CarSpecialRace;
class RaceBackground3D;
class ShowRaceParticipant;
struct MVRace;

// The leading cars of a race on its track, each under a tag with its driver.
class RaceStage : public Component {
public:
    void SetRaceBackground(const MVRace& race);
    void DisableRaceBackground();
    void SetVisible(bool set);
    void ShowPlayerCars(const Ptr<MVRace>& race);
    bool ShowsCar(int spot) const;
    // Pans the cars aside, by shares of the picture's width.
    void SetRotation(float value);

    void OnLateUpdate() override;
    void OnResized() override;
    void OnDestroyed() override;

private:
    struct ShownCar {
        Ref<Car3DModel> model;
        Ref<Object> roof;
        float extraHeight = 0; // of what is mounted there
    };

    void PlaceCar(Car3DModel& model, size_t spot, const CarSpecialRace* special);
    void ShowTag(const MVRace& race, size_t spot);
    void FollowCar(size_t spot);

    Ref<Object> _thisCanvas;
    std::vector<Ref<ShowRaceParticipant>> carParticipants; // the tags, by spot
    std::vector<Ref<Object>> _carParticipantsArrowRT;

    Ref<RaceBackground3D> raceBackground3D;
    std::vector<ShownCar> shownCars; // by spot

    SCENE_FIELDS(_thisCanvas, carParticipants, _carParticipantsArrowRT)
};
