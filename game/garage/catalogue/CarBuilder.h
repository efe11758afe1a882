#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class BackendAnswer;
class MVCarlist;
struct Car;
struct UniCar;

// Builds a car of the type that the profile shows from the player's parts, and has it revealed.
class CarBuilder : public Component {
public:
    void OnStarted() override;

private:
    void OnCarsLoaded();
    void Bttn_BuildCar();
    void ShowProfileModel(bool shown);
    void ReleaseStage();
    void AskToBuild(const Ptr<UniCar>& unicar);
    void OnBuildCar(const Ptr<UniCar>& unicar);
    void OnBuildCarReturn(const Ptr<Car>& car);
    void OnBuildCarError(const BackendAnswer& answer, const std::string& refused);

    Ref<MVCarlist> _carlist;
    bool isBuilding = false;

    SCENE_FIELDS(_carlist)
};
