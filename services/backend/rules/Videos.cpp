#include "services/backend/rules/Videos.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Missions.h"
#include "services/backend/rules/Rewards.h"
#include "services/backend/rules/Scanner.h"
#include <cmath>

static void UseHourly(Call& call, const std::string& kind, const char* hoursSetting) {
    Json& ads = call.player["ads"];
    if (Whole(ads, kind) > call.now) throw Refusal("TooEarly");
    ads[kind] = call.now + int64_t(call.Game().Setting("monetization", hoursSetting, 1) * 3600000);
}

static void UseDaily(Call& call, const std::string& kind) {
    int64_t most = int64_t(call.Game().Setting("monetization", kind)); // -1 is no limit
    if (most >= 0 && Whole(call.player["ads"], kind) >= most) throw Refusal("NoneLeftToday");
    Add(call.player["ads"], kind, 1);
}

static Json FillSlot(Call& call) {
    Json slots = Scanner::Slots(call.Game(), call.player, call.now);
    double total = double(Whole(slots, "base_slots") + Whole(slots, "extra"));
    Scanner::SetCharge(call, std::min(total, std::floor(Real(slots, "current")) + 1));
    return {{"scanner_slots_object", call.player["scannerslots"]}};
}

static void EndCooldown(Call& call, const std::string& carId) {
    Json& car = Cars::Find(call, carId);
    if (!Cars::IsOnCooldown(car, call.now)) throw Refusal("NotOnCooldown");
    double most = call.Game().Setting("monetization", "remove_cooldown_max_minutes", 1) * 60000;
    if (double(Whole(car, "cooldown") - call.now) > most) throw Refusal("CooldownTooLong");
    car["cooldown"] = 0;
}

Json Videos::View(Call& call) {
    std::string kind = call.Text("ad_type"), id = TextOf(call.data, "gamesparks_id");
    Json answer = Json::MakeObject();
    if (kind == "shop_toolbox") {
        UseHourly(call, kind, "free_toolbox_in_shop");
        answer["toolbox"] = Rewards::OpenToolbox(call, 0);
    } else if (kind == "scanner_recharge") {
        UseHourly(call, kind, "scanner_recharge");
        answer["scanner"] = FillSlot(call);
    } else if (kind == "mission_renew") {
        UseDaily(call, kind);
        Missions::Replace(call, id);
    } else if (kind == "double_toolbox") {
        UseDaily(call, kind);
        answer["toolbox"] = Rewards::DoubleToolbox(call, id);
    } else if (kind == "remove_cooldown") {
        UseDaily(call, kind);
        EndCooldown(call, id);
    } else {
        throw Refusal("InvalidRequest", "ad_type");
    }
    Achievements::Count(call, "AdViewed");
    answer["ads"] = call.player["ads"];
    return answer;
}
