#pragma once
#include "services/backend/Call.h"

// Requests that need no session. A sign-in answers the "userId" that the new session is for.
namespace SignIn {

struct Visitor {
    World& world;
    const BackendRequest& request;
    const std::string& playerId; // of the present session, or empty
};

// Questions of the game before anybody has signed in. The result is what the answer holds as its errors.
Json Ask(const Visitor& visitor);

// From now on the account is also reached by this device, unless another one is.
void TakeFreeDevice(World& world, const std::string& playerId);
// The device may have lost its id: an account that is reached by device takes the new one.
void KeepDevice(World& world, const std::string& playerId);

Json WithDevice(const Visitor& visitor);
Json WithPassword(const Visitor& visitor);
Json WithFacebook(const Visitor& visitor);
Json WithGooglePlay(const Visitor& visitor);

// A code by which the player can sign in on another device, once and within a day. A random one unless
// one is wanted.
std::string MakeRecoveryCode(Call& call, std::string code = "");

}
