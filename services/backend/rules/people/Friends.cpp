#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/people/Account.h"
#include "services/backend/rules/racing/Divisions.h"
#include "services/backend/rules/racing/RaceBook.h"
#include <algorithm>

static Json DescribeMadeUp(const World& world, const Json& player) {
    int64_t now = world.Now();
    auto ago = [&](const Json& activity) { return now - Whole(activity, "hoursAgo") * Hour; };
    Json social = Json::MakeObject();
    if (const Json& raced = player["raced"]; raced.IsObject())
        social = {{"socialType", "RACE"},
                  {"raceName", raced["race"]},
                  {"raceKey", raced["track"]},
                  {"racePosition", raced["position"]},
                  {"timeStamp", ago(raced)}};
    if (const Json& scanned = player["scanned"]; scanned.IsObject())
        social = {{"socialType", "SCAN"}, {"uni_key", scanned["unicar"]}, {"timeStamp", ago(scanned)}};
    const Json& lastRun = RaceBook::LastRunOfMadeUp(world, TextOf(player, "id"));
    if (!lastRun.IsNull() &&
        (player.Has("raced") || Whole(lastRun, "timeStamp") > Whole(social, "timeStamp")))
        social = lastRun;
    return {{"player_id", player["id"]},
            {"displayName", player["displayName"]},
            {"facebook", ""},
            {"profile_image_url", ""},
            {"xp", player["xp"]},
            {"online", Flag(player, "online")},
            {"level", Progression::LevelOf(world.content, Whole(player, "xp"))},
            {"lastSeen", now - Whole(player, "lastSeenHours") * Hour},
            {"requestId", ""},
            {"race_performance", Divisions::Performance(world.content, player)},
            {"social", std::move(social)}};
}

Json Friends::Describe(const World& world, const std::string& playerId) {
    if (const Json* madeUp = FindBy(world.content.madeUpPlayers, "id", playerId))
        return DescribeMadeUp(world, *madeUp);
    const Json& player = world.ReadPlayer(playerId);
    if (player.IsNull()) return {};
    return {{"player_id", playerId},
            {"displayName", player["displayName"]},
            {"facebook", TextOf(player["logins"]["FB"], "id")},
            {"profile_image_url", ""},
            {"xp", player["xp"]},
            {"online", world.Now() - Whole(player, "lastActive") < 10 * Minute},
            {"level", Progression::ShownLevel(world.content, player)},
            {"lastSeen", player["lastActive"]},
            {"requestId", ""},
            {"race_performance", Divisions::Performance(world.content, player)},
            {"social", player["social"]}};
}

bool Friends::AreFriends(const World& world, const std::string& accountId, const std::string& otherId) {
    return FindBy(world.ReadPlayer(accountId)["friends"], "player_id", otherId);
}

static bool IsMadeUp(const Content& content, const std::string& playerId) {
    return FindBy(content.madeUpPlayers, "id", playerId);
}

static void Befriend(Call& call, const std::string& playerId, const std::string& requestId) {
    call.player["friends"].Add({{"player_id", playerId}, {"request_id", requestId}, {"time", call.now}});
}

static void CountFriends(Call& call) {
    Achievements::Reach(call, "FriendConnected", double(call.player["friends"].Size()));
}

void Friends::MakeUp(Call& call, int count) {
    for (int i = 1; i <= count; ++i) {
        std::string other = Account::Create(call.world, "Driver " + std::to_string(i)), id = call.NewId();
        Call friendly{call.world, call.data, other, call.world.Player(other), call.now};
        Befriend(call, other, id);
        Befriend(friendly, call.playerId, id);
    }
    call.world.Tell(call.playerId, "update_friends_list");
}

void Friends::Start(Call& call) {
    const Json& players = call.Game().players;
    for (const Json& madeUp : players["friends"].Items()) Befriend(call, TextOf(madeUp, "id"), call.NewId());
    call.player["received"].Add({{"player_id", players["asksForFriendship"]["id"]},
                                 {"request_id", call.NewId()},
                                 {"time", call.now}});
}

static Json Requests(const World& world, const Json& requests) {
    Json list = Json::MakeList();
    for (const Json& request : requests.Items())
        if (Json player = Friends::Describe(world, TextOf(request, "player_id")); !player.IsNull())
            list.Add({{"requestedFriend", std::move(player)}, {"request_id", request["request_id"]}});
    return list;
}

Json Friends::GetList(Call& call) {
    Json friends = Json::MakeList();
    for (const Json& entry : std::as_const(call.player)["friends"].Items()) {
        Json player = Describe(call.world, TextOf(entry, "player_id"));
        if (player.IsNull()) continue; // the account is gone
        player["friendsSince"] = entry["time"];
        player["requestId"] = entry["request_id"];
        friends.Add(std::move(player));
    }
    return {{"friendsList", std::move(friends)},
            {"receivedPending", Requests(call.world, call.player["received"])},
            {"sendPending", Requests(call.world, call.player["sent"])}};
}

static std::string FindByUuid(const World& world, const std::string& uuid) {
    if (const Json* madeUp = FindBy(world.content.madeUpPlayers, "uuid", uuid)) return TextOf(*madeUp, "id");
    for (const std::string& document : world.store.Names("player-"))
        if (const Json& player = world.store.Read(document); player["uuid"] == Json(uuid))
            return TextOf(player, "id");
    return "";
}

Json Friends::Request(Call& call) {
    Json& times = call.player["requestTimes"];
    std::erase_if(times.EditItems(), [&](const Json& time) { return *time.Int64() < call.now - Hour; });
    if (times.Size() >= 10) throw Refusal("WaitToRetry");

    std::string other = call.data.Has("player_uuid") ? FindByUuid(call.world, call.Text("player_uuid"))
                                                     : call.Text("player_id");
    if (other == call.playerId || Describe(call.world, other).IsNull()) throw Refusal("CouldNotFindUUID");
    auto isIn = [&](const char* list) {
        return FindBy(std::as_const(call.player)[list], "player_id", other);
    };
    if (isIn("friends")) throw Refusal("declinedCheck.status", "accepted");
    if (isIn("sent") || isIn("received")) throw Refusal("declinedCheck.status", "pending");
    if (Whole(call.player["declined"], other, -DayLength) > call.now - DayLength)
        throw Refusal("declinedCheck.status", "declined");

    times.Add(call.now);
    std::string id = call.NewId();
    call.player["sent"].Add({{"player_id", other}, {"request_id", id}, {"time", call.now}});
    if (!IsMadeUp(call.Game(), other)) {
        call.world.Player(other)["received"].Add(
            {{"player_id", call.playerId}, {"request_id", id}, {"time", call.now}});
        call.world.pushes.push_back({other, {{{"key", "new_friend_request"}, {"senderId", id}}, "", "", ""}});
    }
    return {};
}

// Takes the entry out of the account's list and answers whom it is about.
static std::string Take(Json& player, const char* list, const Json& requestId) {
    const Json* entry = FindBy(player[list], "request_id", requestId);
    if (!entry) throw Refusal("UnknownRequest");
    std::string other = TextOf(*entry, "player_id");
    RemoveFirst(player[list], Json(*entry));
    return other;
}

// Lets the other side take part, when it is an account too.
template <class Action> static void ForOther(Call& call, const std::string& playerId, Action&& action) {
    if (IsMadeUp(call.Game(), playerId) || call.world.ReadPlayer(playerId).IsNull()) return;
    Call other{call.world, call.data, playerId, call.world.Player(playerId), call.now};
    action(other);
    call.world.Tell(playerId, "update_friends_list");
}

Json Friends::Accept(Call& call) {
    std::string id = call.Text("request_id"), other = Take(call.player, "received", id);
    Befriend(call, other, id);
    CountFriends(call);
    ForOther(call, other, [&](Call& sender) {
        Take(sender.player, "sent", id);
        Befriend(sender, call.playerId, id);
        CountFriends(sender);
        Achievements::Tell(sender);
    });
    Achievements::Tell(call);
    return {};
}

Json Friends::Decline(Call& call) {
    std::string id = call.Text("request_id"), other = Take(call.player, "received", id);
    ForOther(call, other, [&](Call& sender) {
        Take(sender.player, "sent", id);
        sender.player["declined"][call.playerId] = call.now;
    });
    return {};
}

Json Friends::Cancel(Call& call) {
    std::string id = call.Text("request_id"), other = Take(call.player, "sent", id);
    ForOther(call, other, [&](Call& receiver) { Take(receiver.player, "received", id); });
    return {};
}

Json Friends::Unfriend(Call& call) {
    std::string id = call.Text("request_id"), other = Take(call.player, "friends", id);
    if (other != call.Text("player_id")) throw Refusal("UnknownRequest");
    ForOther(call, other, [&](Call& friendly) { Take(friendly.player, "friends", id); });
    return {};
}

static bool IsDue(const Content& content, const Json& request, int64_t now) {
    return IsMadeUp(content, TextOf(request, "player_id")) && Whole(request, "time") + Minute <= now;
}

bool Friends::HasDueRequests(const Content& content, const Json& player, int64_t now) {
    return std::ranges::any_of(player["sent"].Items(),
                               [&](const Json& request) { return IsDue(content, request, now); });
}

void Friends::AcceptDueRequests(Call& call) {
    Json sent = call.player["sent"];
    for (const Json& request : sent.Items()) {
        if (!IsDue(call.Game(), request, call.now)) continue;
        std::string other = TextOf(request, "player_id");
        Take(call.player, "sent", request["request_id"]);
        Befriend(call, other, TextOf(request, "request_id"));
        CountFriends(call);
        call.world.Tell(call.playerId, "update_friends_list");
        Achievements::Tell(call);
    }
}

Json Friends::GetPlayer(Call& call) {
    std::string id = call.Text("player_id");
    Json player = Describe(call.world, id), cars = Json::MakeList();
    if (player.IsNull()) throw Refusal("UnknownPlayer");
    for (const Json& entry : std::as_const(call.player)["friends"].Items())
        if (entry["player_id"] == Json(id)) {
            player["friendsSince"] = entry["time"];
            player["requestId"] = entry["request_id"];
        }
    if (const Json* madeUp = FindBy(call.Game().madeUpPlayers, "id", id)) {
        for (const Json& car : (*madeUp)["cars"].Items()) {
            cars.Add(Cars::Describe(call.Game(), car, id + "_" + TextOf(car, "unicar")));
            cars.EditItems().back()["inserted_at"] =
                call.now - 20 * Whole(car, "level", 1) * DayLength; // levels take time
        }
        return {{"player", std::move(player)},
                {"carList", std::move(cars)},
                {"playerStats", (*madeUp)["stats"]},
                {"playerAchievements", (*madeUp)["achievements"]}};
    }
    const Json& account = call.world.ReadPlayer(id);
    for (const Json& car : account["cars"].Items())
        if (car.Has("favTime")) {
            cars.Add(car);
            if (const Json* type = FindBy(account["catalogue"], "uni_key", car["UniqueCarKey"]))
                cars.EditItems().back()["historyTotalAmount"] = (*type)["timesScanned"];
        }
    std::ranges::stable_sort(cars.EditItems(), {}, [](const Json& car) { return Whole(car, "favTime"); });
    return {{"player", std::move(player)},
            {"carList", std::move(cars)},
            {"playerStats", Account::Statistics(id, account)},
            {"playerAchievements", Achievements::CollectedByGroup(call.Game(), account)}};
}
