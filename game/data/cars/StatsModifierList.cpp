#include "game/data/cars/StatsModifierList.h"

float StatsModifierList::GetStatModifier(GameVehicleTag trackTag, GameVehicleTag carTag,
                                         Car::AttributeStats stat) const {
    for (const TrackModifier& track : trackModifiers) {
        if (track.tag != trackTag) continue;
        for (const CarModifier& car : track.carModifiers) {
            if (car.tag != carTag) continue;
            switch (stat) {
            case Car::AttributeStats::MAXSPEED:
                return car.maxSpeedChange;
            case Car::AttributeStats::ACCELERATION:
                return car.accelerationChange;
            case Car::AttributeStats::HANDLING:
                return car.handligChange;
            }
        }
    }
    return 1;
}
