#pragma once
#include <string>
#include <vector>

class Json;
class Picture;

// How the car that fills a picture looks, in numbers that tell its paint. The known looks, a few for each
// paint, were learned from some ten thousand pictures in many lights; the backend's data hold them.
class CarLook {
public:
    explicit CarLook(const Picture& picture);

    // Black, grey, silver and white differ by light alone, so they are told apart by looks of their own.
    std::string FindPaint(const Json& known) const;

private:
    // Of the known look that is most like this one.
    std::string NearestPaint(const Json& known) const;

    std::vector<float> values;
};
