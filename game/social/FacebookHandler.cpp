#include "game/social/FacebookHandler.h"
#include "services/Services.h"
#include "services/platform/SocialLogin.h"

void FacebookHandler::SetAutoLogAppEvents(bool set) {
    if (Services::SocialLogin().IsInitialised()) Services::SocialLogin().SetAutomaticEvents(set);
}
