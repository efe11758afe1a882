#pragma once
#include "tests/services/backend/BackendTest.h"

// A player who has gone through the onboarding, with a car to drive.
class Rules : public BackendTest {
protected:
    Rules() {
        SignUp("Robin");
        Do("set_onboarding_car", {{"id", 0}});
        Do("skip_onboarding");
        car = IdOf(Account()["cars"].Items().at(0));
    }
    void SignUp(const std::string& name) { Ask("DeviceAuthenticationRequest", {{"displayName", name}}); }
    void Set(const char* key, const Json& value) {
        backend->Change([&](Call& call) { call.player[key] = value; });
    }
    std::string Scan(const std::string& plate, const std::string& make = "Lumora",
                     const std::string& model = "Pip") {
        Json answer = AskEvent("add_car_2", {{"plate", plate},
                                             {"brand", make},
                                             {"brand_c", 90},
                                             {"model", model},
                                             {"model_c", 90},
                                             {"color_name", "red"}});
        const Json& errors = std::as_const(answer)["error"];
        if (!errors.IsNull()) return errors.Members().at(0).first;
        const Json& streak = std::as_const(answer)["scriptData"]["data"]["daily_car_scan_streak"]["current"];
        return "streak " + std::to_string(*streak.Int64());
    }
    Json Run(const std::string& race, double time) {
        return {{"race_id", race},         {"car_id", car},        {"time", time},
                {"drift_percent", 0.0},    {"press_percent", 1.0}, {"obstacle_hits", "[]"},
                {"top_speed_reached", 150}};
    }

    std::string car;
};
