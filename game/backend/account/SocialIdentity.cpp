#include "game/backend/account/SocialIdentity.h"
#include "game/backend/account/SocialManager.h"
#include "game/core/MVDebug.h"

void SocialIdentityProviderAndroid::OnGetSocialIdentitier(const std::string&) {
    MVDebug::Log("Android PlayGames OnIdentitySuccess");
    manager.OnSocialIdentifierChanged({});
}
