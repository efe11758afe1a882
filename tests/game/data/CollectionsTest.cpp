#include "game/data/ToolboxContentAmount.h"
#include "game/data/collections/MVAccessoryManager.h"
#include "game/data/collections/MVAchievementManager.h"
#include "game/data/collections/MVAnnouncementManager.h"
#include "game/data/collections/MVDriverProgressionManager.h"
#include "game/data/collections/MVToolboxManager.h"
#include "game/data/collections/MVTrackManager.h"
#include "game/data/collections/MVVehiclePerformanceSettingsManager.h"
#include "game/data/races/MVRaceRequirements.h"
#include "tests/game/HubTest.h"

class CollectionsTest : public HubTest {
protected:
    std::vector<Ptr<UniCar>> Types(std::initializer_list<std::pair<int, const char*>> entries) {
        std::vector<Ptr<UniCar>> types;
        for (auto& [index, key] : entries) {
            types.push_back(Make<UniCar>());
            types.back()->Index = index;
            types.back()->Uni_key = key;
        }
        return types;
    }
    static constexpr int NewVersion = 1000; // beyond all that is built in

    MVUnicarManager& Unicars() { return *Hub().mvUnicarManager; }
};

TEST_F(CollectionsTest, TheFirstStartHasAllBuiltInData) {
    EXPECT_GE(Unicars().UnicarList().size(), 20u);
    EXPECT_EQ(Unicars().GetUnicarByKey("shilver")->Rarity, 3);
    EXPECT_NE(Hub().mvTrackManager->GetTrackByKey("city0"), nullptr);
    EXPECT_EQ(Hub().mvDriverProgressionManager->NumberOfLevels(), 100);
    EXPECT_EQ(Hub().mvDriverProgressionManager->GetWorkshopLevelByUnicarIndex(21), 3);
    EXPECT_FALSE(Hub().mvAchievementManager->Achievements().empty());
    EXPECT_TRUE(Hub().mvToolboxManager->GetToolCabinetById(1));
}

TEST_F(CollectionsTest, ANewerCollectionIsTakenOverAndReadAtTheNextStart) {
    EXPECT_FALSE(Unicars().CheckVersionUpToDate(NewVersion));
    Unicars().SetUnicars(NewVersion, {});
    EXPECT_FALSE(Unicars().IsUpToDate);
    Unicars().SetUnicars(NewVersion, Types({{5, "five"}, {2, "two"}, {9, "nine"}}));
    EXPECT_TRUE(Unicars().IsUpToDate);
    EXPECT_EQ(Unicars().UnicarList()[2]->listIndex, 2);
    EXPECT_EQ(Unicars().GetUnicarByKey("nobody knows")->Uni_key, "two");
    Unicars().SetUnicars(NewVersion - 1, Types({{1, "older"}}));
    EXPECT_EQ(Unicars().UnicarList().size(), 3u);
    StartHub();
    EXPECT_EQ(Unicars().UnicarList().size(), 3u);
    EXPECT_TRUE(Unicars().CheckVersionUpToDate(NewVersion));
}

TEST_F(CollectionsTest, AnUnreadableStoredCopyGivesWayToTheBuiltInOne) {
    Unicars().SetUnicars(NewVersion, Types({{5, "five"}}));
    std::string file = Preferences::GetText("unicars_filename");
    std::string whole = Files::ReadBytes(file).value();
    IOHelpers::WriteEncryptedTextFile("other.dat", R"({"Version": 0, "Unicars": [{"Uni_key": "old"}]})");
    IOHelpers::WriteEncryptedTextFile("mistyped.dat", R"({"Version": 1000, "Unicars": "none"})");
    const std::string damaged[] = {"",
                                   "x",
                                   whole.substr(0, whole.size() / 2),
                                   std::string(whole.size(), 'z'),
                                   Files::ReadBytes("other.dat").value(),
                                   Files::ReadBytes("mistyped.dat").value()};
    for (const std::string& bytes : damaged) {
        Files::Write(file, bytes);
        StartHub();
        EXPECT_GE(Unicars().UnicarList().size(), 20u);
    }
}

TEST_F(CollectionsTest, TheStoredCopyIsTheDocumentAsItCame) {
    Json answer = Json::Parse(R"({"version": 1000, "data": [{"Uni_key": "kite", "Wings": 2}]})").value();
    MVUnicarManager::TakeAnswer(Unicars(), &MVUnicarManager::SetUnicars, answer);
    EXPECT_EQ(Unicars().UnicarList().size(), 1u);
    Json stored =
        Json::Parse(IOHelpers::ReadEncryptedTextFile(Preferences::GetText("unicars_filename")).value())
            .value();
    EXPECT_EQ(stored["Unicars"].Items()[0]["Wings"].Int(), 2);
}

TEST_F(CollectionsTest, ANewerOneOfEachIsTakenOver) {
    auto expectTaken = [](auto& manager, auto set, Json published) {
        published["version"] = NewVersion;
        manager.TakeAnswer(manager, set, published);
        EXPECT_TRUE(manager.CheckVersionUpToDate(NewVersion)) << typeid(manager).name();
    };
    const Content& content = services.content;
    expectTaken(Unicars(), &MVUnicarManager::SetUnicars, content.unicars);
    expectTaken(*Hub().mvTrackManager, &MVTrackManager::SetTracks, content.tracks);
    expectTaken(*Hub().mvAccessoryManager, &MVAccessoryManager::SetAccessories, content.accessories);
    expectTaken(*Hub().mvAchievementManager, &MVAchievementManager::SetAchievements, content.achievements);
    expectTaken(*Hub().mvToolboxManager, &MVToolboxManager::SetToolboxes, content.toolboxes);
    expectTaken(*Hub().mvDriverProgressionManager, &MVDriverProgressionManager::SetDriverProgressionLevels,
                content.levels);
    expectTaken(*Hub().mvVehiclePerformanceSettingsManager,
                &MVVehiclePerformanceSettingsManager::SetVehiclePerformanceSettings, content.performance);
}

TEST_F(CollectionsTest, ADevelopmentBuildPrefersItsOwnFilesToACopyOfTheSameVersion) {
    GameVersionHelper& build = GameVersionHelper::GetVersionHelper();
    for (bool isDevelopment : {false, true}) {
        build.isDevelopment = isDevelopment;
        Unicars().SetUnicars(NewVersion, Types({{5, "five"}}));
        build.UnicarsVersion = NewVersion;
        IOHelpers::WriteTextFileByPrefSetting("announcement_json_filename", "news.dat",
                                              Json{{"Version", build.AnnouncementsVersion}}.ToText());
        StartHub();
        EXPECT_EQ(Unicars().UnicarList().size() == 1, !isDevelopment);
        EXPECT_EQ(Hub().mvAnnouncementManager->GetAnnouncements().empty(), !isDevelopment);
    }
}

TEST_F(CollectionsTest, RequirementsChooseAmongCarTypes) {
    MVRaceRequirements requirements;
    requirements.prime_tag = {"SPORT"};
    EXPECT_EQ(Unicars().GetFirstMatchingUnicar(&requirements)->Primary_tag, "SPORT");
    for (int seed : {0, 1, -5, 99})
        EXPECT_EQ(Unicars().GetRandomUnicar(seed, &requirements)->Primary_tag, "SPORT");
    EXPECT_EQ(Unicars().GetRandomUnicar(12, nullptr), Unicars().GetRandomUnicar(12, nullptr));
    requirements.secondary_tag = {"GENERAL", "GENERAL"};
    EXPECT_FALSE(requirements.CanUseUnicar(*Unicars().GetUnicarByKey("pebble")));
    EXPECT_TRUE(Unicars().GetRandomUnicar(3, &requirements));
}

TEST_F(CollectionsTest, OneFaultyToolCabinetClosesThemAll) {
    ExpectError("defined twice");
    auto cabinet = [](int id, std::initializer_list<int> parts) {
        MetadataCollectionToolbox toolbox;
        toolbox.Type = DbToolboxType::ToolCabinet;
        toolbox.Toolcabinet_id = id;
        toolbox.Parts = Make<MetadataCollectionToolboxParts>();
        toolbox.Items = Make<MetadataCollectionToolboxItems>();
        auto& slots = *toolbox.Parts;
        auto amount = parts.begin();
        for (auto* slot : {&slots.R1, &slots.R2, &slots.R3, &slots.R4, &slots.R5, &slots.R6}) {
            *slot = Make<MetadataCollectionToolboxPart>();
            (*slot)->Parts = *amount++;
        }
        return toolbox;
    };
    auto& manager = *Hub().mvToolboxManager;
    manager.SetToolboxes(NewVersion, {cabinet(7, {0, 3, 0, 1, 0, 0})});
    auto parts = manager.GetToolCabinetById(7)->parts;
    ASSERT_EQ(parts.size(), 6u);
    EXPECT_FALSE(parts[0]);
    EXPECT_EQ(parts[3]->rarity, 3);
    EXPECT_EQ(ToolboxContentAmount::ListAmount(parts).max, 4);
    manager.SetToolboxes(NewVersion + 1, {cabinet(7, {1, 0, 0, 0, 0, 0}), cabinet(7, {1, 0, 0, 0, 0, 0})});
    EXPECT_FALSE(manager.GetToolCabinetById(7));
    EXPECT_TRUE(manager.IsUpToDate);
}

TEST_F(CollectionsTest, AchievementsOpenOneAfterTheOther) {
    using Status = PlayerAchievement::PlayerAchievementStatus;
    auto& manager = *Hub().mvAchievementManager;
    Guid first = Guid::Random(), second = Guid::Random();
    std::vector<MetadataCollectionAchievement> achievements(2);
    achievements[0].AchievementId = first;
    achievements[1].AchievementId = second;
    achievements[1].PrecedingAchievementId = first;
    for (auto& achievement : achievements)
        for (int value : {10, 50}) achievement.Goals.push_back({Guid::Random(), value});
    manager.SetAchievements(NewVersion, achievements);

    manager.AddToPlayerAchievement(first, 49.99);
    manager.AddToPlayerAchievement(first, 3);
    manager.AddToPlayerAchievement(second, 100);
    auto mine = manager.GetPlayerAchievementById(first), next = manager.GetPlayerAchievementById(second);
    EXPECT_EQ(mine->GetAchievementStatus(), Status::READYTOCLAIM);
    EXPECT_EQ(manager.AmountOfUnclaimedAchievements(), 1);
    manager.CollectPlayerAchievementGoal(first, achievements[0].Goals[0].AchievementGoalId);
    EXPECT_EQ(mine->GetAchievementStatus(), Status::NORMAL);
    EXPECT_EQ(next->GetAchievementStatus(), Status::LOCKED);
    manager.CollectPlayerAchievementGoal(first, achievements[0].Goals[1].AchievementGoalId);
    EXPECT_EQ(mine->GetAchievementStatus(), Status::COLLECTED);
    EXPECT_EQ(next->GetAchievementStatus(), Status::READYTOCLAIM);
    EXPECT_EQ(next->GetMatchingGoalForPopin(11, 60)->Value, 50);
}
