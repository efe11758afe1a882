#include "services/backend/rules/Onboarding.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Rewards.h"
#include <algorithm>

static const Json::List States{"STARTUP", "CHOOSEACAR", "FIRSTRACE", "SECONDRACE", "DONE"};

Json Onboarding::MakeCar(Call& call, int64_t index) {
    const Json& offer = call.Game().account["onboardingCars"][size_t(index)];
    if (index < 0 || offer.IsNull()) throw Refusal("InvalidRequest", "id");
    Json car = Cars::Make(call, TextOf(offer, "unicar"), TextOf(offer, "color"));
    car["custom_plate"] = TextOf(offer, "plate");
    car["onboarding"] = true;
    return car;
}

bool Onboarding::HasChosenCar(const Json& player) {
    const Json& state = player["onboarding_2"]["current_identifier"];
    return state != States[0] && state != States[1];
}

bool Onboarding::IsOver(const Json& player) {
    return player["onboarding_2"]["current_identifier"] == States.back();
}

static const Json* ChosenCar(const Json& player) { return FindBy(player["cars"], "onboarding", true); }

Json Onboarding::GetCars(Call& call) {
    Json cars = Json::MakeList();
    for (size_t i = 0; i < call.Game().account["onboardingCars"].Size(); ++i)
        cars.Add(MakeCar(call, int64_t(i)));
    return {{"data", std::move(cars)}};
}

Json Onboarding::SetCar(Call& call) {
    Json car = MakeCar(call, call.Whole("id"));
    const Json* chosen = ChosenCar(call.player);
    if (!chosen)
        Cars::Add(call, std::move(car));
    else if ((*chosen)["UniqueCarKey"] != std::as_const(car)["UniqueCarKey"])
        throw Refusal("CarIsChosen"); // the same choice may well be sent twice
    return {};
}

// The first runs may be told again after a lost answer; they count once.
static void NoteScriptedRaces(Call& call, Json& car) {
    constexpr double Kilometres = 0.95;
    const Json& state = std::as_const(call.player)["onboarding_2"]["current_identifier"];
    int64_t noted = Whole(call.player, "scriptedRacesNoted");
    int64_t driven = state == States.back() ? noted + 1 : state == Json("SECONDRACE") ? 2 : 1;
    if (driven <= noted) return;
    call.player["scriptedRacesNoted"] = driven;
    Json& history = car["history"];
    Add(history, "races_driven", driven - noted);
    history["km_driven"] = Real(history, "km_driven") + double(driven - noted) * Kilometres;
}

// The scripted races bring their parts with the step that follows them. It can be told again after a lost
// connection without counting twice.
static void PayScriptedRaces(Call& call, const Json& state) {
    const Json* car = ChosenCar(call.player);
    int64_t driven = state == States.back() ? 2 : state == Json("SECONDRACE") ? 1 : 0;
    int64_t unpaid = driven - Whole(call.player, "scriptedRacesPaid");
    if (!car || unpaid <= 0) return;
    Rewards::AddParts(call, TextOf(*car, "UniqueCarKey"), unpaid);
    call.player["scriptedRacesPaid"] = driven;
}

static Json GiveGift(Call& call) {
    Json answer{{"complete", true}};
    const Json* car = ChosenCar(call.player);
    if (car && !Flag(call.player, "hasOnboardingGift")) {
        const Json& gift = call.Game().account["onboardingGift"];
        std::string unicar = TextOf(*car, "UniqueCarKey");
        call.player["hasOnboardingGift"] = true;
        Add(call.player, "tools", Whole(gift, "tools"));
        Rewards::AddParts(call, unicar, Whole(gift, "partsOfChosenCar"));
        answer["data"] = {{"toolbox_id", 0},
                          {"greens", 0},
                          {"tools", gift["tools"]},
                          {"car_parts", {{unicar, gift["partsOfChosenCar"]}}},
                          {"accessories", Json::MakeList()},
                          {"can2X", false},
                          {"isToolcabinet", false}};
    }
    return answer;
}

Json Onboarding::SetIdentifier(Call& call) {
    Json state = call.Text("current_identifier");
    if (!Holds(States, state)) throw Refusal("InvalidRequest", "current_identifier");
    call.player["onboarding_2"]["current_identifier"] = state;
    PayScriptedRaces(call, state);
    return state == States.back() ? GiveGift(call) : Json();
}

Json Onboarding::ParticipateInRace(Call& call) {
    Json& car = Cars::Find(call, call.Text("car_id"));
    if (IsOver(call.player)) Rewards::AddParts(call, TextOf(car, "UniqueCarKey"), 1);
    NoteScriptedRaces(call, car);
    if (call.Whole("add_cooldown")) Cars::StartCooldown(call, car);
    return {{"data", car}};
}

Json Onboarding::CollectRaceReward(Call& call) {
    int64_t id = call.Whole("toolbox_id");
    if (id < 0 || id > 2) throw Refusal("InvalidRequest", "toolbox_id");
    Json& onboarding = call.player["onboarding_2"];
    if (onboarding.Has("race_reward")) throw Refusal("AlreadyCollected");
    onboarding["race_reward"] = id;
    if (id > 0) return {{"toolbox", Rewards::OpenToolbox(call, id)}};
    return {{"toolbox",
             {{"toolbox_id", 0},
              {"greens", 0},
              {"tools", 0},
              {"car_parts", Json::MakeObject()},
              {"accessories", Json::MakeList()},
              {"can2X", false},
              {"isToolcabinet", false}}}};
}

Json Onboarding::Skip(Call& call) {
    call.player["onboarding_2"] = {{"current_identifier", States.back()}, {"race_reward", 0}};
    if (std::as_const(call.player)["cars"].Size() == 0) Cars::Add(call, MakeCar(call, 0));
    return {};
}
