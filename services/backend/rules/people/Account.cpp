#include "services/backend/rules/people/Account.h"
#include "engine/core/text/Culture.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Missions.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Scanner.h"
#include "services/backend/rules/Shop.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/people/Inbox.h"
#include "services/backend/rules/people/Names.h"
#include "services/backend/rules/people/SignIn.h"
#include "services/backend/rules/racing/Divisions.h"
#include "services/backend/rules/racing/Races.h"

static const Json& EmptyAccount() {
    static const Json list = Json::MakeList(), object = Json::MakeObject();
    static const Json account{{"id", ""},
                              {"displayName", ""},
                              {"has_changed_display_name", false},
                              {"hidden", false},
                              {"uuid", ""},
                              {"userName", ""},
                              {"private_password", ""},
                              {"recovery", nullptr},
                              {"devices", list},
                              {"logins", object},
                              {"pushToken", ""},
                              {"player_ban", nullptr},
                              {"player_debug", object},
                              {"language", "en"},
                              {"created", 0},
                              {"lastActive", 0},
                              {"day", 0},
                              {"draws", object},
                              {"gameversions", list},
                              {"policies", object},
                              {"notification_mask", nullptr},
                              {"latest_seen_announcement_time", nullptr},
                              {"greens", 0},
                              {"tools", 0},
                              {"slots", 0},
                              {"xp", 0},
                              {"parts_wallet", object},
                              {"inventory", object},
                              {"virtualGoods", object},
                              {"daily_deals_bought", list},
                              {"bundles_bought", list},
                              {"unclaimedSteps", list},
                              {"unclaimedLevelRewards", list},
                              {"garage_slots", 0},
                              {"workshop_level", 1},
                              {"workshop_unlocks", 0},
                              {"onboarding_2", object},
                              {"hasOnboardingGift", false},
                              {"scannerslots", object},
                              {"scannerTime", 0},
                              {"scanstreak", object},
                              {"plates", list},
                              {"cars", list},
                              {"catalogue", list},
                              {"stats", object},
                              {"missions", list},
                              {"achievements", list},
                              {"achievementChanges", list},
                              {"toolboxesToDouble", Json::MakeList()},
                              {"ads", object},
                              {"divisionPoints", 0.0},
                              {"raceRuns", object},
                              {"quickrace", object},
                              {"quickOpponent", object},
                              {"social", object},
                              {"friends", list},
                              {"received", list},
                              {"sent", list},
                              {"declined", object},
                              {"requestTimes", list},
                              {"inbox", list}};
    return account;
}

void Account::Complete(Json& player) {
    for (auto& [key, value] : EmptyAccount().Members())
        if (!player.Has(key)) player[key] = value;
}

// Read aloud and typed by friends, so without letters that look alike.
static std::string MakeUuid(Call& call) {
    SeededRandom random = call.Draw("uuid");
    std::string uuid;
    while (uuid.size() < 14)
        uuid += uuid.size() % 5 == 4 ? '-' : "23456789ABCDEFGHJKLMNPQRSTUVWXYZ"[random.Next(32)];
    return uuid;
}

std::string Account::Create(World& world, const std::string& displayName) {
    SeededRandom random = Random::Luck();
    std::string id;
    while (id.size() < 24) id += "0123456789abcdef"[random.Next(16)];
    Json& player = world.Player(id);
    player = EmptyAccount();
    Call call{world, Json(), id, player, world.Now()};
    const Json& start = world.content.account["newAccount"];
    player["id"] = id;
    player["displayName"] = displayName;
    player["uuid"] = MakeUuid(call);
    player["userName"] = "player_" + Culture::Invariant().ToLower(TextOf(player, "uuid"));
    player["created"] = player["lastActive"] = call.now;
    for (const char* policy : {"tos", "pp"})
        player["policies"][policy] = {{"version", world.content.policies[policy]["version"]},
                                      {"timeStamp", call.now}};
    for (const char* key : {"greens", "tools", "slots", "xp", "inventory"}) player[key] = start[key];
    player["workshop_level"] = start["workshopLevel"];
    player["workshop_unlocks"] = start["workshopUnlocks"];
    player["scannerslots"] = start["scannerSlots"];
    player["scannerTime"] = call.now;
    player["divisionPoints"] = start["divisionPoints"];
    player["onboarding_2"] = {{"current_identifier", "STARTUP"}};
    Missions::Start(call);
    Friends::Start(call);
    Inbox::Start(call);
    player["day"] = World::Day(call.now);
    player["ads"] = {{"shop_toolbox", 0},
                     {"scanner_recharge", 0},
                     {"mission_renew", 0},
                     {"double_toolbox", 0},
                     {"remove_cooldown", 0}};
    player["quickrace"] = {{"dailyQuickRaces", 0}, {"dailyQuickRacesWins", 0}};
    return id;
}

void Account::StartDay(Call& call) {
    int64_t today = World::Day(call.now);
    if (today <= Whole(call.player, "day")) return; // a clock that is set to and fro brings no day twice
    call.player["day"] = today;
    call.player["quickrace"] = {{"dailyQuickRaces", 0}, {"dailyQuickRacesWins", 0}};
    for (const char* kind : {"mission_renew", "double_toolbox", "remove_cooldown"})
        call.player["ads"][kind] = 0;
    call.player["daily_deals_bought"] = Json::MakeList();
    Missions::StartDay(call);
    call.world.Tell(call.playerId, "update_shop");
    call.world.Tell(call.playerId, "update_player");
}

Json Account::Statistics(const std::string& playerId, const Json& player) {
    Json statistics{{"player_id", playerId}, {"cars_available", int64_t(player["cars"].Size())}};
    for (const char* key : {"cars_scraped", "cars_total", "races_won", "races_total", "missions_completed"})
        statistics[key] = Whole(player["stats"], key);
    return statistics;
}

static Json ExternalIds(const Json& player) {
    Json ids = Json::MakeObject();
    for (auto& [system, login] : player["logins"].Members()) ids[system] = login["id"];
    return ids;
}

// The social network forgets a login that nobody has used for sixty days.
static bool IsActive(const std::string& system, const Json& login, int64_t now) {
    int64_t usedAt = login["usedAt"].Int64().value_or(now);
    return system != "FB" || World::Day(now) - World::Day(usedAt) <= 60;
}

// What the game's own script adds to the account.
static Json GameDetails(Call& call, const Json& wanted) {
    const Json& kept = call.player;
    const Content& content = call.Game();
    Json data{{"gstime", call.world.hidesTime ? Json() : Json(call.now)}};
    for (const char* key : {"userName", "private_password", "uuid", "has_changed_display_name", "hidden",
                            "player_debug", "gameversions", "created", "quickrace", "daily_deals_bought",
                            "bundles_bought", "ads", "policies", "parts_wallet", "inventory", "onboarding_2"})
        data[key] = kept[key];
    for (const char* key : {"latest_seen_announcement_time", "player_ban", "notification_mask"})
        if (!kept[key].IsNull()) data[key] = kept[key];
    data["lastActiveHour"] = call.now;
    data["profile_image_url"] = "";
    data["cars"] = Cars::PlacesTaken(kept);
    data["carsTotal"] = Cars::Places(content, kept);
    data["race_performance"] = Divisions::Performance(content, kept);
    data["driver_progression"] = Progression::Record(content, kept);
    data["socialStatus"] = Json::MakeList();
    for (auto& [system, login] : kept["logins"].Members())
        data["socialStatus"].Add({{"systemId", system}, {"active", IsActive(system, login, call.now)}});
    data["scannerslots"] = Scanner::Slots(content, kept, call.now);
    data["scanstreak"] = Scanner::Streak(kept, call.now);
    data["missions"] = Missions::GetCurrent(call);
    data["global_achievementChanges"] = std::exchange(call.player["achievementChanges"], Json::MakeList());
    if (Flag(wanted, "playerstats")) data["playerstats"] = Account::Statistics(call.playerId, kept);
    if (Flag(wanted, "playerachievements")) data["playerAchievements"] = kept["achievements"];
    if (Flag(wanted, "playerfriends")) {
        Json friends = Friends::GetList(call);
        for (auto& [key, list] : friends.Members()) data[key] = list;
    }
    return data;
}

Json Account::GetDetails(Call& call, const Json& wanted) {
    if (std::string language = TextOf(wanted, "language"); !language.empty())
        call.player["language"] = language;
    Shop::ConsumeAll(call);
    Json data = GameDetails(call, wanted);
    const Json& kept = call.player;
    return {{"userId", call.playerId},
            {"displayName", kept["displayName"]},
            {"externalIds", ExternalIds(kept)},
            {"location", {{"country", ""}}},
            {"currencies",
             {{"xp", kept["xp"]},
              {"greens", kept["greens"]},
              {"tools", kept["tools"]},
              {"slots", kept["slots"]}}},
            {"virtualGoods", kept["virtualGoods"]},
            {"scriptData", std::move(data)}};
}

Json Account::ChangeUserDetails(Call& call) {
    std::string password = call.Text("newPassword"),
                userName = Culture::Invariant().ToLower(TextOf(call.data, "userName"));
    if (password.size() < 8) throw Refusal("PasswordTooShort");
    call.player["private_password"] = password;
    if (userName.empty() || userName == TextOf(call.player, "userName")) return {};
    for (const std::string& document : call.world.store.Names("player-"))
        if (call.world.store.Read(document)["userName"] == Json(userName)) throw Refusal("USERNAME_TAKEN");
    call.player["userName"] = userName;
    return {};
}

Json Account::RegisterPush(Call& call) {
    call.player["pushToken"] = call.Text("pushId");
    return {};
}

Json Account::DisconnectLogin(Call& call) {
    std::string system = call.Text("systemId");
    if (!call.player["logins"].Has(system)) throw Refusal("NotConnected");
    call.player["logins"].Remove(system);
    if (call.player["logins"].Size() == 0) SignIn::TakeFreeDevice(call.world, call.playerId); // the way back
    return {};
}

Json Account::GetPolicies(Call& call) {
    bool accepted = call.Whole("get_acceptet") == 1;
    Json policies = call.Game().policies;
    for (const char* key : {"tos", "pp"}) {
        const Json& version = std::as_const(call.player)["policies"][key]["version"];
        policies[key]["accepted_version"] = version;
        if (accepted) policies[key]["version"] = version;
    }
    return {{"policies", std::move(policies)}};
}

Json Account::AcceptPolicies(Call& call) {
    for (const char* key : {"tos", "pp"}) {
        int64_t version = call.Whole(key + std::string("_version"));
        Json& accepted = call.player["policies"][key];
        if (version >= Whole(accepted, "version")) accepted = {{"version", version}, {"timeStamp", call.now}};
    }
    return {};
}

Json Account::EditDetails(Call& call) {
    std::string name = call.Text("display_name");
    if (Names::IsTaken(call.world, name, call.playerId)) throw Refusal("NotUnique");
    if (Names::IsRude(call.Game(), name)) throw Refusal("Profanity");
    call.player["displayName"] = name;
    if (!call.Whole("is_initial_display_name")) call.player["has_changed_display_name"] = true;
    return {};
}

Json Account::SetLanguage(Call& call) {
    call.player["language"] = call.Text("language");
    return {};
}

Json Account::SaveNotificationMask(Call& call) {
    call.player["notification_mask"] = call.Whole("mask");
    return {};
}

Json Account::AddGameVersion(Call& call) {
    Json::List& versions = call.player["gameversions"].EditItems();
    versions.insert(versions.begin(), Json{{"version", call.Whole("version")}, {"timeStamp", call.now}});
    return {};
}

Json Account::Delete(Call& call) {
    if (call.data["confirmation"] != call.Game().configuration["deleteAccountConfirmation"])
        throw Refusal("NotConfirmed");
    Races::Forget(call.world, call.playerId);
    call.player = Json();
    return {};
}
