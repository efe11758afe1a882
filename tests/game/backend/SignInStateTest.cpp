#include "engine/files/Preferences.h"
#include "engine/files/secrets/Credentials.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/account/NameRules.h"
#include "game/backend/account/SavedSignIn.h"
#include "game/core/localization/LocalizationManager.h"
#include "tests/game/PlayerTest.h"
#include <fstream>

namespace {

class SignInStateTest : public PlayerTest {
protected:
    // All that the game keeps on the device; the backend's own documents lie there too.
    static std::string StoredText() {
        std::ostringstream text;
        for (auto& file : std::filesystem::recursive_directory_iterator(Folders::Home()))
            if (file.is_regular_file() && file.path().string().find("/backend/") == std::string::npos)
                text << std::string(std::istreambuf_iterator<char>(std::ifstream(file.path()).rdbuf()), {});
        return text.str();
    }
};

TEST_F(SignInStateTest, NamesAreCountedInCharacters) {
    std::string forty;
    for (int i = 0; i < 40; ++i) forty += "Æ";
    const std::pair<std::string, const char*> cases[] = {{"", "displayname_empty"},
                                                         {"    ", "displayname_short"},
                                                         {"äöé ", "displayname_short"},
                                                         {"ab c", nullptr},
                                                         {forty, nullptr},
                                                         {" " + forty, "displayname_long"}};
    for (auto& [name, key] : cases)
        EXPECT_EQ(NameRules::CheckFinalString(name),
                  key ? std::optional(LocalizationManager::GetLozalizedString(key)) : std::nullopt)
            << name;
}

TEST_F(SignInStateTest, TheFilterKeepsAllowedLettersAndTheCaret) {
    EXPECT_EQ(NameRules::CheckString("ÆØÅÄÖÉé-!_' 09Ñü<Я>🚗"), "ÆØÅÄÖÉé-!_' 09");
    auto& field =
        *Place(R"(<template><object anchor="center"><InputField/></object></template>)").Get<InputField>();
    field.SetText("Åüsa");
    field.SetCaret(2);
    NameRules::FilterField(field);
    EXPECT_EQ(field.GetText(), "Åsa");
    EXPECT_EQ(field.Caret(), 1);
}

TEST_F(SignInStateTest, AnOldPasswordMovesOnceAndNeverComesBack) {
    Preferences::SetText("kestrow_pw", "old");
    EXPECT_EQ(SavedSignIn::SavedPassword(), "old");
    EXPECT_FALSE(Preferences::Has("kestrow_pw"));
    EXPECT_EQ(Credentials::Get("kestrow_pw"), "old");
    Preferences::SetText("kestrow_un", "never read");
    SavedSignIn::SetSavedUsername("");
    EXPECT_EQ(SavedSignIn::SavedUsername(), "");
}

TEST_F(SignInStateTest, ThePasswordOutlivesASignOutButNoDeletion) {
    const std::function<void()> waysOut[] = {[] { Backend().account->DeletePlayer({}, {}); },
                                             [] {
                                                 Switches::Run("lose 1 answers");
                                                 Backend().account->DeletePlayer({}, {});
                                             }};
    for (auto& leave : waysOut) {
        SignIn();
        Backend().account->SetRandomPassword([] { Backend().playerLoad->UpdatePlayerDetails(); }, {});
        ASSERT_TRUE(WaitUntil([] { return !SavedSignIn::SavedPassword().empty(); }));
        std::string name = SavedSignIn::SavedUsername(), password = SavedSignIn::SavedPassword();
        ASSERT_NE(StoredText().find(password), std::string::npos);
        Backend().account->SignOut();
        EXPECT_EQ(SavedSignIn::SavedPassword(), password) << "it may be the only way back";
        SignIn();
        leave();
        ASSERT_TRUE(WaitUntil([] { return !MVManagers::MyPlayer(); }));
        Pass(2);
        EXPECT_EQ(StoredText().find(name), std::string::npos);
        EXPECT_EQ(StoredText().find(password), std::string::npos);
    }
}

}
