#pragma once
#include "engine/core/math/Math.h"
#include "engine/render/pictures/Picture.h"
#include <string>

class Chance;
class Street;

// Cars as the game's own camera sees them.
class StreetPhotos {
public:
    StreetPhotos();
    ~StreetPhotos();

    Picture Take(const std::string& type, const std::string& paint, Chance& chance);
    // Part of a photo, a little lighter or darker.
    static Picture Varied(const Picture& photo, Chance& chance);

private:
    static constexpr glm::ivec2 Size{180, 320};

    Street* street;
};
