#pragma once
#include "engine/scene/Component.h"

class Particles;
class Transform;

// Particles at a place on the track, when the car passes there fast enough.
class DizivuzerTrackParticles : public Component {
public:
    // Speed in units a second, percent on the road.
    void PlayParticles(float carSpeed, const Transform& car, double carPercent);

private:
    std::vector<Ref<Particles>> _particleSystems;
    float _minSpeed = 10;
    bool _setToCarForward = true;
    bool _useTrackPercent = true; // only about this place on the road
    double _trackPercent = 0, _adjustment = 0.03;

    SCENE_FIELDS(_particleSystems, _minSpeed, _setToCarForward, _useTrackPercent, _trackPercent, _adjustment)
};
