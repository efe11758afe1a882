/*
 * Answers a request for the driver level track with the feature-disabled message.
 */
#include "game/progression/DriverProgression.h"
#include "game/ui/message/FeatureDisabled.h"

REGISTER_COMPONENT(DriverProgression);

void DriverProgression::ShowDriverProgression() { FeatureDisabled::Show(); }
