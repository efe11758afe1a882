#include "game/core/localization/LocalizationManager.h"
#include "engine/files/Preferences.h"
#include "game/core/Broadcasts.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "tests/game/HubTest.h"

class Listener : public Component, public ILocalizationChanged {
public:
    void OnLocalizationChanged() override { ++heard; }

    int heard = 0;
};
REGISTER_COMPONENT(Listener);

class LocalizationManagerTest : public EngineTest {
protected:
    LocalizationManagerTest() { Forget(); }
    ~LocalizationManagerTest() override { Forget(); }

    static void Forget() {
        LocalizationManager::currentLanguage = Language::EN;
        for (const char* key : {"language", "backend_localization_en", "backend_localization_da"})
            Preferences::Delete(key);
    }
    LocalizationManager& StartTexts() {
        auto& texts = Object::Create("texts").Add<LocalizationManager>();
        while (!texts.isReady) Frames(1);
        return texts;
    }
    static void Store(const std::string& code, int version) {
        IOHelpers::WriteTextFileByPrefSetting("backend_localization_" + code, code + ".dat",
                                              R"({"LanguageIso6391": ")" + code + R"(", "Version": )" +
                                                  std::to_string(version) + R"(, "Strings": {
            "tooltip missions": {"mission_waiting": "Wait", "go": "Go!"},
            "race names": {"go": "Another"}}})");
    }
};

using Texts = LocalizationManager;

TEST_F(LocalizationManagerTest, LooksTextsUpByGroupAndKeyWhateverTheLetterCase) {
    Store("en", 99);
    StartTexts();
    EXPECT_EQ(Texts::GetLozalizedString("Tooltip Missions", "MISSION_waiting"), "Wait");
    EXPECT_EQ(Texts::GetLozalizedString("go"), "Go!");
    EXPECT_EQ(Texts::GetLozalizedString("Race names", "go"), "Another");
    EXPECT_EQ(Texts::GetLozalizedString("no group", "go", ""), "");
    GameVersionHelper& build = GameVersionHelper::GetVersionHelper();
    build.isDebugBuild = true;
    EXPECT_EQ(Texts::GetLozalizedString("Settings", "Miles"), "STRING NOT FOUND\nsettings\\miles");
    build.isDebugBuild = false;
    EXPECT_EQ(Texts::GetLozalizedString("Miles"), "miles");
    build.isDebugBuild = true;
}

TEST_F(LocalizationManagerTest, AnOlderStoredFileGivesWayToTheBuiltInOne) {
    int builtIn = GameVersionHelper::GetVersionHelper().LocalizationVersion(Language::EN);
    Store("en", builtIn);
    StartTexts();
    EXPECT_EQ(Texts::GetLozalizedString("go"), "Go!");
    Loop::Quit();
    Store("en", builtIn - 1);
    StartTexts();
    EXPECT_EQ(Texts::GetLozalizedString("common", "x_d"), "{0}d");
    auto stored = IOHelpers::ReadJsonObjectByPrefSetting<LanguageFile>("backend_localization_en");
    EXPECT_EQ(stored->Version, builtIn);
}

TEST_F(LocalizationManagerTest, ANewLanguageReachesEverybodyAtOnce) {
    Texts& texts = StartTexts();
    auto& listener = Object::Create("label").Add<Listener>();
    listener.object->SetActive(false);
    texts.SetLanguage(Language::DA, nullptr);
    // Changed once more before the Danish file has arrived: that one must not be shown.
    texts.SetLanguage(Language::DE, nullptr);
    Pass(1);
    EXPECT_EQ(texts.BackendLocalization->LanguageIso6391, "de");
    EXPECT_EQ(listener.heard, 1);
    EXPECT_TRUE(Preferences::Has("backend_localization_da"));
    texts.SetLanguage(Language::DA, nullptr);
    EXPECT_EQ(texts.BackendLocalization->LanguageIso6391, "da");
    EXPECT_EQ(listener.heard, 2);
    EXPECT_EQ(Preferences::GetInt("language"), int(Language::DA));
}

TEST_F(LocalizationManagerTest, AnUnknownStoredLanguageGivesWayToTheDevices) {
    Preferences::SetInt("language", 99);
    setenv("LC_ALL", "de", 1);
    StartTexts();
    EXPECT_EQ(Texts::currentLanguage, Language::DE);
    EXPECT_EQ(Preferences::GetInt("language"), int(Language::DE));
}

TEST_F(LocalizationManagerTest, ConvertsUnits) {
    const std::pair<float, float> pretty[] = {{5, 3},     {8, 5},      {16, 10},   {20, 10},
                                              {50, 30},   {100, 60},   {160, 100}, {250, 160},
                                              {300, 190}, {1000, 620}, {0.5f, 0},  {0, 0}};
    Texts::currentDistanceUnit = DistanceUnit::Miles;
    for (auto& [metric, miles] : pretty) EXPECT_EQ(Texts::ConvertUnit(metric, true), miles) << metric;
    EXPECT_FLOAT_EQ(Texts::ConvertUnit(16.1f, false), 10.004073f);
    Texts::currentDistanceUnit = DistanceUnit::KM;
    EXPECT_EQ(Texts::ConvertUnit(160, true), 160);
}

TEST_F(LocalizationManagerTest, NamesThatAreMissingAreMarked) {
    Texts& texts = StartTexts();
    EXPECT_FALSE(texts.GetLocalizedUnicar("no such car"));
    EXPECT_EQ(texts.GetLocalizedUnicar("no such car", true)->Name, Texts::MissingKey("", "no such car"));
    EXPECT_EQ(texts.GetLocalizedAccessory("no such item").Name, Texts::MissingKey("", "no such item"));
    EXPECT_FALSE(texts.GetLocalizedUnicar(texts.BackendLocalization->Unicars->at(0).Key)->Name.empty());
}

class AchievementTextsTest : public HubTest {};

TEST_F(AchievementTextsTest, AGoalWithoutADescriptionHasThatOfTheNearestLowerOne) {
    LocalizationManager& texts = *LocalizationManager::instance;
    const LanguageFileAchievement& achievement = texts.BackendLocalization->Achievements->at(0);
    auto last = texts.GetLocalizedAchievementGoal(achievement.AchievementId,
                                                  achievement.Goals.back().AchievementGoalId);
    EXPECT_EQ(last.Name, achievement.Goals.back().Name);
    EXPECT_EQ(last.Description, achievement.Goals[0].Description);
    EXPECT_EQ(texts.GetLocalizedAchievementGoal(achievement.AchievementId, Guid()).Name,
              LocalizationManager::MissingKey("", "Name"));
}
