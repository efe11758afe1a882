#include "engine/core/Device.h"
#include "engine/core/text/Culture.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/actions/InboxRequests.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "game/data/BackendSettings.h"
#include "game/data/collections/MVAnnouncementManager.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/shell/lobby/MVLobby.h"
#include "game/social/inbox/AnnouncementButton.h"
#include "game/social/inbox/PrivateMessageButton.h"
#include "game/ui/Cover.h"
#include "game/ui/MVResources.h"
#include "services/backend/rules/Progression.h"
#include "tests/game/garage/profile/ShownCarTest.h"
#include <regex>

class InboxTest : public ShownCarTest {
protected:
    InboxTest() { Pass(3); }

    static MVShowAnnouncements& Panel() { return *MVShowAnnouncements::instance; }
    static std::vector<PrivateMessageButton*> Entries() {
        return Panel().object->GetAllInChildren<PrivateMessageButton>();
    }
    void OpenMessages(const std::string& deliver = "") {
        if (!deliver.empty()) Switches::Run("message " + deliver);
        Pass(1);
        MVLobby::instance->Bttn_Messages();
        Pass(1);
    }
    static int Collects() { return Requests("LogEventRequest_collect_private_message_reward"); }
    bool AreCountersTrue() {
        return Player().greens == Whole(Stored(), "greens") && Player().tools == Whole(Stored(), "tools");
    }
};

TEST_F(InboxTest, OlderMessagesComeTenAtATime) {
    OpenMessages("sunday_drive 10");
    EXPECT_EQ(Entries().size(), 10u);
    EXPECT_EQ(Seen("OlderMessages").SiblingIndex(), Seen("OlderMessages").Parent()->ChildCount() - 1);
    Panel().Bttn_LoadOlderMessages();
    Panel().Bttn_LoadOlderMessages();
    Pass(2);
    EXPECT_EQ(Entries().size(), 12u);
    EXPECT_FALSE(IsSeen("OlderMessages"));
}

TEST_F(InboxTest, MessagesAreSeenOnlyOnTheirPageAndAWaitingRewardStopsSwipes) {
    MVLobby::instance->Bttn_Announcements();
    Pass(1);
    EXPECT_TRUE(Cover::WantedCounters() == Cover::Counters::HIDE);
    Panel().OnSwipe(SwipeDirection::RIGHT);
    Pass(1);
    EXPECT_TRUE(Entries().empty());
    Tap("InboxBack", 1);
    EXPECT_FALSE(IsSeen("News"));
    EXPECT_FALSE(Flag(Stored()["inbox"].Items().at(0), "isSeen"));

    OpenMessages();
    Tap("NewsTab");
    EXPECT_EQ(Words("MailBadge"), "1");
    Tap("InboxBack", 1);
    EXPECT_TRUE(Flag(Stored()["inbox"].Items().at(0), "isSeen"));
    EXPECT_TRUE(IsSeen("Mail")); // the reward still waits
    EXPECT_FALSE(Cover::WantedCounters() == Cover::Counters::HIDE);
}

TEST_F(InboxTest, ARewardIsPaidOnceWhateverBecomesOfTheAnswer) {
    OpenMessages("welcome");
    int greens = Player().greens;
    Entries().front()->Bttn_ClaimReward();
    Entries().front()->Bttn_ClaimReward();
    Panel().ClearMessagesAndAnnouncements(); // the entry is gone when the answer comes
    Pass(5);
    EXPECT_EQ(Collects(), 1);
    EXPECT_EQ(Player().greens, greens + 20);

    Switches::Run("offline");
    Entries().at(1)->Bttn_ClaimReward();
    Pass(25);
    Switches::Run("online");
    Pass(10);
    OpenMessages(); // in a new lobby
    EXPECT_FALSE(IsSeen("Busy"));
    EXPECT_TRUE(IsSeen("Claim"));

    Switches::Run("lose 1 answers");
    Entries().at(1)->Bttn_ClaimReward();
    Pass(10);
    EXPECT_FALSE(IsSeen("Busy"));
    Pass(5);
    EXPECT_FALSE(IsSeen("Claim"));
    EXPECT_EQ(Player().greens, greens + 40);
    EXPECT_TRUE(AreCountersTrue());
}

TEST_F(InboxTest, AToolboxWaitsForWhatFliesAndACarForTheToolbox) {
    OpenMessages("spring_cleaning");
    int tools = Player().tools;
    Entries().front()->Bttn_ClaimReward();
    Pass(1.8);
    EXPECT_FALSE(MVMessage::IsShowingToolbox());
    EXPECT_EQ(Player().tools, tools + 100);
    Pass(2);
    ASSERT_TRUE(MVMessage::IsShowingToolbox());
    MVMessage::instance->HideMessageBackBttn();
    Pass(3);

    OpenMessages("surfboard");
    Entries().front()->Bttn_ClaimReward();
    Pass(3);
    EXPECT_TRUE(MVManagers::instance->mvPlayerinventory->playerInventory.contains("roof_surfboard01"));

    OpenMessages("barn_find");
    Entries().front()->Bttn_ClaimReward();
    Pass(1.8);
    ASSERT_TRUE(MVMessage::IsShowingToolbox());
    EXPECT_FALSE(IsSeen("InboxPanel") || ShowACar::IsShowingCar());
    MVMessage::instance->HideMessageBackBttn();
    Pass(3);
    EXPECT_TRUE(ShowACar::IsShowingCar());
    Ptr<Car> car = Car::GetCarOfType("gramps");
    ASSERT_TRUE(car);
    EXPECT_EQ(car->carData->color, UniCar::GetUnicarColor(car->carData->unicar()->listIndex).ToHex())
        << "the message shows it in the colour of its type";
}

TEST_F(InboxTest, HigherLevelsBringTheirMessagesOnce) {
    services.backend.Change([](Call& call) { Progression::AddXp(call, 100000); });
    Pass(10);
    EXPECT_EQ(MVManagers::instance->mvAnnouncementsAndMessages->currentMessages.size(),
              services.content.messages["inbox"].Size());
}

TEST_F(InboxTest, TheNameIsPutInAsItIs) {
    Player().displayName = "<b>[NAME]";
    EXPECT_EQ(PlainText(PrivateMessageButton::ChangeString("[NAME], hi [NAME]")), "<b>[NAME], hi <b>[NAME]");
}

TEST_F(InboxTest, ACultureWithoutHalvesOfTheDayCountsTo24) {
    Culture::SetCurrent(Culture::Of("de"));
    Switches::Run("clock " + std::to_string((24 + 20 - DateTime::LocalNow().TimeOfDay().Hours()) % 24 * 60));
    OpenMessages("sunday_drive");
    EXPECT_TRUE(std::regex_search(Words("Date"), std::regex(R"( 20:\d\d$)"))) << Words("Date");
}

TEST_F(InboxTest, AnAnnouncementUnfoldsAndOffersOnlyANewerBuild) {
    MVLobby::instance->Bttn_Announcements();
    Pass(1);
    AnnouncementButton& entry = *Seen("Announcement").Get<AnnouncementButton>();
    auto height = [&] { return entry.object->GetRect().Size().y; };
    Announcement news = MVManagers::instance->mvAnnouncementManager->GetAnnouncements().at(1);
    news.UpdateBuildNumber = GameVersionHelper::GetVersionHelper().buildNumber;
    entry.SetToAnnouncement(news);
    EXPECT_FALSE(IsSeen("Update"));
    entry.ToggleShowAnnouncement();
    EXPECT_FALSE(IsSeen("ReadMore")) << "it would lead nowhere";
    entry.ToggleShowAnnouncement();
    news.LinkUrl = "https://example.org";
    ++*news.UpdateBuildNumber;
    news.BackgroundFilename = "missing.png";
    entry.SetToAnnouncement(news);
    float folded = height();
    entry.ToggleShowAnnouncement();
    Pass(2);
    SavePicture("update");
    EXPECT_GT(height(), folded + 150);
    EXPECT_TRUE(IsSeen("ReadMore"));
    EXPECT_FALSE(IsSeen("Spinner"));
    EXPECT_EQ(Seen("Update").GetRect().Size().x, 330);
    entry.ToggleShowAnnouncement();
    Pass(1);
    EXPECT_EQ(height(), folded);
    EXPECT_EQ(Seen("Update").GetRect().Size().x, 600);

    auto& lowest = *Panel().object->GetAllInChildren<AnnouncementButton>().back();
    lowest.ToggleShowAnnouncement();
    Pass(1);
    EXPECT_LT(lowest.object->GetInParents<ScrollView>()->NormalizedPosition().y, 0.2f) << "its end is seen";
}

TEST_F(InboxTest, NewsThatComeOutMeanwhileAreShownAtOnce) {
    IOHelpers::WriteTextFileByPrefSetting("announcement_json_filename", "news.dat", R"({"Version": 1000})");
    auto& news = MVManagers::instance->mvAnnouncementManager;
    news = Make<MVAnnouncementManager>();
    MVLobby::instance->Bttn_Announcements();
    Pass(1);
    EXPECT_FALSE(IsSeen("Announcement"));
    MetadataCollectionSettingsBackend& published = *Backend().backendSettingsForGameSparks;
    published.Announcements->Version = 1001;
    news->CheckBackendAnnouncementJsonVersion(published);
    EXPECT_TRUE(WaitUntil([] { return IsSeen("Announcement"); }, 5));
}

TEST_F(InboxTest, OnlyWebAndMailLinksAreOpened) {
    MVLobby::instance->Bttn_Announcements();
    Pass(1);
    AnnouncementButton& entry = *Seen("Announcement").Get<AnnouncementButton>();
    std::vector<std::string> opened;
    Device::OnLinkOpened().Add(&entry, [&](const std::string& link) { opened.push_back(link); });
    Announcement news;
    for (const char* link : {"file:///etc/passwd", "--help", "javascript:1", "https://example.org/a;b"}) {
        news.LinkUrl = link;
        entry.SetToAnnouncement(news);
        entry.ReadMove_Bttn();
    }
    EXPECT_EQ(opened, std::vector<std::string>{"https://example.org/a;b"});
}

TEST_F(InboxTest, NothingIsCutOff) {
    for (std::string key : {"friend_code", "surfboard", "spring_cleaning", "barn_find"})
        Switches::Run("message " + key);
    OnAllScreens([&](const std::string& screen) {
        Open(SCENES::MVLobby);
        Backend().inbox->GetMessages(0);
        OpenMessages();
        Pass(1);
        SavePicture("messages" + screen);
        Tap("NewsTab", 1);
        Seen("Announcement").Get<AnnouncementButton>()->ToggleShowAnnouncement();
        Pass(1);
        SavePicture("news" + screen);
        EXPECT_EQ(FindCutTexts(Seen("InboxPanel"), true), "");
    });
}
