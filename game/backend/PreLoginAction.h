#pragma once
#include "services/backend/BackendSdk.h"

// A question asked before anybody is signed in. It travels as a registration that can't succeed: what the
// backend has to say stands among the answer's errors.
inline BackendRequest PreLoginAction(const char* action, Json questions = Json::MakeObject()) {
    BackendRequest request("RegistrationRequest");
    request.data = {{"userName", ""}, {"password", ""}, {"displayName", ""}};
    request.scriptData = {{"action", action}};
    for (auto& [key, value] : questions.Members()) request.scriptData[key] = value;
    return request;
}
