#include "game/social/FirebaseInit.h"
#include "services/Services.h"
#include "services/platform/Analytics.h"

void FirebaseInit::SetAutoLogAppEvents(bool set) { Services::Analytics().SetCollection(set); }
