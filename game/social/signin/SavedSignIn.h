#pragma once
#include "engine/core/Fields.h"

// What the device remembers of the last sign-in.
class SavedSignIn {
public:
    enum class SignInMethod { None, Device, Native, Facebook, Apple };

    static SignInMethod LastSignIn();
    static void SetLastSignin(SignInMethod method);

    // Of the saved account; empty when there is none. They never reach a log.
    static std::string SavedUsername();
    static std::string SavedPassword();
    static void SetSavedUsername(const std::string& name);
    static void SetSavedPassword(const std::string& password);

    // Whether the platform's login may be linked to the account without asking.
    static bool AutomaticLinkNative();
    static void SetAutomaticLinkNative(bool isAllowed);
};
ENUM_NAMES(SavedSignIn::SignInMethod, None, Device, Native, Facebook, Apple)
