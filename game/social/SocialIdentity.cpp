#include "game/social/SocialIdentity.h"
#include "game/shell/MVDebug.h"
#include "game/social/SocialManager.h"

void SocialIdentityProviderAndroid::OnGetSocialIdentitier(const std::string&) {
    MVDebug::Log("Android PlayGames OnIdentitySuccess");
    manager.OnSocialIdentifierChanged({});
}
