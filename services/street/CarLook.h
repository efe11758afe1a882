#pragma once
#include <string>
#include <vector>

class Json;
class Picture;

// How the car that fills a picture looks, in numbers that tell its paint.
class CarLook {
public:
    explicit CarLook(const Picture& picture);

    // That of the known looks which this one is most like.
    std::string NearestPaint(const Json& known) const;

private:
    std::vector<float> values;
};
