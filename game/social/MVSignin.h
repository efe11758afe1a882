#pragma once
#include "engine/scene/Component.h"
#include <optional>

// The sign-up scene; and what the device remembers of the last sign-in, with the rules for names.
class MVSignin : public Component {
public:
    enum class SignInMethod { None, Device, Native, Facebook, Apple };

    static constexpr int lettersMin = 4, lettersMax = 40;

    static inline Ref<MVSignin> instance;
    // A player who has signed out chooses by hand.
    static inline bool shouldAutoSignInIfUserExists = true;

    // Play is over: leaves for the screen that says why, and asks for no connection any more.
    static void SetKillswitchOn();
    // The connection's state, and the account's, have changed.
    void OnConnected() {}
    void SetVersionTexts() {}
    void ShowNewPlayerScreen() {}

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

    // Drops every character that names may not hold.
    static std::string CheckString(const std::string& text);
    // What is wrong with a name, in the player's language.
    static std::optional<std::string> CheckFinalString(const std::string& text);
};
