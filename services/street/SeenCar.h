#pragma once
#include <string>

class Content;
class Json;
class SeededRandom;

// A car as it stands in a street.
struct SeenCar {
    std::string type, color, plate;

    // Common types come often and rare ones seldom.
    static SeenCar Draw(const Content& content, SeededRandom& random);
    // An entry of the seen cars, by its weight.
    static const Json& DrawType(const Content& content, SeededRandom& random);
};
