#include "tools/player/child/Mishaps.h"
#include "services/StandIns.h"
#include "services/Switches.h"

template <class E> static std::string AnyName(Dice& dice) {
    auto names = NamesOf(E());
    return std::string(names[size_t(dice.Below(int(names.size())))].name);
}

std::string Mishaps::Choose(Dice& dice) {
    std::string count = std::to_string(1 + dice.Below(4));
    std::string web = "web " + AnyName<WebService>(dice) + " ";
    // Throttled requests are answered seconds later, when their screen may have gone.
    return dice.Of<std::string>(
        {"offline", "offline", "throttle " + count, "throttle 12", "throttle 30", "lose " + count,
         "lose " + count + " answers", "lose 1 answers", "refuse InvalidRequest",
         "clock " + std::to_string(dice.Of({5, 60, 400, 1500})),
         web + dice.Of({"status 500", "broken", "silent", "slow 4000"}),
         "web Recognition vehicles " + std::to_string(dice.Of({0, 2})), "video " + AnyName<VideoCase>(dice),
         std::string("camera ") + dice.Of({"declined", "blocked", "missing"}), "logins off",
         "notifications off", std::string("version ") + dice.Of({"outdated", "unavailable"}),
         std::string("push ") +
             dice.Of({"update_player", "update_shop", "races_closed", "update_killswitch", "update_carlist",
                      "update_friends_list", "update_private_messages", "update_settings",
                      "race_time_beaten Faster! Somebody race/x", "car_cheat Sorry A car has gone",
                      "races_closed Closed! See who has won"})});
}

void Mishaps::End() {
    StandIns& standIns = StandIns::Running();
    standIns.SetOffline(false);
    BackendStandIn& backend = standIns.backend;
    static_cast<Disturbances&>(backend) = {};
    backend.disturbed.clear();
    for (const EnumName& service : NamesOf(WebService()))
        standIns.web.SetFault(WebService(service.value), {});
    standIns.videos.SetCase(VideoCase::RewardedThenClosed);
    backend.world.version = World::EverydayVersion();
    for (const char* cure : {"camera well", "logins on", "notifications on"}) Switches::Run(cure);
}
