#include "game/social/MVSignin.h"
#include "engine/core/Culture.h"
#include "engine/core/Utf8.h"
#include "engine/files/Credentials.h"
#include "engine/files/Preferences.h"
#include "game/shell/LocalizationManager.h"
#include "game/shell/MVManagers.h"
#include "game/shell/MVSceneloader.h"

static constexpr const char* LastSignInKey = "past_signin_method";
static constexpr const char* UsernameKey = "kestrow_un";
static constexpr const char* PasswordKey = "kestrow_pw";
static constexpr const char* LinkNativeKey = "kestrow_link_native";

void MVSignin::SetKillswitchOn() {
    MVManagers::shouldReconnect = false;
    if (MVSceneloader::instance->CurrentScene() != SCENES::MVPleaseUpdate)
        MVSceneloader::instance->ForceLoadSceneDisableBack(SCENES::MVPleaseUpdate);
}

MVSignin::SignInMethod MVSignin::LastSignIn() { return SignInMethod(Preferences::GetInt(LastSignInKey)); }
void MVSignin::SetLastSignin(SignInMethod method) { Preferences::SetInt(LastSignInKey, int(method)); }

// Earlier versions kept credentials among the preferences; they move at the first read.
static std::string Saved(const char* key) {
    std::string value = Credentials::Get(key);
    if (!value.empty() || !Preferences::Has(key)) return value;
    value = Preferences::GetText(key);
    if (Credentials::Set(key, value)) Preferences::Delete(key);
    return value;
}

std::string MVSignin::SavedUsername() { return Saved(UsernameKey); }
std::string MVSignin::SavedPassword() { return Saved(PasswordKey); }
void MVSignin::SetSavedUsername(const std::string& name) { Credentials::Set(UsernameKey, name); }
void MVSignin::SetSavedPassword(const std::string& password) { Credentials::Set(PasswordKey, password); }

bool MVSignin::AutomaticLinkNative() { return Preferences::GetInt(LinkNativeKey, 1) == 1; }
void MVSignin::SetAutomaticLinkNative(bool isAllowed) { Preferences::SetInt(LinkNativeKey, isAllowed); }

std::string MVSignin::CheckString(const std::string& text) {
    static const std::u32string allowed = [] {
        std::string letters = "abcdefghijklmnopqrstuvwxyzæøå1234567890-! äöé_'";
        return Utf8::Decode(letters + Culture::Invariant().ToUpper(letters));
    }();
    std::u32string kept;
    for (char32_t letter : Utf8::Decode(text))
        if (allowed.find(letter) != std::u32string::npos) kept += letter;
    return Utf8::Encode(kept);
}

std::optional<std::string> MVSignin::CheckFinalString(const std::string& text) {
    auto problem = [](const char* key) { return LocalizationManager::GetLozalizedString(key); };
    if (text.empty()) return problem("displayname_empty");
    size_t start = text.find_first_not_of(" \t\n"), end = text.find_last_not_of(" \t\n");
    std::string trimmed = start == std::string::npos ? "" : text.substr(start, end - start + 1);
    if (Utf8::Length(trimmed) < lettersMin) return problem("displayname_short");
    if (Utf8::Length(text) > lettersMax) return problem("displayname_long");
    return {};
}
