#pragma once
#include "engine/scene/Component.h"
#include "game/data/Enums.h"

class DizivUzerCollisionEvent;

// An obstacle that flies off when a car hits it, and counts once.
class DizivUzerPhysicProp : public Component {
public:
    enum class ImpactType { PLASTIC, WOOD, METAL, CAR_CRASH, NONE, HAY };

    ImpactType impactType = ImpactType::PLASTIC;
    ObstacleType obstacleType = ObstacleType::Unknown;

    void SubscribeToCollision(const Ref<DizivUzerCollisionEvent>& subscriber) {
        subscribers.push_back(subscriber);
    }
    bool HaveBeenHit() const { return wasHit; }
    // Something driven has touched it.
    void Touch();
    void HitByPlayer();

    void OnStarted() override;

private:
    bool wasHit = false;
    std::vector<Ref<DizivUzerCollisionEvent>> subscribers;

    SCENE_FIELDS(impactType, obstacleType)
};
ENUM_NAMES(DizivUzerPhysicProp::ImpactType, PLASTIC, WOOD, METAL, CAR_CRASH, NONE, HAY)
