#include "services/backend/rules/people/SignIn.h"
#include "tests/services/backend/RulesTest.h"

TEST_F(Rules, AnAcceptedChoiceIsRepliedToOnce) {
    auto messages = [&] { return Do("get_private_messages", {{"skip", 0}})["data"]; };
    auto choose = [&](int choice) {
        const Json inbox = messages();
        Do("set_private_message_choice",
           {{"private_message_id", IdOf(*FindBy(inbox, "choice", "sunday_drive"))},
            {"private_message_choice", choice}});
    };
    size_t before = messages().Size();
    choose(0);
    EXPECT_EQ(messages().Size(), before);
    for (int i = 0; i < 2; ++i) choose(1);
    EXPECT_EQ(messages().Size(), before + 1);
    EXPECT_EQ(TextOf(messages().Items().at(0), "name"), "Postcard from the coast");
}

TEST_F(Rules, WhatIsDrawnForLooksChangesNobodysLuck) {
    const std::string id = backend->UserId(); // all luck follows from it
    Begin();
    Random::Value();
    SignUp("Robin");
    EXPECT_EQ(backend->UserId(), id);
}

TEST_F(Rules, LoginsLeadToTheirAccounts) {
    const std::string robin = backend->UserId();
    const Json link{{"accessToken", "sasha"}, {"errorOnSwitch", true}, {"doNotCreateNewPlayer", true}};
    EXPECT_FALSE(Ask("FacebookConnectRequest", link).Has("error"));
    EXPECT_EQ(Details()["externalIds"].ToText(), R"({"FB":"id of sasha"})");
    EXPECT_EQ(Ask("FacebookConnectRequest", {{"accessToken", ""}})["error"].Size(), 1u)
        << "a token that is none";

    // The account gets a password when its first recovery code is used.
    std::string code;
    backend->Change([&](Call& call) { code = SignIn::MakeRecoveryCode(call); });
    EXPECT_EQ(Account().ToText().find(code), std::string::npos) << "the code itself is not kept";
    backend->Reset();
    auto recover = [&] {
        return Ask("RegistrationRequest", {},
                   {{"action", "player_recovery"}, {"recoveryKey", code}})["error"];
    };
    recover();
    Json login = recover()["UserPass"]; // the first answer may have been lost
    EXPECT_TRUE(
        Ask("AuthenticationRequest", {{"userName", login["username"]}, {"password", "guess"}}).Has("error"));
    EXPECT_EQ(TextOf(Ask("AuthenticationRequest",
                         {{"userName", login["username"]}, {"password", login["password"]}}),
                     "userId"),
              robin);
    EXPECT_EQ(recover().ToText(), R"({"NoPlayerFound":true})") << "a code leads to one sign-in";

    // Somebody else on the same machine, who then meets Robin's login.
    backend->Reset();
    EXPECT_EQ(
        Ask("GooglePlayConnectRequest", {{"code", "kim"}, {"doNotCreateNewPlayer", true}})["error"].ToText(),
        R"({"doNotCreateNewPlayer":true})");
    std::string kim = TextOf(Ask("GooglePlayConnectRequest", {{"code", "kim"}}), "userId");
    EXPECT_NE(kim, robin);
    Json refused = Ask("FacebookConnectRequest", link);
    EXPECT_EQ(TextOf(refused["switchSummary"], "userId"), robin);
    EXPECT_EQ(refused.ToText().find("private_password"), std::string::npos);
    EXPECT_EQ(backend->UserId(), kim);
    EXPECT_EQ(TextOf(Ask("FacebookConnectRequest", {{"accessToken", "sasha"}, {"switchIfPossible", true}}),
                     "userId"),
              robin);
    EXPECT_EQ(backend->UserId(), robin);

    Do("delete_player", {{"confirmation", content.configuration["deleteAccountConfirmation"]}});
    EXPECT_FALSE(backend->IsAuthenticated());
    Restart();
    EXPECT_FALSE(backend->IsAuthenticated());
    EXPECT_EQ(Ask("DeviceAuthenticationRequest", {}, {{"action", "errorOnNewPlayer"}})["error"].ToText(),
              R"({"PlayerExists":false})");
}

TEST_F(Rules, AccountsOfOneMachineBecomeFriends) {
    const std::string robin = backend->UserId();
    std::string uuid = TextOf(Account(), "uuid");
    Ask("GooglePlayConnectRequest", {{"code", "kim"}});
    backend->Reset();
    std::string kim = TextOf(Ask("GooglePlayConnectRequest", {{"code", "kim"}}), "userId");
    EXPECT_EQ(kim, robin) << "the login was linked";
    backend->Reset();
    kim = TextOf(Ask("GooglePlayConnectRequest", {{"code", "alex"}}), "userId");
    Do("friendlist_request_friend", {{"player_uuid", uuid}});
    std::string request = TextOf(Do("friendlist_get_list")["sendPending"].Items().at(0), "request_id");
    EXPECT_EQ(Refused("friendlist_accept_request", {{"request_id", request}}), "UnknownRequest")
        << "only the receiver may";
    Ask("DeviceAuthenticationRequest");
    EXPECT_EQ(backend->UserId(), robin);
    pushed.clear();
    Do("friendlist_accept_request", {{"request_id", request}});
    EXPECT_EQ(Do("friendlist_get_list")["friendsList"].Size(), 4u);
    EXPECT_EQ(pushed, "update_player ") << "an achievement moved";
    Do("friendlist_unfriend", {{"request_id", request}, {"player_id", kim}});
    EXPECT_EQ(Do("friendlist_get_list")["friendsList"].Size(), 3u);

    auto askAgain = [&] {
        Ask("GooglePlayConnectRequest", {{"code", "alex"}});
        return Refused("friendlist_request_friend", {{"player_uuid", uuid}});
    };
    EXPECT_EQ(askAgain(), "");
    Ask("DeviceAuthenticationRequest");
    request = TextOf(Do("friendlist_get_list")["receivedPending"].Items().back(), "request_id");
    Do("friendlist_decline_request", {{"request_id", request}});
    EXPECT_EQ(askAgain(), "declinedCheck.status") << "not on the same day";
    EXPECT_EQ(Do("friendlist_get_list")["sendPending"].Size(), 0u);
    EXPECT_EQ(Refused("edit_player_details", {{"display_name", "robin"}, {"is_initial_display_name", 0}}),
              "NotUnique");
}
