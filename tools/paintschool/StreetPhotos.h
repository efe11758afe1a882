#pragma once
#include "engine/render/pictures/Picture.h"
#include <string>
#include <vector>

class Chance;

// Cars as the game's own camera sees them.
class StreetPhotos {
public:
    struct Photo {
        Picture picture;
        std::string paint; // its texture's name
    };

    static std::vector<Photo> Take(const std::vector<std::string>& types, const std::vector<std::string>& paints,
                                   int each, Chance& chance);
    // Part of one, a little lighter or darker.
    static Picture Varied(const Picture& photo, Chance& chance);
};
