#pragma once
#include <string>
#include <vector>

// The garage's list of cars.
class MVCarlist {
public:
    static inline std::vector<std::string> newCars; // ids of cars that the list has not shown yet
};
