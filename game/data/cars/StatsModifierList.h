#pragma once
#include "game/data/cars/Car.h"

// Which kinds of car do better or worse on which kinds of track. Factors.
struct CarModifier {
    GameVehicleTag tag = GameVehicleTag::Unknown;
    float maxSpeedChange = 1, accelerationChange = 1, handligChange = 1;

    FIELDS(tag, maxSpeedChange, accelerationChange, handligChange)
};

struct TrackModifier {
    GameVehicleTag tag = GameVehicleTag::Unknown;
    std::vector<CarModifier> carModifiers;

    FIELDS(tag, carModifiers)
};

struct StatsModifierList {
    std::vector<TrackModifier> trackModifiers;

    // 1 where nothing is said.
    float GetStatModifier(GameVehicleTag trackTag, GameVehicleTag carTag, Car::AttributeStats stat) const;

    FIELDS(trackModifiers)
};
