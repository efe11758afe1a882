#include "game/track/RoadType.h"
#include "engine/physics/colliders/Collider.h"
#include "game/race/DizivUzerController.h"
#include "game/track/DizivUzerTrack.h"

REGISTER_COMPONENT(RoadType);

bool RoadType::IsGround(const Collider& ground) { return ground.object->tag == "RaceGround"; }

std::optional<RoadType::RoadTypes> RoadType::Of(const Collider& ground) {
    if (auto* mark = ground.Get<RoadType>()) return mark->ThisType;
    auto& race = DizivUzerController::instance;
    DizivUzerTrack* track = race ? race->currentLevelObj.Get() : nullptr;
    if (IsGround(ground)) return track ? track->defalutOutsideRoadType : RoadTypes::NONE;
    return track ? std::optional(track->defalutRoadType) : std::nullopt;
}
