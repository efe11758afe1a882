#pragma once
#include "engine/scene/Component.h"
#include "services/backend/BackendSdk.h"

// Apple's login is not offered on this platform. Where it is, its answer goes to the backend in this request.
class GameSparksAppleSignin : public Component {
public:
    class SignInWithAppleConnectRequest : public BackendRequest {
        using Request = SignInWithAppleConnectRequest;

    public:
        SignInWithAppleConnectRequest() : BackendRequest("SignInWithAppleConnectRequest") {}

        Request& SetClientId(const std::string& id) { return Set("clientId", id); }
        Request& SetAuthorizationCode(const std::string& code) { return Set("authorizationCode", code); }
        Request& SetDoNotCreateNewPlayer(bool set) { return Set("doNotCreateNewPlayer", set); }
        Request& SetDoNotLinkToCurrentPlayer(bool set) { return Set("doNotLinkToCurrentPlayer", set); }
        Request& SetErrorOnSwitch(bool set) { return Set("errorOnSwitch", set); }
        Request& SetSegments(const Json& segments) { return Set("segments", segments); }
        Request& SetSwitchIfPossible(bool set) { return Set("switchIfPossible", set); }
        Request& SetSyncDisplayName(bool set) { return Set("syncDisplayName", set); }

    private:
        Request& Set(const char* attribute, Json value) {
            data[attribute] = std::move(value);
            return *this;
        }
    };
};
