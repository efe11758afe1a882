#include "game/backend/account/SavedSignIn.h"
#include "engine/files/Preferences.h"
#include "engine/files/secrets/Credentials.h"

static constexpr const char* LastSignInKey = "past_signin_method";
static constexpr const char* UsernameKey = "kestrow_un";
static constexpr const char* PasswordKey = "kestrow_pw";
static constexpr const char* LinkNativeKey = "kestrow_link_native";

SavedSignIn::SignInMethod SavedSignIn::LastSignIn() {
    return SignInMethod(Preferences::GetInt(LastSignInKey));
}
void SavedSignIn::SetLastSignin(SignInMethod method) { Preferences::SetInt(LastSignInKey, int(method)); }

// Earlier versions kept credentials among the preferences; they move at the first read.
static std::string Saved(const char* key) {
    std::string value = Credentials::Get(key);
    if (!value.empty() || !Preferences::Has(key)) return value;
    value = Preferences::GetText(key);
    if (Credentials::Set(key, value)) Preferences::Delete(key);
    return value;
}

std::string SavedSignIn::SavedUsername() { return Saved(UsernameKey); }
std::string SavedSignIn::SavedPassword() { return Saved(PasswordKey); }

// What an earlier version has left must not come back once the value is emptied.
static void Save(const char* key, const std::string& value) {
    if (Credentials::Set(key, value) && Preferences::Has(key)) Preferences::Delete(key);
}

void SavedSignIn::SetSavedUsername(const std::string& name) { Save(UsernameKey, name); }
void SavedSignIn::SetSavedPassword(const std::string& password) { Save(PasswordKey, password); }

bool SavedSignIn::AutomaticLinkNative() { return Preferences::GetInt(LinkNativeKey, 1) == 1; }
void SavedSignIn::SetAutomaticLinkNative(bool isAllowed) { Preferences::SetInt(LinkNativeKey, isAllowed); }
