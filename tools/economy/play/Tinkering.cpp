/*
 * Keeps the garage of a played account in order: surplus cars are scrapped, missing types are
 * built, and tools and parts go into levels. It reads the session's account and content, and makes
 * its changes as requests through Send and Do. The pace order from CarsByPace decides which double
 * stays, which car goes when no place is left and which is levelled up first.
 */
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/racing/Pace.h"
#include "tools/economy/play/Chores.h"
#include <algorithm>
#include <set>

int64_t Chores::LevelOf(const Session& session) {
    return Progression::LevelOf(session.content, session.Count("xp"));
}

bool Chores::HasOwned(const Session& session, const Json& type) {
    const Json* entry = FindBy(session.Account()["catalogue"], "uni_key", type);
    return entry && Flag(*entry, "owned");
}

bool Chores::IsAtTopLevel(const Session& session, const Json& car) {
    return Real(car["upgrade_2"], "current_level") >=
           session.content.Setting("car_settings", "max_car_level");
}

Json::List Chores::CarsByPace(const Session& session) {
    // Only the first race of the content is looked at, so the order holds for that course.
    const Json course = Pace::CourseOf(session.content.races["races"][0]);
    // This is a copy, so callers can scrap or upgrade cars while they go through it. Its entries
    // keep the state from before those requests.
    Json::List cars = session.Account()["cars"].Items();
    std::ranges::stable_sort(cars, {},
                             [&](const Json& car) { return Pace::OfCar(session.content, course, car); });
    return cars;
}

static void ScrapCar(Session& session, const Json& car) {
    session.Send("scrap_car_2", {{"car_id", IdOf(car)}});
}

// Of each type the best car stays.
static void ScrapDoubles(Session& session) {
    std::set<std::string> types;
    // The cars come in order of pace, so the first of a type to enter the set is the one that
    // stays.
    for (const Json& car : Chores::CarsByPace(session))
        if (!types.insert(TextOf(car, "UniqueCarKey")).second) ScrapCar(session, car);
}

void Chores::MakeRoom(Session& session) {
    auto isFull = [&] {
        return Cars::PlacesTaken(session.Account()) >= Cars::Places(session.content, session.Account());
    };
    // Fullness is asked anew after each step: a slot is bought only if scrapping doubles was not
    // enough, and the last cars by pace go only if there is still no place.
    if (isFull()) ScrapDoubles(session);
    if (isFull() &&
        double(session.Count("greens")) >= session.content.Setting("monetization", "workshop_slot"))
        session.Do("buys", "buy_slots", {{"amount", 1}});
    while (isFull()) ScrapCar(session, CarsByPace(session).back());
}

static int64_t PartsOf(const Session& session, const std::string& type) {
    return Whole(session.Account()["parts_wallet"], type);
}

static void BuildMissingTypes(Session& session) {
    for (const Json& type : session.content.unicars["data"].Items()) {
        std::string key = TextOf(type, "Uni_key");
        if (Whole(type, "Index") > session.Count("workshop_unlocks") ||
            FindBy(session.Account()["cars"], "UniqueCarKey", key) ||
            double(PartsOf(session, key)) < session.content.Setting("race", "build_car_cost"))
            continue;
        Chores::MakeRoom(session);
        session.Do("built", "buy_unicar", {{"unikey", key}, {"color", "FFFFFF"}});
    }
}

// The fast cars come first: the others get only tools that are left over.
static void LevelUpCars(Session& session) {
    constexpr int64_t KeptBackPerPlace = 60;
    for (int64_t keptBack = 0; const Json& car : Chores::CarsByPace(session)) {
        const Json& next = car["upgrade_2"];
        if (Chores::IsAtTopLevel(session, car)) continue;
        if (PartsOf(session, TextOf(car, "UniqueCarKey")) >= Whole(next, "parts_cost") &&
            session.Count("tools") - keptBack >= Whole(next, "tools_cost")) {
            session.Do(
                "levelups", "upgrade_car_2",
                {{"car_id", IdOf(car)}, {"stats", {{"HANDLING", 1}, {"TOP_SPEED", 1}, {"ACCELERATION", 1}}}});
            if (TextOf(car, "nickname").empty())
                session.Send("set_car_nickname", {{"car_id", IdOf(car)}, {"nickname", "Sparky"}});
        }
        // A car below the top level holds back 60 tools from those after it once its current_level
        // is above 1, whether or not it was upgraded just now. After two such cars, a third that
        // costs 100 tools needs 220 in the account.
        keptBack += Real(next, "current_level") > 1 ? KeptBackPerPlace : 0;
    }
}

// Doubles go first, which frees places before anything is built, and LevelUpCars asks for the cars
// only after the building.
void Chores::Tinker(Session& session) {
    ScrapDoubles(session);
    BuildMissingTypes(session);
    LevelUpCars(session);
}
