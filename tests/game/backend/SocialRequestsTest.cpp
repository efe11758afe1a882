#include "tests/game/PlayerTest.h"

#include "game/backend/actions/InboxRequests.h"
#include "game/backend/actions/SocialRequests.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/social/friends/MVSocial.h"

class SocialRequestsTest : public PlayerTest {
protected:
    SocialRequestsTest() { SignIn(); }
};

TEST_F(SocialRequestsTest, ARefusedFriendRequestTellsWhy) {
    for (auto [refusal, reason] :
         {std::pair("CouldNotFindUUID", "error_no_friend_found"), std::pair("WaitToRetry", "error_wait"),
          std::pair("declinedCheck.status pending", "error_pending"),
          std::pair("declinedCheck.status accepted", "error_accepted"),
          std::pair("declinedCheck.status declined", "error_declined"),
          std::pair("Anything", "quickrace_error")}) {
        std::string told = "nothing";
        Switches::Run("refuse " + std::string(refusal));
        Backend().social->RequestFriendFromUUID("AAAA", {}, [&](const std::string& text) { told = text; });
        Pass(1);
        EXPECT_EQ(told, LocalizationManager::GetLozalizedString(reason)) << refusal;
    }
}

TEST_F(SocialRequestsTest, AsksForFriendshipAndShowsIt) {
    const Json& stranger = services.content.madeUpPlayers;
    std::string uuid;
    for (const Json& player : stranger.Items())
        if (player.Has("uuid")) uuid = *player["uuid"].Text();
    size_t sent = MVSocial::sendRequests.size(), sentWhenTold = 0;
    Backend().social->RequestFriendFromUUID(uuid, [&] { sentWhenTold = MVSocial::sendRequests.size(); }, {});
    Pass(1);
    EXPECT_EQ(sentWhenTold, sent + 1);
}

TEST_F(SocialRequestsTest, MessagesComeInPagesOfTen) {
    services.backend.Change([](Call& call) {
        Json message = call.player["inbox"].EditItems()[0];
        call.player["inbox"] = Json::MakeList();
        for (int i = 0; i < 21; ++i) {
            message["id"] = std::to_string(i);
            call.player["inbox"].Add(message);
        }
    });
    auto& inbox = *MVManagers::instance->mvAnnouncementsAndMessages;
    for (int shown : {0, 10, 20}) {
        Backend().inbox->GetMessages(shown);
        Pass(1);
        EXPECT_EQ(inbox.currentMessages.size(), size_t(std::min(shown + 10, 21)));
        EXPECT_EQ(inbox.areThereMoreMessages, shown < 20);
    }
    EXPECT_EQ(inbox.currentMessages.at(20)->gsID(), "0");
}

TEST_F(SocialRequestsTest, EachPlayerStandsInOneListAndThoseOnlineComeFirst) {
    Backend().social->OnGetFriendsList(*Json::Parse(R"({
        "friendsList": [{"player_id": "a", "lastSeen": 5}, {"player_id": "b", "lastSeen": 9},
                        {"player_id": "c", "online": true}, {"player_id": "a", "online": true}, "nonsense"],
        "receivedPending": [{"requestedFriend": {"player_id": "a"}}, {"requestedFriend": {"player_id": "d"}}],
        "sendPending": [{"requestedFriend": {"player_id": "d"}}, {"requestedFriend": {"player_id": "e"}}, {}]})"));
    std::string ids;
    for (auto& player : MVSocial::friendList) ids += player->player_id;
    for (auto* requests : {&MVSocial::receivedRequests, &MVSocial::sendRequests})
        for (auto& request : *requests) ids += " " + request->requestedFriend->player_id;
    EXPECT_EQ(ids, "cba d e");
}
