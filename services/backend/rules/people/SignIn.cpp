#include "services/backend/rules/people/SignIn.h"
#include "engine/core/Device.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Guid.h"
#include "engine/files/secrets/Crypto.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/people/Account.h"
#include "services/backend/rules/people/Names.h"
#include "services/backend/rules/racing/Divisions.h"

template <class Test> static std::string FindPlayer(const World& world, Test&& test) {
    for (const std::string& document : world.store.Names("player-"))
        if (const Json& player = world.store.Read(document); test(player)) return TextOf(player, "id");
    return "";
}

static Json SignedIn(const World& world, const std::string& playerId) {
    return {{"userId", playerId}, {"displayName", world.ReadPlayer(playerId)["displayName"]}};
}

static std::string FindDeviceOwner(const World& world) {
    std::string device = Device::UniqueId();
    return FindPlayer(world, [&](const Json& player) { return Holds(player["devices"], device); });
}

static void CheckName(const World& world, const std::string& name) {
    if (Names::IsRude(world.content, name)) throw Refusal("Profanity");
    // Who has signed out comes back by the own name.
    if (Names::IsTaken(world, name, FindDeviceOwner(world))) throw Refusal("NotUnique");
}

// The code itself is not kept, only what proves it.
static std::string RecoveryProof(const std::string& code) { return Crypto::ToBase64(Crypto::Sha256(code)); }

std::string SignIn::MakeRecoveryCode(Call& call, std::string code) {
    std::string bytes = Crypto::Sha256(Guid::Random().ToText() + Guid::Random().ToText());
    for (size_t i = 0; code.size() < 24; ++i)
        code += code.size() % 5 == 4 ? '-' : "23456789ABCDEFGHJKLMNPQRSTUVWXYZ"[bytes[i] & 31];
    call.player["recovery"] = {{"proof", RecoveryProof(code)}, {"expires", call.now + 86400000}};
    return code;
}

static Json Recover(World& world, const std::string& code) {
    std::string proof = RecoveryProof(code);
    std::string id =
        FindPlayer(world, [&](const Json& player) { return player["recovery"]["proof"] == Json(proof); });
    if (id.empty()) return {{"NoPlayerFound", true}};
    Json& player = world.Player(id);
    if (Whole(player["recovery"], "expires") < world.Now()) return {{"KeyExpired", true}};
    if (TextOf(player, "private_password").empty())
        player["private_password"] = "KSTW-" + Guid::Random().ToText();
    return {{"UserPass", {{"username", player["userName"]}, {"password", player["private_password"]}}}};
}

Json SignIn::Ask(const Visitor& visitor) {
    World& world = visitor.world;
    const Json& asked = visitor.request.scriptData;
    std::string action = TextOf(asked, "action");
    if (action == "check_version") {
        Json answer{{"version", world.version}};
        if (world.isLockedOut) answer["lockout"] = true;
        return answer;
    }
    if (action == "check_name") {
        CheckName(world, TextOf(asked, "displayName"));
        return {{"NameAccepted", true}};
    }
    if (action == "player_recovery") return Recover(world, TextOf(asked, "recoveryKey"));
    if (action == "get_policies") {
        Json policies = world.content.policies;
        for (const char* key : {"tos", "pp"}) policies[key]["accepted_version"] = -1;
        return {{"Policies", std::move(policies)}};
    }
    throw Refusal("InvalidRequest", "action");
}

void SignIn::TakeFreeDevice(World& world, const std::string& playerId) {
    if (FindDeviceOwner(world).empty()) world.Player(playerId)["devices"].Add(Device::UniqueId());
}

void SignIn::KeepDevice(World& world, const std::string& playerId) {
    if (world.ReadPlayer(playerId)["devices"].Size() > 0) TakeFreeDevice(world, playerId);
}

Json SignIn::WithDevice(const Visitor& visitor) {
    World& world = visitor.world;
    std::string id = FindDeviceOwner(world);
    if (id.empty()) {
        if (TextOf(visitor.request.scriptData, "action") == "errorOnNewPlayer")
            throw Refusal("PlayerExists", false);
        std::string name = TextOf(visitor.request.data, "displayName");
        if (!name.empty()) CheckName(world, name);
        id = Account::Create(world, name);
        world.Player(id)["devices"].Add(Device::UniqueId());
    }
    return SignedIn(world, id);
}

Json SignIn::WithPassword(const Visitor& visitor) {
    std::string name = Culture::Invariant().ToLower(TextOf(visitor.request.data, "userName"));
    std::string password = TextOf(visitor.request.data, "password");
    std::string id = FindPlayer(visitor.world, [&](const Json& player) {
        return TextOf(player, "userName") == name && TextOf(player, "private_password") == password;
    });
    if (id.empty() || password.empty()) throw Refusal("DETAILS", "UNRECOGNISED");
    visitor.world.Player(id)["recovery"] = Json(); // a code is good for one sign-in, not for one look
    TakeFreeDevice(visitor.world, id);
    return SignedIn(visitor.world, id);
}

// What a player sees of another account before choosing between the two.
static Json Summary(const World& world, const Json& player) {
    Json summary = Json::MakeObject();
    for (const char* key : {"displayName", "greens", "tools", "slots", "xp", "uuid", "created"})
        summary[key] = player[key];
    summary["player_id"] = player["id"];
    summary["lastActiveHour"] = player["lastActive"];
    summary["cars"] = Cars::PlacesTaken(player);
    summary["carsTotal"] = Cars::Places(world.content, player);
    summary["driver_progression"] = Progression::Record(world.content, player);
    summary["race_performance"] = Divisions::Performance(world.content, player);
    return summary;
}

static Json WithOutsideLogin(const SignIn::Visitor& visitor, const char* system, const char* secret,
                             const char* nameKey) {
    World& world = visitor.world;
    const Json& data = visitor.request.data;
    auto user = world.checkLogin(system, TextOf(data, secret));
    if (!user) throw Refusal(secret, "NOTAUTHENTICATED");
    std::string owner = FindPlayer(
        world, [&](const Json& player) { return player["logins"][system]["id"] == Json(user->id); });

    if (!owner.empty() && !visitor.playerId.empty() && owner != visitor.playerId &&
        Flag(data, "errorOnSwitch")) {
        const Json& player = world.ReadPlayer(owner);
        Refusal refusal("accountBelongsToOther");
        refusal.answer = {
            {"switchSummary",
             {{"userId", owner},
              {"displayName", player["displayName"]},
              {"externalIds", {{system, user->id}}}}},
            {"scriptData", {{"ExsistingPlayer", Summary(world, player)}, {nameKey, user->name}}}};
        throw refusal;
    }
    if (owner.empty()) {
        if (visitor.playerId.empty() && Flag(data, "doNotCreateNewPlayer"))
            throw Refusal("doNotCreateNewPlayer");
        owner = visitor.playerId.empty() ? Account::Create(world, "") : visitor.playerId;
        world.Player(owner)["logins"][system] = {{"id", user->id}};
    }
    world.Player(owner)["logins"][system]["usedAt"] = world.Now();
    Json answer = SignedIn(world, owner);
    answer["scriptData"] = {{nameKey, user->name}};
    return answer;
}

Json SignIn::WithFacebook(const Visitor& visitor) {
    return WithOutsideLogin(visitor, "FB", "accessToken", "FacebookName");
}

Json SignIn::WithGooglePlay(const Visitor& visitor) {
    return WithOutsideLogin(visitor, "GY", "code", "GoogleName");
}
