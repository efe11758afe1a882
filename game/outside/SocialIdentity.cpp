/*
 * Answers an identity report with an empty SocialIdentity for the manager, whatever text came.
 */
#include "game/outside/SocialIdentity.h"
#include "game/core/MVDebug.h"
#include "game/outside/SocialManager.h"

void SocialIdentityProviderAndroid::OnGetSocialIdentitier(const std::string&) {
    MVDebug::Log("Android PlayGames OnIdentitySuccess");
    manager.OnSocialIdentifierChanged({});
}
