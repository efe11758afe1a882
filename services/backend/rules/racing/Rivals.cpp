#include "services/backend/rules/racing/Rivals.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/racing/Pace.h"
#include <algorithm>
#include <cmath>

Json Rivals::Faceless(const std::string& id, double time) {
    return {{"player_id", id},
            {"car_id", ""},
            {"times_participated", 1},
            {"time", time},
            {"ghost_upload_id", ""},
            {"disqualified", false},
            {"is_fb_friend", false},
            {"fake", true},
            {"player", {{"player_id", id}, {"displayName", ""}}},
            {"reward", {{"is_collected", false}, {"toolbox_id", -1}}}};
}

double Rivals::ResultOf(const Json& entrant) {
    double multiplier = Real(entrant, "timeMultiplier");
    return Real(entrant, "time") / (multiplier ? multiplier : 1);
}

static void SetResult(Json& entrant, double time) {
    entrant["timeMultiplier"] = Real(entrant, "time") / time;
    entrant["press_percent"] = 0.85;
}

// Whoever comes new to a race meets the last of those who drive in earnest. A straggler would be out of sight
// within seconds, and leave the player alone.
static void FindStragglers(Json& field, double best) {
    for (Json& entrant : field.EditItems())
        if (Rivals::ResultOf(entrant) > best * 1.1) entrant["press_percent"] = 0.2;
}

// The first of the player's cars that the race admits; null when there is none.
static Json CarOfMadeUp(const Content& content, const Json& race, const Json& player) {
    for (const Json& description : player["cars"].Items()) {
        Json car =
            Cars::Describe(content, description, TextOf(player, "id") + "_" + TextOf(description, "unicar"));
        if (Cars::MeetsRequirements(race, content.UnicarOf(car))) return car;
    }
    return {};
}

static Json MadeUpEntrant(const World& world, const Json& race, const std::string& id, const Json& car,
                          double time) {
    Json entrant = Rivals::Faceless(id, Pace::RecordedTime(world.content, race));
    entrant["fake"] = false;
    entrant["car"] = car;
    entrant["car_id"] = IdOf(car);
    entrant["ghost_upload_id"] = Pace::CourseName(race);
    SetResult(entrant, std::max(time, Pace::OfCar(world.content, race, car)));
    return entrant;
}

Json Rivals::Field(const World& world, const Json& race, int64_t division) {
    const Content& content = world.content;
    double best = Pace::OfWinner(content, race, division);
    // The field closes up.
    double gap = std::lerp(0.04, 0.012, std::min(Pace::ShareOfLadder(content, division), 1.0));
    SeededRandom random(StableHash(IdOf(race)));
    SeededRandom luck(StableHash("luck_" + IdOf(race)) + Whole(race, "start_time"));
    Json field = Json::MakeList();
    for (int i = 0, count = 5 + random.Next(5); i < count; ++i) {
        double place = i == 0 ? 0 : i + 0.01 * (luck.Next(81) - 40);
        field.Add(Faceless("rival_" + std::to_string(i) + "_" + IdOf(race), best * (1 + gap * place)));
    }
    if (TextOf(race, "special").empty()) // the others are listed before anybody can enter
        for (const Json& player : content.madeUpPlayers.Items()) {
            bool enters = random.Next(3) == 0;
            double time = best * (1 + gap * (1.1 + 0.17 * random.Next(40)));
            if (Json car = CarOfMadeUp(content, race, player); enters && !car.IsNull())
                field.Add(MadeUpEntrant(world, race, TextOf(player, "id"), car, time));
        }
    FindStragglers(field, best);
    return field;
}

std::string Rivals::Overtake(const World& world, Json& race, int64_t division, const std::string& playerId) {
    const Json* own = FindBy(race["participants"], "player_id", playerId);
    if (!own) return "";
    double toBeat = ResultOf(*own), time = toBeat * 0.994;
    if (time < Pace::OfWinner(world.content, race, division)) return "";
    for (Json& entrant : race["participants"].EditItems()) {
        std::string id = TextOf(entrant, "player_id");
        if (!FindBy(world.content.madeUpPlayers, "id", id) || !Friends::AreFriends(world, playerId, id))
            continue;
        if (ResultOf(entrant) <= toBeat || time < Pace::OfCar(world.content, race, entrant["car"])) continue;
        SetResult(entrant, time);
        Add(entrant, "times_participated", 1);
        return id;
    }
    return "";
}
