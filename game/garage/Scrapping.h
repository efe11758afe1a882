#pragma once
#include "engine/core/Ptr.h"
#include <functional>
#include <string>

class Object;
struct Car;

// Turns one of the player's cars into tools and parts. An unknown or scrapped car is passed over.
namespace Scrapping {

// Without a connection the player is told so instead.
void Ask(const std::string& carID, std::function<void()> onYes);
// Marks the car and credits its tools before the backend answers. The gain flies out of that object, or out
// of the middle of the screen. None when nothing was scrapped.
Ptr<Car> Scrap(const std::string& carID, Object* from = nullptr);

}
