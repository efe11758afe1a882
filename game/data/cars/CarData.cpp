#include "game/data/cars/CarData.h"
#include "game/backend/account/NameRules.h"
#include "game/core/MVManagers.h"
#include "game/data/collections/MVUnicarManager.h"

Ptr<UniCar> BaseCarData::unicar() const {
    return OverriddenUnicar ? OverriddenUnicar
                            : MVManagers::instance->mvUnicarManager->GetUnicarByKey(UniqueCarKey);
}

float CarData::Handling() const {
    return handlingOverride != -1 ? handlingOverride : float(unicar()->Handling);
}
std::string CarData::GetNickname() const { return NameRules::CheckString(nickname); }
