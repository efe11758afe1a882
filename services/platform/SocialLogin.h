#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

// The social network whose login players link to their account, for their friends and profile pictures.
// Callbacks run on the main thread.
class SocialLogin {
public:
    struct Token {
        std::string text; // secret
        std::string userId;
    };

    virtual ~SocialLogin() = default;

    virtual bool IsInitialised() const = 0;
    virtual void Initialise(std::function<void()> callback) = 0;

    // The error is empty after a login. The raw answer may hold the token: never log it.
    using LoginCallback = std::function<void(const std::string& error, const std::string& raw)>;
    virtual void LogIn(const std::vector<std::string>& permissions, LoginCallback callback) = 0;
    virtual void LogOut() = 0;
    virtual bool IsLoggedIn() const = 0;
    // Outlives a run, so that a player can be logged in again without asking.
    virtual std::optional<Token> CachedToken() const = 0;

    // Base address of the pictures: + "/ID/picture?type=square" or "large" is a picture. With "me" for the id
    // and "&redirect=0" it is {"data": {"url", "width"}} for whoever is logged in.
    virtual std::string PictureAddress() const = 0;

    virtual void ActivateApp() = 0;
    virtual void SetAutomaticEvents(bool on) = 0;
    // The link that led to the installation; mostly empty.
    virtual void GetDeferredLink(std::function<void(const std::string& raw)> callback) = 0;
};
