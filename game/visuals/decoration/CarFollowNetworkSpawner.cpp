#include "game/visuals/decoration/CarFollowNetworkSpawner.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "game/core/settings/MVGraphicsHandler.h"
#include "game/visuals/decoration/CarFollowNetwork.h"

REGISTER_COMPONENT(CarFollowNetworkSpawner);

void CarFollowNetworkSpawner::OnStarted() {
    if (MVGraphicsHandler::IsLowEndDevice()) maxCars /= 2;
    for (float percentage : preSpawnAt) SpawnCar(percentage);
    Start(SpawnCarsIE());
}

// Each wait is measured from the grid, so neither chance nor the length of frames adds up.
Routine CarFollowNetworkSpawner::SpawnCarsIE() {
    for (double grid = Clock::Time() + startDelay;;) {
        grid += spawnCarEveryXSecond;
        co_await Seconds{grid + Random::Range(-randomWait, randomWait) - Clock::Time()};
        if (int(activeCars.size()) < maxCars) SpawnCar(0);
    }
}

Ref<CarFollowNetwork> CarFollowNetworkSpawner::TakeCar() {
    if (pooledCars.empty()) return carChild->Copy(object).Get<CarFollowNetwork>();
    Ref<CarFollowNetwork> car = pooledCars.front();
    pooledCars.erase(pooledCars.begin());
    return car;
}

void CarFollowNetworkSpawner::SpawnCar(float percentage) {
    Ref<CarFollowNetwork> car = TakeCar();
    car->object->name = percentage == 0 ? object->name : FillText("{0}_{1}", object->name, percentage);
    if (percentage != 0) car->SetStartPercentage(percentage);
    activeCars.push_back(car);
    car->object->SetActive(true);
}

void CarFollowNetworkSpawner::ReturnToPool(CarFollowNetwork* car) {
    std::erase(activeCars, car);
    pooledCars.emplace_back(car);
    car->object->SetActive(false);
    car->ResetCar();
}
