/*
 * A request to open the missions shows the feature-disabled message and one to close does nothing;
 * whether they are showing follows the object's active state.
 */
#include "game/progression/MVShowMissions.h"
#include "engine/scene/Object.h"
#include "game/ui/message/FeatureDisabled.h"

REGISTER_COMPONENT(MVShowMissions);

bool MVShowMissions::IsShowingMissions() const { return object->IsActive(); }

void MVShowMissions::SetMissionsScreen(bool open) {
    if (open) FeatureDisabled::Show();
}
