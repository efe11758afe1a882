#include "tests/game/backend/RichPlayerTest.h"

#include "engine/files/Records.h"
#include "game/data/MVAnnouncementsAndMessages.h"
#include "game/data/MVCarHandler.h"
#include "game/data/MVMissionsManager.h"
#include "game/data/MVPlayerInventory.h"
#include "game/social/MVSocial.h"

class ActionsTest : public RichPlayerTest {};

// What the player sees of the account.
static Json Shown(const GSPlayer& player) {
    Json shown = Records::ToJson(player);
    for (const char* untold : {"updateTime", "lastActiveHour", "sessionTimeTotal", "race_performance"})
        shown.Remove(untold);
    shown["scannerSlots"]["current"] = std::floor(player.scannerSlots.current);
    for (auto& car : MVCarHandler::playerCarlist) {
        if (car->IsScrapped()) continue;
        Json& entry = shown["cars"][car->carData->gsID()];
        entry = Records::ToJson(*car->carData);
        entry["favTime"] = car->IsFav();
        entry["cooldown"] = car->GetCooldownMinutes() > 0;
    }
    for (auto& [item, amount] : MVManagers::instance->mvPlayerinventory->playerInventory)
        shown["inventory"][item] = amount;
    for (auto& mission : MVManagers::instance->mvMissionsManager->GetMissions())
        shown["missions"][mission->gsID()] = true;
    for (auto& message : MVManagers::instance->mvAnnouncementsAndMessages->currentMessages)
        shown["messages"][message->gsID()] = Records::ToJson(*message);
    for (auto& friendly : MVSocial::friendList) shown["friends"][friendly->player_id] = true;
    for (auto& request : MVSocial::receivedRequests) shown["received"][request->request_id] = true;
    return shown;
}

// What is shown must be what the backend has; or, where a screen is still to show it, what was there before.
static std::string Wrong(const Json& shown, const Json& before, const Json& truth,
                         const std::string& path = "") {
    if (shown == truth || shown == before) return "";
    if (!shown.IsObject() || !truth.IsObject())
        return path + ": " + shown.ToText() + " instead of " + truth.ToText() + "\n";
    std::string all;
    for (auto& [key, value] : shown.Members()) all += Wrong(value, before[key], truth[key], path + "/" + key);
    for (auto& [key, value] : truth.Members())
        if (!shown.Has(key)) all += Wrong(Json(), before[key], value, path + "/" + key);
    return all;
}

TEST_F(ActionsTest, ShowWhatTheBackendHas) {
    SignIn();
    for (const Action& action : actions) {
        int price = 0;
        for (const char* trouble : {"", "refuse Nothing", "lose 1", "lose 1 answers", "throttle 2"}) {
            SCOPED_TRACE(std::string(action.name) + ", " + trouble);
            Prepare();
            Json before = Shown(Player());
            if (*trouble) Switches::Run(trouble);
            int told = 0;
            action.start([&] { ++told; });
            Wait([&] { return told > 0; }, action.tells ? 60 : 35);
            Wait([&] { return told > 1; }, 5);
            EXPECT_EQ(told, int(action.tells));
            Json shown = Shown(Player());
            Reload();
            EXPECT_EQ(Wrong(shown, before, Shown(Player())), "");
            int spent = 2 * Riches - Player().greens - Player().tools;
            if (!*trouble) price = std::max(0, spent);
            EXPECT_LE(spent, price * 1.5) << "paid twice"; // toolboxes hold a little more or less
        }
        Wait(10); // the backend hears late that it had too much to do
    }
}
