#pragma once
#include <string>
#include <vector>

// The garage's list of cars.
class MVCarlist {
public:
    static inline std::vector<std::string> newCars; // ids of cars that the list has not shown yet
    static inline std::string showCar;              // id of the car that is opened with the list
    static inline std::string showUpgradeCar;       // the same, to be upgraded
    static inline std::string returnToRace;         // id of the race to go back to from there
};
