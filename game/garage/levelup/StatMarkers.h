#pragma once
#include "engine/core/math/Math.h"
#include "engine/scene/Component.h"

class Camera;

// The level-up's three stat buttons. They float near the car, each with a tail that points at a part of it.
class StatMarkers : public Component {
public:
    // Shrunk, and with their tails drawn in.
    void Reset();
    // While they are offered they pulse.
    void Offer(bool offered);
    Object& Tail(int stat) const { return *buttonTails.at(size_t(stat)); }

    void OnLateUpdate() override;

private:
    Vec2 SeenAt(const Object& carPoint) const;

    Ref<Camera> uiCamera;
    std::vector<Ref<Object>> statButtons, buttonTails, carPoints;
    std::vector<Vec2> buttonStartPositions;
    std::vector<Vec2> lerps; // where the tails point

    SCENE_FIELDS(uiCamera, statButtons, buttonTails, carPoints)
};
