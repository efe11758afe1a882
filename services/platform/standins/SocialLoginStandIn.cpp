#include "services/platform/standins/SocialLoginStandIn.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/files/Guid.h"
#include "engine/files/secrets/Credentials.h"

// The token begins with the user's id.
static const std::string TokenKey = "socialLoginToken";

void SocialLoginStandIn::Initialise(std::function<void()> callback) {
    MainQueue::After(
        0,
        [this, callback = std::move(callback)] {
            isInitialised = true;
            if (callback) callback();
        },
        this);
}

void SocialLoginStandIn::LogIn(const std::vector<std::string>&, LoginCallback callback) {
    MainQueue::After(
        0,
        [this, callback = std::move(callback)] {
            if (loginError.empty()) {
                isLoggedIn = true;
                auto cached = CachedToken();
                if (!cached || cached->userId != userId)
                    Credentials::Set(TokenKey, userId + "." + Guid::Random().ToText());
            }
            if (callback) callback(loginError, loginError.empty() ? "logged in" : "");
        },
        this);
}

void SocialLoginStandIn::LogOut() {
    isLoggedIn = false;
    Credentials::Remove(TokenKey);
}

std::optional<SocialLogin::Token> SocialLoginStandIn::CachedToken() const {
    std::string text = Credentials::Get(TokenKey);
    if (text.empty()) return {};
    return Token{text, text.substr(0, text.find('.'))};
}

bool SocialLoginStandIn::IsToken(const std::string& text) const {
    return !text.empty() && text == Credentials::Get(TokenKey);
}

void SocialLoginStandIn::GetDeferredLink(std::function<void(const std::string&)> callback) {
    MainQueue::After(0, [callback = std::move(callback)] { callback(""); }, this);
}
