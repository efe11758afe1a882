#include "game/shell/settings/MVSettings.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Device.h"
#include "engine/files/Preferences.h"
#include "engine/render/screen/Quality.h"
#include "engine/ui/text/Text.h"
#include "game/backend/account/PlayerRegistration.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/MVLocalSettings.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/shell/settings/LinkedLogins.h"
#include "game/shell/settings/NotificationPopup.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/MVButton.h"
#include "game/ui/popups/PoliciesViewer.h"
#include "game/ui/widgets/MVToggle.h"
#include "tests/game/PlayerTest.h"

namespace {

class MVSettingsTest : public PlayerTest {
protected:
    MVSettingsTest() {
        SignIn();
        Open();
    }
    void Open() {
        Scenes::Load("MVSettings");
        Pass(0.5);
    }
    NotificationPopup& OpenNotifications() {
        MVSettings::instance->Bttn_NotificationPopup();
        Pass(0.5);
        return *Object::FindAnywhere("Notifications")->Get<NotificationPopup>();
    }
    void Close(NotificationPopup& popup) {
        popup.Bttn_Back();
        Pass(0.5);
    }
    static MVToggle& RacingSwitch() {
        return *Object::FindAnywhere("Channels")->Children().at(2)->Find("Switch")->Get<MVToggle>();
    }
    // Empty when it is not shown.
    static std::string TextOf(const char* name) {
        Object* object = Object::FindAnywhere(name);
        return object ? object->Get<Text>()->GetText() : "";
    }
    static int MasksSent() { return Requests("LogEventRequest_notifications_save_mask"); }
};

TEST_F(MVSettingsTest, OptionsAreSavedWhenTheScreenGoes) {
    Object::FindAnywhere("Speedometer")->Get<MVToggle>()->Bttn_PressToggle();
    EXPECT_FALSE(MVLocalSettings::showSpeedometer);
    EXPECT_EQ(Preferences::GetInt("showspeedometer", 1), 1);
    Open();
    EXPECT_EQ(Preferences::GetInt("showspeedometer", 1), 0);
    MVToggle& toggle = *Object::FindAnywhere("Speedometer")->Get<MVToggle>();
    EXPECT_FALSE(toggle.IsActive());
    toggle.Bttn_PressToggle();
}

TEST_F(MVSettingsTest, SoundPowerAndDistanceAreAsChosenAtTheNextStart) {
    auto press = [](const char* row, const char* name) {
        Object::FindAnywhere(row)->Find(name)->Get<MVToggle>()->Bttn_PressToggle();
    };
    auto restart = [this] {
        Open();
        MVLocalSettings::soundEffectVolume = 0.5f;
        MVLocalSettings::LoadSettings();
    };
    for (bool isOn : {false, true}) {
        press("SoundRow", "Sound");
        press("SavePowerRow", "SavePower");
        EXPECT_EQ(Quality::hasShadows, isOn);
        MVSettings::instance->Bttn_SetDistanceMeasure(isOn);
        restart();
        EXPECT_EQ(MVLocalSettings::soundEffectVolume, isOn);
        EXPECT_EQ(Quality::hasShadows, isOn);
        EXPECT_EQ(Preferences::GetInt("distanceUnit"), isOn);
    }
}

TEST_F(MVSettingsTest, TheSupportGetsMailsWhereTheBackendSaysSo) {
    std::string opened;
    Device::OnLinkOpened().Add(MVSettings::instance.Get(), [&](const std::string& link) { opened = link; });
    MVManagers::Settings()->support.transactions_support = "pay@example.org";
    MVSettings::instance->Bttn_Support();
    Pass(0.5);
    EXPECT_EQ(Object::FindAnywhere("AccountMail"), nullptr);
    Object::FindAnywhere("PurchaseMail")->Get<MVButton>()->OnAnimateUpCompleted.Raise();
    EXPECT_TRUE(opened.starts_with("mailto:pay@example.org?subject=Kestrow%20Support%20Transactions&body="));
    EXPECT_NE(opened.find("Robin%20" + Player().uuid), std::string::npos);
}

TEST_F(MVSettingsTest, TheMusicStopsAtItsSwitch) {
    AudioSource& music = *Object::FindAnywhere("LobbyMusic")->Get<AudioSource>();
    MVManagers::instance->mvSoundManager->PlayMusic(MUSICTYPE::LOBBY);
    EXPECT_TRUE(music.IsPlaying());
    Object::FindAnywhere("MusicRow")->Find("Music")->Get<MVToggle>()->Bttn_PressToggle();
    Pass(1.5);
    EXPECT_FALSE(music.IsPlaying());
}

TEST_F(MVSettingsTest, TheTermsCloseWithTheScreen) {
    MVSettings::instance->Bttn_ViewTOS();
    EXPECT_TRUE(PoliciesViewer::IsShowingTerms);
    Open();
    EXPECT_FALSE(PoliciesViewer::IsShowingTerms);
}

TEST_F(MVSettingsTest, TheMaskIsSentOnlyWhenItHasChanged) {
    NotificationPopup& popup = OpenNotifications();
    RacingSwitch().Bttn_PressToggle();
    RacingSwitch().Bttn_PressToggle();
    Close(popup);
    EXPECT_EQ(MasksSent(), 0);
    OpenNotifications();
    RacingSwitch().Bttn_PressToggle();
    EXPECT_EQ(MasksSent(), 0);
    Close(popup);
    EXPECT_EQ(MasksSent(), 1);
    EXPECT_EQ(services.backend.world.ReadPlayer(Player().player_id)["notification_mask"], Json(13));

    auto& mask = MVManagers::instance->PushNotificationManager->PushNotificationChannelMask;
    Backend().account->ForgetPlayerData(); // a recovery code brings another player
    mask = 15;
    OpenNotifications();
    EXPECT_EQ(mask, 15);
    Backend().account->SignOut();
    EXPECT_FALSE(mask);
}

TEST_F(MVSettingsTest, AChangeIsSentWhenThePlayerIsLedAwayOrClosesTheGame) {
    OpenNotifications();
    RacingSwitch().Bttn_PressToggle();
    Open();
    EXPECT_EQ(MasksSent(), 1);

    OpenNotifications();
    RacingSwitch().Bttn_PressToggle();
    std::string id = Player().player_id;
    Loop::Quit();
    EXPECT_EQ(services.backend.world.ReadPlayer(id)["notification_mask"], Json(15));
}

TEST_F(MVSettingsTest, ASwitchOutlastsTheAnswerToAFormerChange) {
    NotificationPopup& popup = OpenNotifications();
    Switches::Run("delay 2000 for notifications_save_mask");
    RacingSwitch().Bttn_PressToggle();
    Close(popup);
    OpenNotifications();
    RacingSwitch().Bttn_PressToggle();
    Pass(3);
    Close(popup);
    EXPECT_EQ(services.backend.world.ReadPlayer(Player().player_id)["notification_mask"], Json(15));
}

TEST_F(MVSettingsTest, AChangeOutlastsALoadThatBringsTheFormerMask) {
    NotificationPopup& popup = OpenNotifications();
    for (const char* trouble : {"delay 0", "lose 1 for notifications_save_mask"}) {
        Switches::Run(trouble);
        RacingSwitch().Bttn_PressToggle();
        Close(popup);
        OpenNotifications();
    }
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(1);
    Close(popup);
    Pass(10);
    EXPECT_EQ(services.backend.world.ReadPlayer(Player().player_id)["notification_mask"], Json(15));
}

TEST_F(MVSettingsTest, TheNameIsTheAccountsWhenANewerOneWasRefused) {
    auto rename = [this](const char* name) {
        Backend().registration->UpdatePlayerDisplayname(name, false, true, {}, {});
        Frames(2);
    };
    Switches::Run("delay 2000 for edit_player_details");
    rename("Slow Anna");
    Switches::Run("refuse NotUnique for edit_player_details");
    rename("Fast Anna");
    Pass(4);
    EXPECT_EQ(TextOf("Nickname"), "Slow Anna");
}

TEST_F(MVSettingsTest, TheSwitchesFollowTheOperatingSystem) {
    const struct {
        std::string allowed, header;
        bool canSwitch;
    } cases[] = {{"off", "Notifications are off", false},
                 {"on " + PushNotificationManager::GetChannels()[1].Id, "Some notifications are off", false},
                 {"unknown", "Notifications", true},
                 {"on", "", true}};
    NotificationPopup& popup = OpenNotifications();
    for (auto& [allowed, header, canSwitch] : cases) {
        Switches::Run("notifications " + allowed);
        popup.OnFocus(true);
        Pass(0.5);
        EXPECT_EQ(TextOf("BlockedHeader"), header) << allowed;
        TooltipsHandler::HideTooltips();
        RacingSwitch().Bttn_PressToggle();
        EXPECT_EQ(RacingSwitch().IsInteractable(), canSwitch) << allowed;
        EXPECT_EQ(TooltipsHandler::IsShowingTooltip(), !canSwitch) << allowed;
    }
}

TEST_F(MVSettingsTest, ALostLoginStillCountsForRecoveryButAsksToBeLinkedAgain) {
    EXPECT_NE(Object::FindAnywhere("Unlinked"), nullptr);
    Player().facebook = "1";
    Player().authentications = {{ExternalAuthentication::FB, "1", false}};
    MVSettings::instance->SetUpCanvas();
    Pass(1.1);
    EXPECT_EQ(Object::FindAnywhere("Unlinked"), nullptr);
    EXPECT_TRUE(TooltipsHandler::IsShowingTooltip());
    Object::FindAnywhere("Account")->Get<LinkedLogins>()->Bttn_FacebookConnect();
    EXPECT_TRUE(WaitUntil([] { return Requests("FacebookConnectRequest") == 1; }, 2));
}

}
