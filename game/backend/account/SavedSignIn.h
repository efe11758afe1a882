#pragma once
#include "engine/core/Fields.h"

// What the device remembers of the last sign-in.
namespace SavedSignIn {

enum class SignInMethod { None, Device, Native, Facebook, Apple };
ENUM_NAMES(SignInMethod, None, Device, Native, Facebook, Apple)

SignInMethod LastSignIn();
void SetLastSignin(SignInMethod method);

// Of the saved account; empty when there is none. They never reach a log.
std::string SavedUsername();
std::string SavedPassword();
void SetSavedUsername(const std::string& name);
void SetSavedPassword(const std::string& password);

// Whether the platform's login may be linked to the account without asking.
bool AutomaticLinkNative();
void SetAutomaticLinkNative(bool isAllowed);

}
