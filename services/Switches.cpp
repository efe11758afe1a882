#include "services/Switches.h"
#include "engine/core/Error.h"
#include "services/StandIns.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/people/Account.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/people/Inbox.h"
#include "services/backend/rules/people/SignIn.h"
#include "services/backend/rules/racing/Races.h"
#include <charconv>
#include <functional>
#include <iomanip>
#include <sstream>

namespace {

using Words = std::vector<std::string>;

struct Switch {
    const char *name, *usage, *effect;
    std::function<std::string(StandIns&, const Words&)> run;
};

std::string Word(const Words& words, size_t index) { return index < words.size() ? words[index] : ""; }

int Number(const Words& words, size_t index) {
    std::string word = Word(words, index);
    int number = 0;
    if (std::from_chars(word.data(), word.data() + word.size(), number).ptr != word.data() + word.size() ||
        word.empty())
        throw Error("a number is missing");
    return number;
}

bool IsOn(const Words& words) {
    std::string word = Word(words, 0);
    if (word != "on" && word != "off") throw Error("\"on\" or \"off\" is missing");
    return word == "on";
}

template <class E> E Named(const std::string& word) {
    std::string names;
    for (const EnumName& entry : NamesOf(E())) {
        if (entry.name == word) return E(entry.value);
        names += " " + std::string(entry.name);
    }
    throw Error("one of these is missing:" + names);
}

// Those of all requests, or of the one that the last words name. They are taken off then.
Disturbances& TakeDisturbed(StandIns& standIns, Words& words) {
    if (words.size() < 2 || words[words.size() - 2] != "for") return standIns.backend;
    std::string name = words.back();
    words.resize(words.size() - 2);
    return standIns.backend.disturbed[name];
}

std::string Throttle(StandIns& standIns, Words words) {
    TakeDisturbed(standIns, words).toThrottle = Number(words, 0);
    return "";
}

std::string Lose(StandIns& standIns, Words words) {
    Disturbances& disturbed = TakeDisturbed(standIns, words);
    (Word(words, 1) == "answers" ? disturbed.toLoseAnswer : disturbed.toLose) = Number(words, 0);
    return "";
}

std::string Refuse(StandIns& standIns, Words words) {
    Disturbances& disturbed = TakeDisturbed(standIns, words);
    Json errors = Json::MakeObject();
    if (!words.empty()) errors[words[0]] = words.size() > 1 ? Json(words[1]) : Json(true);
    disturbed.refusals.push_back(errors);
    return "";
}

std::string Delay(StandIns& standIns, Words words) {
    TakeDisturbed(standIns, words).delay = Number(words, 0);
    return "";
}

std::string SetVersion(StandIns& standIns, const Words& words) {
    World& world = standIns.backend.world;
    std::string verdict = Word(words, 0);
    constexpr int FarAway = 1000000;
    world.isLockedOut = verdict == "lockout";
    world.version = World::EverydayVersion();
    if (verdict == "outdated" || verdict == "kill") world.version["newest_version_android"] = FarAway;
    if (verdict == "kill") world.version["lowest_version_android"] = FarAway;
    if (verdict == "unavailable") world.version["is_available_android"] = false;
    world.version["available_text_android"] = world.version["lockout_text"] = Word(words, 1);
    if (verdict == "unknown") world.version = Json();
    if (!Holds(Json::List{"uptodate", "outdated", "kill", "unavailable", "lockout", "unknown"}, verdict))
        throw Error("unknown verdict");
    standIns.backend.Push({{{"key", "update_killswitch"}}, "", "", ""});
    return "";
}

std::string Ban(StandIns& standIns, const Words& words) {
    bool isBanned = IsOn(words);
    standIns.backend.Change([&](Call& call) {
        call.player["player_ban"] = {{"is_banned", isBanned}, {"ts", call.now}, {"reason", Word(words, 1)}};
    });
    standIns.backend.Push({{{"key", "update_player"}}, "", "", ""});
    return "";
}

std::string SetDebug(StandIns& standIns, const Words& words) {
    bool isOn = IsOn(words);
    standIns.backend.Change([&](Call& call) {
        for (const char* right :
             {"can_open_debug", "can_scan_unlimited", "should_upload_images", "should_upload_log"})
            call.player["player_debug"][right] = isOn;
        if (isOn) Races::AddWonRace(call);
    });
    standIns.backend.Push({{{"key", "update_player"}}, "", "", ""});
    return "";
}

void GrantCars(Call& call, int count) {
    const Json::List& types = call.Game().unicars["data"].Items();
    static const char* colors[] = {"D9483B", "2C79E6", "F2C230", "3DAA5C", "F2F2F2", "8A4FD1", "F07F24"};
    for (size_t i = 0; i < size_t(count); ++i)
        Cars::Add(call, Cars::Make(call, TextOf(types[i % types.size()], "Uni_key"),
                                   colors[i % std::size(colors)]));
}

std::string Grant(StandIns& standIns, const Words& words) {
    std::string what = Word(words, 0);
    standIns.backend.Change([&](Call& call) {
        auto add = [&](Json& holder, const std::string& key, size_t word) {
            holder[key] = holder[key].Int().value_or(0) + Number(words, word);
        };
        if (what == "cars")
            GrantCars(call, Number(words, 1));
        else if (what == "xp")
            Progression::AddXp(call, Number(words, 1));
        else if (what == "points")
            call.player["divisionPoints"] = Real(call.player, "divisionPoints") + Number(words, 1);
        else if (what == "friends")
            Friends::MakeUp(call, Number(words, 1));
        else if (what == "progress")
            Achievements::Count(call, Word(words, 1), Number(words, 2));
        else if (what == "parts" || what == "item")
            add(call.player[what == "parts" ? "parts_wallet" : "inventory"], Word(words, 1), 2);
        else if (what == "tools" || what == "greens" || what == "slots")
            add(call.player, what, 1);
        else
            throw Error("there is no such thing to grant");
    });
    standIns.backend.Push({{{"key", "update_player"}}, "", "", ""});
    return "";
}

std::string DeliverMessage(StandIns& standIns, const Words& words) {
    standIns.backend.Change([&](Call& call) {
        for (int left = words.size() > 1 ? Number(words, 1) : 1; left > 0; --left)
            Inbox::Deliver(call, Word(words, 0));
    });
    return "";
}

std::string Push(StandIns& standIns, const Words& words) {
    PushedMessage message{{{"key", Word(words, 0)}}, Word(words, 1), Word(words, 2), ""};
    if (Word(words, 0) == "races_closed") message.extensionCode = "races_closed";
    if (std::string link = Word(words, 3); !link.empty())
        message.data[Word(words, 0) == "new_friend_request" ? "senderId" : "deeplink"] = link;
    standIns.backend.Push(message);
    return "";
}

std::string SetWebFault(StandIns& standIns, const Words& words) {
    WebService service = Named<WebService>(Word(words, 0));
    std::string kind = Word(words, 1);
    WebFault fault;
    if (kind == "status")
        fault.status = Number(words, 2);
    else if (kind == "slow")
        fault.delay = Number(words, 2);
    else if (kind == "vehicles")
        fault.vehicles = Number(words, 2);
    else if (kind == "broken")
        fault.isBroken = true;
    else if (kind == "silent")
        fault.isSilent = true;
    else if (kind != "well")
        throw Error("unknown fault");
    standIns.web.SetFault(service, fault);
    return "";
}

std::string MakeRecoveryCode(StandIns& standIns, const Words& words) {
    std::string code;
    standIns.backend.Change([&](Call& call) { code = SignIn::MakeRecoveryCode(call, Word(words, 0)); });
    return code;
}

std::string MakeAccount(StandIns& standIns, const Words& words) {
    World& world = standIns.backend.world;
    std::string id = Account::Create(world, Word(words, 0)), way = Word(words, 1);
    Json nothing;
    Call call{world, nothing, id, world.Player(id), world.Now()};
    if (way == "FB" || way == "GY")
        call.player["logins"][way] = {{"id", way == "FB" ? standIns.social.userId : standIns.games.userId}};
    else
        way = SignIn::MakeRecoveryCode(call, way);
    world.store.Commit();
    return way;
}

std::string SetNotifications(StandIns& standIns, const Words& words) {
    standIns.native.notifications = Word(words, 0) == "unknown" ? 2 : IsOn(words);
    standIns.native.blockedChannels = {words.begin() + 1, words.end()};
    return "";
}

std::string SetLogins(StandIns& standIns, const Words& words) {
    bool succeed = IsOn(words);
    standIns.games.refusesSignIn = !succeed;
    standIns.social.loginError = succeed ? "" : "refused";
    return "";
}

std::string SetCamera(StandIns& standIns, const Words& words) {
    using enum DeviceCamera::Permission;
    std::string state = Word(words, 0);
    if (!Holds(Json::List{"well", "declined", "blocked", "missing"}, state)) throw Error("unknown state");
    standIns.camera.declines = state == "declined";
    standIns.camera.permission = state == "blocked" ? Denied : state == "declined" ? ShouldAsk : Granted;
    standIns.camera.isMissing = state == "missing";
    return "";
}

const std::vector<Switch> switches{
    {"throttle", "N [for REQUEST]", "refuses the next N requests as too many", Throttle},
    {"lose", "N [answers] [for REQUEST]",
     "lets the next N requests time out, or only their answers after the work is done", Lose},
    {"refuse", "[KEY [VALUE]] [for REQUEST]", "answers the next request with this error, or without a reason",
     Refuse},
    {"delay", "MILLISECONDS [for REQUEST]", "lets all answers come so much later", Delay},
    {"offline", "", "cuts the network to all services",
     [](StandIns& standIns, const Words&) { return standIns.SetOffline(true), ""; }},
    {"online", "", "gives the network back",
     [](StandIns& standIns, const Words&) { return standIns.SetOffline(false), ""; }},
    {"reconnects", "on|off", "lets new connections to the backend succeed or fail",
     [](StandIns& standIns, const Words& words) {
         return standIns.backend.failsToConnect = !IsOn(words), "";
     }},
    {"clock", "MINUTES", "moves the services' clock on by so much, back to the true time with 0",
     [](StandIns& standIns, const Words& words) {
         int minutes = Number(words, 0);
         standIns.backend.world.clockOffset =
             minutes ? standIns.backend.world.clockOffset + minutes * 60000LL : 0;
         return "";
     }},
    {"time", "on|off", "tells the game the services' time, or leaves it to the device's clock",
     [](StandIns& standIns, const Words& words) {
         return standIns.backend.world.hidesTime = !IsOn(words), "";
     }},
    {"version", "uptodate|outdated|kill|unavailable|lockout|unknown [TEXT]",
     "judges this version of the game", SetVersion},
    {"ban", "on|off [REASON]", "bans the signed-in player", Ban},
    {"debug", "on|off", "gives the signed-in player a debug player's rights, and a race already won",
     SetDebug},
    {"grant", "tools|greens|slots|xp|points|cars|friends N | parts TYPE N | item KEY N | progress CATEGORY N",
     "gives it to the signed-in player; cars show when the game next loads them", Grant},
    {"message", "KEY [N]", "puts that message of messages.json into the signed-in player's inbox",
     DeliverMessage},
    {"push", "KEY [TITLE] [TEXT] [LINK]", "sends a message, as \"push race_opened New! Go! race/ID\"", Push},
    {"web", "SERVICE well|status N|broken|silent|slow MILLISECONDS|vehicles N",
     "spoils a web service, or the recognition's luck", SetWebFault},
    {"camera", "well|declined|blocked|missing", "takes the permission for the camera away, or the camera",
     SetCamera},
    {"tilt", "Portrait|LandscapeLeft|LandscapeRight|UpsideDown|FaceUp|FaceDown", "holds the device that way",
     [](StandIns& standIns, const Words& words) {
         return standIns.camera.Hold(Named<DeviceOrientation>(Word(words, 0))), "";
     }},
    {"park", "TYPE COLOUR [PLATE]", "puts that car before the running camera, until it is photographed",
     [](StandIns& standIns, const Words& words) {
         return standIns.camera.Park({Word(words, 0), Word(words, 1), Word(words, 2)}), "";
     }},
    {"video", "CASE", "chooses how rewarded videos go",
     [](StandIns& standIns, const Words& words) {
         return standIns.videos.SetCase(Named<VideoCase>(Word(words, 0))), "";
     }},
    {"recovery", "[CODE]", "makes a recovery code for the signed-in player", MakeRecoveryCode},
    {"account", "NAME FB|GY|CODE",
     "makes an account as on another device, reached by that login or recovery code", MakeAccount},
    {"logins", "on|off", "lets the logins of the social network and the games service succeed or fail",
     SetLogins},
    {"notifications", "on|off|unknown [BLOCKED CHANNEL ID ...]", "sets what the operating system allows",
     SetNotifications},
};

Words Split(const std::string& line) {
    std::istringstream stream(line);
    Words words;
    for (std::string word; stream >> std::quoted(word);) words.push_back(word);
    return words;
}

}

std::string Switches::Run(const std::string& line) {
    Words words = Split(line);
    for (const Switch& entry : switches)
        if (entry.name == Word(words, 0)) {
            words.erase(words.begin());
            return entry.run(StandIns::Running(), words);
        }
    throw Error("unknown command: " + line);
}

std::vector<std::string> Switches::Help() {
    std::vector<std::string> lines;
    for (const Switch& entry : switches)
        lines.push_back(std::string(entry.name) + " " + entry.usage + ": " + entry.effect);
    return lines;
}
