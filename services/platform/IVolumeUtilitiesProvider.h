#pragma once

// The mute switch of a device that has one.
class IVolumeUtilitiesProvider {
public:
    virtual ~IVolumeUtilitiesProvider() = default;

    // From now on the game is silent while the switch is set.
    virtual void RespectMute() = 0;
};
