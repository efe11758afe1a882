#include "engine/core/Device.h"
#include "engine/core/text/Utf8.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/social/friends/AddFriendMenu.h"
#include "game/social/friends/MVSocial.h"
#include "game/social/friends/ShowFriendBttn.h"
#include "game/social/profile/FavoriteCars.h"
#include "game/social/profile/ShowFriendAll.h"
#include "game/ui/TooltipsHandler.h"
#include "game/visuals/cars/Car3DModel.h"
#include "tests/game/garage/profile/ShownCarTest.h"
#include <algorithm>
#include <sstream>

class FriendsTest : public ShownCarTest {
protected:
    using Names = std::vector<std::string>;

    FriendsTest() {
        Open(SCENES::MVSocial);
        Pass(1.5);
    }

    // From top to bottom; "-" is the divider.
    static Names Rows() {
        Names names;
        for (Object* child : Seen("FriendList").Find("Content")->Children()) {
            if (!child->IsActiveInScene()) continue;
            if (child->name == "Divider") names.push_back("-");
            if (child->name == "Placeholder") names.push_back("?");
            if (Object* name = child->Find("Friend/Top/Name")) names.push_back(name->Get<Text>()->GetText());
        }
        return names;
    }
    static InputField& Field() { return *Seen("CodeField").Get<InputField>(); }
    void Type(const std::string& text) {
        if (!IsSeen("CodeField")) Tap("AddFriend");
        Field().SetText("");
        Field().Focus();
        Input::Type(text);
        Frames(2);
    }
    static std::string Tooltip() { return TooltipsHandler::IsShowingTooltip() ? Words("Bubble") : ""; }
    static int Asked(const std::string& event) { return Requests("LogEventRequest_friendlist_" + event); }

    static ShowFriendAll& Sheet() { return *MVMessage::instance->_showFriendAll; }
    void Show(const std::string& playerId, double wait = 2.5) {
        BasePlayer player;
        player.player_id = playerId;
        MVMessage::instance->ShowAPlayer(player);
        Pass(wait);
    }
    static Names Cars() {
        Names names;
        for (auto* model : Seen("ProfileStage").GetAllInChildren<Car3DModel>())
            names.push_back(model->object->name);
        return names;
    }
};

TEST_F(FriendsTest, WhatIsTypedBecomesACode) {
    for (auto [typed, code] : {std::pair("abcd efgh ijkl", "ABCD-EFGH-IJKL"),
                               {"abcdefghijkl", "ABCD-EFGH-IJKL"},
                               {"abcdefghijklmnop", "ABCD-EFGH-IJKL"},
                               {"My friend code is ABCD-EFGH-IJKL.", "ABCD-EFGH-IJKL"},
                               {"ab-cd", "ABCD"},
                               {"a-b-c-d", "A-BC-D"},
                               {"åäöüé", "ÅÄÖÜ-É"}}) {
        Type(typed);
        EXPECT_EQ(Field().GetText(), code);
        EXPECT_EQ(size_t(Field().Caret()), Utf8::Length(code)) << typed;
    }
    Type("abcd");
    Field().SetCaret(1);
    Input::Type("x");
    Frames(2);
    EXPECT_EQ(Field().GetText(), "AXBC-D");
    EXPECT_EQ(Field().Caret(), 2);
}

TEST_F(FriendsTest, WrongCodesTellWhyAndARightOneIsSentOnce) {
    for (auto [code, error] : {std::pair<std::string, const char*>("ABCD-EFG", "error_uuid_too_short"),
                               {Player().uuid, "error_your_uuid"},
                               {"XXXX-XXXX-XXXX", "error_no_friend_found"}}) {
        Type(code);
        Tap("SendRequest", 1);
        EXPECT_EQ(Tooltip(), Localized(error));
    }
    Pass(2);
    Type("NSFK-2C6P-9RYD");
    Input::PressKey(Key::Return);
    Frames(1);
    Seen("Friends").Get<AddFriendMenu>()->Bttn_SendFriendRequest();
    Pass(2);
    EXPECT_EQ(Asked("request_friend"), 2);
    EXPECT_FALSE(IsSeen("CodeField"));
    EXPECT_EQ(Rows(), (Names{"Ines Falk", "Theo Lark", "-", "Nora Vang", "Otto Brandt", "Mila Sorel"}));

    Tap("Share");
    EXPECT_NE(Device::Clipboard().find(Player().uuid), std::string::npos);
}

TEST_F(FriendsTest, AcceptedRequestsMoveAmongTheFriendsAndAllOfThemCount) {
    ShowFriendBttn& theo = *Seen("Accept").GetInParents<ShowFriendBttn>();
    theo.Bttn_AcceptFriend();
    theo.Bttn_AcceptFriend();
    theo.Bttn_DeclineFriend();
    Backend().social->RequestFriendFromID("player_ines", {}, {});
    Pass(3);
    Switches::Run("clock 2");
    Pass(5);
    EXPECT_EQ(Asked("accept_request"), 1);
    EXPECT_EQ(Asked("decline_request"), 0);
    EXPECT_EQ(Rows().size(), 6u);
    EXPECT_EQ(Rows().front(), "-");
    EXPECT_FALSE(IsSeen("Accept") || IsSeen("Cancel"));
    EXPECT_EQ(theo.object->GetRect().Size().y, 120);
    const Json* goal = FindBy(services.content.achievements["data"], "Category", "FriendConnected");
    Json stored = Stored();
    EXPECT_EQ(Whole(*FindBy(stored["achievements"], "achievement_id", (*goal)["AchievementId"]), "counter"),
              5);
}

TEST_F(FriendsTest, ADeclinedRequestCallsNobodyToTheScreenAnyMore) {
    EXPECT_EQ(MVSocial::GetHighlight(), 1);
    Tap("Decline", 1);
    EXPECT_EQ(MVSocial::GetHighlight(), 0);
}

TEST_F(FriendsTest, AnAccountThatIsLinkedHereShowsSoAtOnce) {
    Tap("LinkAccount", 1);
    Tap("Button0", 3);
    EXPECT_TRUE(Stored()["logins"].Has("FB"));
    EXPECT_FALSE(Seen("LinkAccount").Get<Button>()->IsInteractable());
}

TEST_F(FriendsTest, RowsBearAReloadAndLeavingWhileTheyMove) {
    Tap("Accept", 0.6);
    MVSocial::instance->SetUpCanvas();
    Pass(2);
    EXPECT_EQ(std::ranges::count(Rows(), "?"), 0);
    EXPECT_EQ(std::ranges::count(Rows(), "Theo Lark"), 1);

    Type("NSFK-2C6P-9RYD");
    Seen("Friends").Get<AddFriendMenu>()->Bttn_SendFriendRequest();
    Open(SCENES::MVLobby);
    Pass(2);
    EXPECT_EQ(MVSocial::IsFriend("player_ines"), MVSocial::FriendStatus::REQUEST_SENT);
}

TEST_F(FriendsTest, TheProfileShowsWhoWasAskedForLastAndStopsWaitingAfterARefusal) {
    Show("player_nora", 0);
    Show("player_otto");
    EXPECT_EQ(Words("PlayerName"), "Otto Brandt");
    EXPECT_EQ(Fact("RacesWon"), "12");
    EXPECT_EQ(Cars().size(), 1u);

    Switches::Run("refuse UnknownPlayer");
    Show("player_mila");
    EXPECT_EQ(Fact("RacesWon"), "");
    EXPECT_TRUE(Cars().empty());
    EXPECT_FALSE(IsSeen("Spinner"));
}

TEST_F(FriendsTest, TheProfilesButtonsFollowItsOwnActions) {
    Show("player_ines");
    Tap("AskFriend", 1.5);
    Tap("CancelAsking", 1.5);
    EXPECT_TRUE(IsSeen("AskFriend"));

    Show("player_theo");
    Sheet().Bttn_AcceptFriend();
    Sheet().Bttn_DeclineFriend();
    Pass(2);
    EXPECT_TRUE(IsSeen("Friendship"));
    EXPECT_FALSE(IsSeen("Unfriend"));
    EXPECT_EQ(Asked("decline_request"), 0);
    EXPECT_EQ(Stored()["friends"].Size(), 4u);
}

TEST_F(FriendsTest, FavouriteCarsGoRoundOneAtATime) {
    Show("player_nora");
    FavoriteCars& showcase = *Seen("Showcase").Get<FavoriteCars>();
    auto picture = Seen("CarPicture").Get<TextureImage>()->GetTexture();
    Names first = Cars();
    showcase.ChangeCar(-1);
    showcase.ChangeCar(-1); // too early
    Pass(1);
    ASSERT_EQ(Cars().size(), 1u);
    EXPECT_NE(Cars(), first);
    showcase.ChangeCar(1);
    Pass(1);
    EXPECT_EQ(Cars(), first);

    showcase.ChangeCar(1); // and another list comes before the model
    Ptr<Car> unknown = Win("pebble");
    unknown->carData->UniqueCarKey = "submarine";
    Sheet().ShowFavoriteCars({unknown});
    Pass(1);
    EXPECT_EQ(Cars().size(), 1u);
    EXPECT_FALSE(IsSeen("Dots"));

    Tap("ProfileBack");
    EXPECT_FALSE(IsSeen("ProfileStage"));
    Show(Player().player_id);
    EXPECT_EQ(&*Seen("CarPicture").Get<TextureImage>()->GetTexture(), &*picture);
}

TEST_F(FriendsTest, ALostConnectionTakesTheProfileAndItsPopupAway) {
    Show("player_otto");
    Tap("ShowCar");
    Switches::Run("offline");
    Pass(25);
    Switches::Run("online");
    Pass(10);
    EXPECT_FALSE(MVMessage::IsShowingPlayer());
    EXPECT_FALSE(IsSeen("BackButton"));

    Open(SCENES::MVSocial);
    Show("player_nora");
    EXPECT_FALSE(IsSeen("CarPopup"));
    Tap("ShowCar");
    Seen("Showcase").Get<FavoriteCars>()->ClosePopup();
    EXPECT_TRUE(IsSeen("BackButton"));
}

TEST_F(FriendsTest, ABrokenPictureAndAnUnknownCarTypeLeaveTheRowWhole) {
    Ptr<FriendPlayer> nora = MVSocial::GetFriend("player_nora");
    Object& row = *Seen("FriendList").GetAllInChildren<ShowFriendBttn>().at(1)->object;
    Image& face = *row.Find("Friend/Top/Portrait/Hole/Face")->Get<Image>();
    auto drawn = face.GetSprite();
    nora->facebook = "../nora";
    nora->social = Make<Social>();
    nora->social->socialType = "SCAN";
    nora->social->uni_key = "submarine";
    nora->social->timeStamp = Backend().GetCurrentTime().ToEpoch();
    Switches::Run("web Pictures broken");
    MVSocial::instance->UpdateCanvas();
    Pass(5);
    EXPECT_EQ(face.GetSprite(), drawn);
    Switches::Run("web Pictures well");
    nora->facebook = "nora";
    MVSocial::instance->UpdateCanvas();
    EXPECT_TRUE(WaitUntil([&] { return face.GetSprite() != drawn; }));
}

TEST_F(FriendsTest, NothingIsCutOffAndNamesAreNoMarkup) {
    Switches::Run("grant friends 1");
    Pass(2);
    std::string id = TextOf(Stored()["friends"].Items().back(), "player_id"),
                name = "<b>" + std::string(37, 'W');
    services.backend.Change([&](Call& call) { call.world.Player(id)["displayName"] = name; });
    Backend().social->RequestFriendFromID("player_ines", {}, {});
    auto expectWhole = [&](const char* part) {
        std::istringstream cuts(FindCutTexts(Seen(part), true));
        for (std::string cut; std::getline(cuts, cut);) EXPECT_NE(cut.find("WWW"), std::string::npos) << cut;
        for (auto* label : Seen(part).GetAllInChildren<Text>())
            if (const std::string& text = label->GetText(); text.find(name) != std::string::npos)
                EXPECT_EQ(label->Characters().size(), Utf8::Length(text)) << "no tag is read";
    };
    OnAllScreens([&](const std::string& screen) {
        Open(SCENES::MVSocial);
        Pass(2);
        SavePicture("friends" + screen);
        expectWhole("Friends");
        Tap("AddFriend");
        SavePicture("add" + screen);
        expectWhole("Friends");
        for (auto& player : Names{id, "player_theo"}) {
            Show(player);
            SavePicture("profile" + player.substr(0, 2) + screen);
            expectWhole("Profile");
        }
        Tap("ProfileBack");
    });
}
