#include "game/garage/workshop/WorkshopVisuals.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Template.h"
#include "engine/ui/text/Text3D.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

REGISTER_COMPONENT(WorkshopVisuals);

void WorkshopVisuals::OnStarted() {
    int level = MVManagers::MyPlayer()->driver_progression->workshop_level;
    _workshopText->SetText(std::to_string(level));
    int index = std::clamp(level - 1, 0, int(_workshopTemplates.size()) - 1);
    _workshopTemplates.at(size_t(index)).LoadNow()->Instantiate(_workshopVisualsObj.Get());
}

void WorkshopVisuals::SetWorkshopVisuals(bool set) { _workshopVisualsObj->SetActive(set); }
