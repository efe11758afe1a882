#pragma once

class CarController;

// What the player hears and sees of the tyres' grip: squeals in a drift, smoke at the start.
class TyreEffects {
public:
    explicit TyreEffects(CarController& car) : car(car) {}

    // Both in each physics step. The sound begins once a drift has lasted longer than threshold seconds.
    void SetDriftSound(float threshold);
    void SetStartSmoke() const;

private:
    CarController& car;
    float overTime = 0, driftLerp = 0;
};
