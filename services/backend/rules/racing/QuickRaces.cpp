#include "services/backend/rules/racing/QuickRaces.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Rewards.h"
#include "services/backend/rules/racing/Pace.h"
#include "services/backend/rules/racing/Races.h"
#include "services/backend/rules/racing/Rivals.h"

Json QuickRaces::Get(Call& call) {
    double firstBuild = call.Game().Setting("quickrace", "enabled_from_build", INT32_MAX);
    if (Real(call.data, "appver") < firstBuild) throw Refusal("QuickRaceDisabled");
    const Json& car = Cars::Find(call, call.Text("car_id"));
    const Json::List& plans = call.Game().races["races"].Items();
    if (plans.empty()) throw Refusal("QuickRaceNoMatch");

    SeededRandom random = call.Draw("opponents");
    const Json& plan = plans[size_t(random.Next(int(plans.size())))];
    std::string id = "quick_" + call.NewId();
    Json race = Pace::CourseOf(plan);
    race["_id"] = AsId(id);
    race["name"] = "";
    race["is_closed"] = false;
    race["car_progression"] = call.Game().races["partsPerRun"]["race"];
    race["start_time"] = call.now;
    race["end_time"] = call.now + Hour;
    // The same car, driven a little less than well.
    double time = Pace::OfCar(call.Game(), race, car) * (1.03 + 0.001 * random.Next(100));
    race["participants"] = Json::List{Rivals::Faceless("rival_" + id, time)};
    call.player["quickOpponent"] = {
        {"id", id}, {"time", time}, {"track_key", plan["track"]}, {"laps", plan["laps"]}};
    return {{"quickrace", std::move(race)}};
}

static Json& FindOpponent(Call& call) {
    Json& opponent = call.player["quickOpponent"];
    if (opponent["id"] != Json(call.Text("opponent_id"))) throw Refusal("NoRaceFound");
    return opponent;
}

Json QuickRaces::Start(Call& call) {
    FindOpponent(call);
    Json& car = Cars::Find(call, call.Text("car_id"));
    if (Cars::IsOnCooldown(car, call.now)) throw Refusal("CarOnCooldown");
    Cars::StartCooldown(call, car);
    return {};
}

Json QuickRaces::Participate(Call& call) {
    Json& opponent = FindOpponent(call);
    Json& car = Cars::Find(call, call.Text("car_id"));
    double time = call.Real("racetime");
    if (!(time > 0)) throw Refusal("InvalidRequest", "racetime");

    // A run whose answer was lost may come again with the same values.
    Json run{{"car", std::as_const(car)["_id"]}, {"time", time}};
    if (opponent["run"] != run) {
        opponent["run"] = run;
        opponent["reward"] = Json();
        Cars::Drive(call, car, Races::Kilometres(call.Game(), opponent["track_key"], Real(opponent, "laps")),
                    Whole(call.Game().races["partsPerRun"], "race"));
        Races::CountRun(call);
        Add(car["history"], "quick_races_driven", 1);
        Json& today = call.player["quickrace"];
        Add(today, "dailyQuickRaces", 1);
        if (time < Real(opponent, "time")) {
            Add(car["history"], "quickRaceWins", 1);
            const Json& rewards = call.Game().settings["settings"]["quickrace"]["quickrace_rewards"];
            const Json& reward = rewards[size_t(Whole(today, "dailyQuickRacesWins"))];
            if (!reward.IsNull()) opponent["reward"] = Rewards::Grant(call, reward);
            Add(today, "dailyQuickRacesWins", 1);
        }
    }
    Json answer{{"quickracedata", call.player["quickrace"]}, {"car", car}};
    if (!opponent["reward"].IsNull()) answer["reward"] = opponent["reward"];
    return answer;
}
