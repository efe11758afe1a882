#pragma once
#include <string>

class SocialManager;

// The signature by which a platform vouches for its user.
struct SocialIdentity {
    std::string Key, Sign, Salt, Timestamp;
};

class ISocialIdentityProvider {
public:
    virtual ~ISocialIdentityProvider() = default;

    // Asks the platform, whose answer comes by OnGetSocialIdentitier.
    virtual void GetSocialIdentifier() = 0;
    virtual void OnGetSocialIdentitier(const std::string& identity) = 0;
};

// This platform signs nothing: the backend knows its users by server codes.
class SocialIdentityProviderAndroid : public ISocialIdentityProvider {
public:
    explicit SocialIdentityProviderAndroid(SocialManager& manager) : manager(manager) {}

    void GetSocialIdentifier() override {}
    void OnGetSocialIdentitier(const std::string& identity) override;

private:
    SocialManager& manager;
};
