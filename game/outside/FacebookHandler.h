#pragma once
#include "engine/scene/Component.h"
#include <string>
#include <vector>

// The social network whose login players may link to their account.
class FacebookHandler : public Component {
public:
    enum class ImageType { square = 1, large };

    static inline Ref<FacebookHandler> instance;
    // Address of the signed-in player's own picture; empty until it is known.
    static inline std::string PlayerFacebookUrl;

    static void SetAutoLogAppEvents(bool set);
    static std::vector<std::string> GetFacebookPermissions() { return {"public_profile", "user_friends"}; }
    // Logs in again without asking, if the device still remembers that user.
    static void SignInFacebookUserFromToken(const std::string& facebookId);
    // Finds out the address of the own picture, and loads it.
    static void GetMyFacebookProfileUrl(ImageType imageType);
    static void OnFacebookLogOut() { PlayerFacebookUrl.clear(); }

    void OnCreated() override;
};
