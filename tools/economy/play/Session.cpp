#include "tools/economy/play/Session.h"
#include "engine/core/Error.h"
#include "engine/files/Folders.h"
#include "engine/scene/Loop.h"

static Json AsEvent(const std::string& event, Json attributes) {
    attributes["appver"] = 1;
    attributes["eventKey"] = event;
    return attributes;
}

Session::Session(int seed) : content(Folders::BuiltIn()), random(seed), folder(Folders::Home() / "economy") {
    Random::Seed(uint64_t(seed)); // the account's id, and with it the account's luck
    backend = std::make_unique<BackendStandIn>(folder, content);
    backend->world.makeGhostAddress = [](auto&, auto&) { return ""; };
    backend->world.dropGhost = [](auto&) {};
    backend->Connect();
    while (!backend->IsAvailable()) Loop::Frame(0.01);
    Require("DeviceAuthenticationRequest", {{"displayName", "Robin"}});
    Send("set_onboarding_car", {{"id", seed % int(content.account["onboardingCars"].Size())}});
    Send("set_onboarding_current_identifier", {{"current_identifier", "DONE"}});
    Send("collect_onboarding_race_reward", {{"toolbox_id", 1}}); // for a place on the podium
}

Session::~Session() {
    backend->Reset();
    backend = nullptr;
    std::filesystem::remove_all(folder);
}

Json Session::Ask(const std::string& type, Json data) {
    BackendRequest request(type);
    request.data = std::move(data);
    std::optional<Json> answer;
    backend->Send(std::move(request), [&](const BackendAnswer& received) { answer = received.Data(); });
    while (!answer) Loop::Frame(0.1);
    return std::move(*answer);
}

Json Session::Require(const std::string& type, const Json& data) {
    Json answer = Ask(type, data);
    if (answer.Has("error")) throw Error(data.ToText() + " is refused: " + answer["error"].ToText());
    return std::move(answer["scriptData"]);
}

Json Session::Send(const std::string& event, const Json& attributes) {
    return Require("LogEventRequest", AsEvent(event, attributes));
}

Json Session::Do(const std::string& deed, const std::string& event, const Json& attributes) {
    ++deeds[deed];
    return Send(event, attributes);
}

void Session::Buy(const std::string& shortCode) {
    ++deeds["buys"];
    for (const char* type : {"BuyVirtualGoodsRequest", "ConsumeVirtualGoodRequest"})
        Require(type, {{"shortCode", shortCode}, {"quantity", 1}});
}

bool Session::WatchVideo(const std::string& kind, const std::string& subject) {
    Json event = AsEvent("view_ad", {{"ad_type", kind}, {"gamesparks_id", subject}});
    bool isShown = !Ask("LogEventRequest", std::move(event)).Has("error");
    deeds["videos"] += isShown;
    return isShown;
}

void Session::WaitUntil(int64_t time) {
    backend->world.clockOffset += std::max<int64_t>(0, time - Now());
    Send("check_connection");
}
