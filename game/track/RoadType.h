#pragma once
#include "engine/scene/Component.h"

class Collider;

// Marks a collider with the surface that wheels feel on it.
class RoadType : public Component {
public:
    enum class RoadTypes { NONE, IN_AIR, ASPHALT, DIRT, SNOW, GRASS, DEEPSNOW, SAND, MUD, GREENMUD };

    RoadTypes ThisType = RoadTypes::ASPHALT;

    // Without a mark the track's own surfaces count. None: the road's own, but there is no track.
    static std::optional<RoadTypes> Of(const Collider& ground);
    // Beside the road.
    static bool IsGround(const Collider& ground);

private:
    SCENE_FIELDS(ThisType)
};
ENUM_NAMES(RoadType::RoadTypes, NONE, IN_AIR, ASPHALT, DIRT, SNOW, GRASS, DEEPSNOW, SAND, MUD, GREENMUD)
