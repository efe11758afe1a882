#pragma once
#include "engine/core/Entity.h"
#include "services/platform/SocialLogin.h"

// A social network with one user, whose login succeeds unless it is told otherwise.
class SocialLoginStandIn : public SocialLogin, private Entity {
public:
    explicit SocialLoginStandIn(std::string pictureAddress) : pictureAddress(std::move(pictureAddress)) {}

    bool IsInitialised() const override { return isInitialised; }
    void Initialise(std::function<void()> callback) override;
    void LogIn(const std::vector<std::string>& permissions, LoginCallback callback) override;
    void LogOut() override;
    bool IsLoggedIn() const override { return isLoggedIn; }
    std::optional<Token> CachedToken() const override;
    std::string PictureAddress() const override { return pictureAddress; }
    void ActivateApp() override {}
    void SetAutomaticEvents(bool) override {}
    void GetDeferredLink(std::function<void(const std::string&)> callback) override;

    // For the backend: whether this is the login's token.
    bool IsToken(const std::string& text) const;

    std::string userId = "1000001", userName = "Sasha Sprint"; // who logs in next
    std::string loginError;                                    // ends the next logins

private:
    const std::string pictureAddress;
    bool isInitialised = false, isLoggedIn = false;
};
