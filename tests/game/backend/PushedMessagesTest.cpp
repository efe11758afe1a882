#include "game/backend/account/PushedMessages.h"
#include "game/race_org/list/MVRaceList.h"
#include "tests/game/PlayerTest.h"

class PushedMessagesTest : public PlayerTest {
protected:
    PushedMessagesTest() {
        SignIn();
        Pass(2);
    }
};

TEST_F(PushedMessagesTest, EachKeyRefreshesWhatHasChanged) {
    struct {
        const char *key, *request;
    } cases[] = {{"upload_log", "LogEventRequest_upload_player_log"},
                 {"update_shop", "LogEventRequest_list_virtual_goods"},
                 {"update_carlist", "LogEventRequest_get_cars"},
                 {"update_player", "AccountDetailsRequest"},
                 {"update_killswitch", "RegistrationRequest"},
                 {"update_settings", "LogEventRequest_get_settings"},
                 {"update_private_messages", "LogEventRequest_get_private_messages"},
                 {"new_friend_request", "LogEventRequest_friendlist_get_list"},
                 {"update_friends_list", "LogEventRequest_friendlist_get_list"},
                 {"car_cheat", "LogEventRequest_get_cars"}};
    for (auto& expected : cases) {
        SCOPED_TRACE(expected.key);
        int before = Requests(expected.request);
        Switches::Run(std::string("push ") + expected.key + " \"\" Text sender");
        Pass(0.5);
        EXPECT_EQ(Requests(expected.request), before + 1);
    }
    EXPECT_EQ(Messages().size(), 1u); // only the last one tells the player something
}

TEST_F(PushedMessagesTest, LinksLeadToTheRaces) {
    Switches::Run("push race_opened Opened Go! race/42");
    Switches::Run("push races_closed Closed Over");
    Pass(3);
    Switches::Run("push races_closed Closed Over"); // too soon
    Pass(1);
    ASSERT_EQ(Messages().size(), 2u);
    EXPECT_EQ(Messages()[0].messageIcon, MessageIcons::RACE_CLOSED);
    Messages()[0].buttons[0].buttonAction();
    EXPECT_EQ(MVRaceList::showRaceIDOnEnable, "42");
    Messages()[1].buttons[0].buttonAction();
    EXPECT_EQ(MVRaceList::showRaceIDOnEnable, "");
    Pass(3);
    Switches::Run("push races_closed Closed Over");
    Pass(1);
    EXPECT_EQ(Messages().size(), 3u);
}

TEST_F(PushedMessagesTest, OnlyTheLastNewRaceIsAnnounced) {
    for (const char* id : {"41", "42", "43"}) {
        Switches::Run(std::string("push race_opened Opened Go! race/") + id);
        Pass(1);
    }
    ASSERT_EQ(Messages().size(), 1u);
    Messages()[0].buttons[0].buttonAction();
    EXPECT_EQ(MVRaceList::showRaceIDOnEnable, "43");
}

TEST_F(PushedMessagesTest, BrokenLettersAreMended) {
    EXPECT_EQ(PushedMessages::ConvertString("K\u00C3\u00B8b, \u00C3\u0085r, n\u00C3\u00A6r"), "Køb, År, nær");
    EXPECT_EQ(PushedMessages::ConvertString("NÃO, KÃ"), "NÃO, KÃ");
}
