#include "services/backend/rules/Missions.h"
#include "services/backend/rules/Scanner.h"
#include "services/street/SeenCar.h"
#include "tools/economy/play/Chores.h"

static const Json& LookOf(const Session& session, const SeenCar& car) {
    return *FindBy(session.content.seenCars, "unicar", car.type);
}

// A type that is new, or a car that a mission asks for in particular.
static bool IsWorthAShot(const Session& session, const SeenCar& seen) {
    if (!Chores::HasOwned(session, seen.type)) return true;
    const Json car{{"UniqueCarKey", seen.type}, {"Brand", LookOf(session, seen)["make"]}};
    for (const Json& mission : session.Account()["missions"].Items())
        for (const Json& criterion : mission["mission"]["Criteria"].Items())
            if (Whole(mission, "OpenTime") <= session.Now() && !Flag(criterion, "IsAnyCar") &&
                Missions::Wants(session.content, criterion, car, seen.color))
                return true;
    return false;
}

static bool HasCharge(Session& session, const Temper& temper) {
    return Real(Scanner::Slots(session.content, session.Account(), session.Now()), "current") >= 1 ||
           (temper.watchesVideos && session.WatchVideo("scanner_recharge"));
}

void Chores::Scan(Session& session, const Temper& temper) {
    while (HasCharge(session, temper)) {
        MakeRoom(session);
        SeenCar car = SeenCar::Draw(session.content, session.random);
        for (int watched = 1; watched < temper.carsWatched && !IsWorthAShot(session, car); ++watched)
            car = SeenCar::Draw(session.content, session.random);
        if (Holds(session.Account()["plates"], car.plate)) continue; // shot before
        session.Do("scans", "add_car_2",
                   {{"plate", car.plate},
                    {"brand", LookOf(session, car)["make"]},
                    {"model", LookOf(session, car)["model"]},
                    {"color_name", car.color}});
    }
}
