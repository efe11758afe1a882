#pragma once
#include "engine/scene/Component.h"

class CarFollowNetwork;

// Sends cars along a road at fairly even intervals. Those that have arrived are used again.
class CarFollowNetworkSpawner : public Component {
public:
    // At that share of the way.
    void SpawnCar(float percentage);
    void ReturnToPool(CarFollowNetwork* car);

    void OnStarted() override;

private:
    Routine SpawnCarsIE();
    Ref<CarFollowNetwork> TakeCar();

    Ref<Object> carChild; // what is copied
    float spawnCarEveryXSecond = 2, randomWait = 0, startDelay = 0;
    int maxCars = 10;
    std::vector<float> preSpawnAt; // cars that are on their way from the start

    std::vector<Ref<CarFollowNetwork>> activeCars, pooledCars;

    SCENE_FIELDS(carChild, spawnCarEveryXSecond, randomWait, startDelay, maxCars, preSpawnAt)
    SCENE_OPERATIONS(SpawnCar)
};
