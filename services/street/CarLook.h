#pragma once
#include <string>

class Json;
class Picture;

namespace CarLook {

// The paint of the car that fills a photo. A small neural network tells it: it was taught with some hundred
// thousand rendered pictures of cars in many places and lights, and the backend's data hold what it learned.
std::string FindPaint(const Picture& photo, const Json& network);

}
