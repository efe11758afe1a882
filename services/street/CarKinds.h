#pragma once
#include "engine/files/Json.h"
#include "services/street/PictureNetwork.h"

class SeededRandom;

// Which of the game's cars looks like the one in a photo.
class CarKinds {
public:
    using Shares = std::map<std::string, float>; // of the vehicles that it may be

    // That of the network.
    explicit CarKinds(const std::filesystem::path& folder);

    // Empty when there is no car in the photo.
    std::string FindType(const Picture& photo, SeededRandom& random) const;
    // The table's line for what was seen: a vehicle that is known outright, or else the likeliest kind.
    const Json& FindLine(const Shares& seen) const;
    static float Likeness(const Json& kind, const Shares& seen);

private:
    const PictureNetwork network;
    const Json table;
};
