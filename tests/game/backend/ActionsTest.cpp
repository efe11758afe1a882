#include "tests/game/backend/RichPlayerTest.h"

#include "engine/files/Records.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/social/friends/MVSocial.h"
#include <algorithm>

// What the player sees of the account.
static Json CountersOf(const GSPlayer& player) {
    Json shown = Records::ToJson(player);
    for (const char* untold : {"updateTime", "lastActiveHour", "sessionTimeTotal", "race_performance",
                               "latest_seen_announcement_time"})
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

// Balances, parts, items and charges: what the backend's account and the game's records tell alike.
static Json Wealth(const Json& account) {
    Json wealth;
    for (const char* currency : {"greens", "tools", "slots"}) wealth[currency] = account[currency];
    for (const char* kind : {"parts_wallet", "inventory"})
        for (auto& [key, amount] : account[kind].Members()) wealth[kind][key] = amount;
    wealth["charges"] = std::floor(account["scannerslots"]["current"].Number().value());
    wealth["cars"] = int64_t(account["cars"].Size());
    return wealth;
}

// The same with each car.
static Json Holdings(const Json& account, int64_t now) {
    Json holdings = Wealth(account);
    for (const Json& car : account["cars"].Items()) {
        Json& entry = holdings["garage"][car["_id"]["$oid"].Text().value()];
        for (const char* key : {"UniqueCarKey", "accessories"}) entry[key] = car[key];
        for (auto& [stat, points] : car["stats"].Members()) entry[stat] = points;
        entry["plate"] = car["custom_plate"].Text().value_or("");
        entry["level"] = car["upgrade_2"]["current_level"];
        entry["rests"] = car["cooldown"].Int64() > now;
        entry["isFavourite"] = car["favTime"].IsNumber();
    }
    return holdings;
}

// The game's records in the form of the backend's account.
static Json AsAccount(const GSPlayer& player) {
    Json account = Records::ToJson(player);
    account["scannerslots"] = Records::ToJson(player.scannerSlots);
    for (auto& [item, amount] : MVManagers::instance->mvPlayerinventory->playerInventory)
        account["inventory"][item] = amount;
    account["cars"] = Json::MakeList();
    for (auto& car : MVCarHandler::playerCarlist) {
        if (car->IsScrapped()) continue;
        Json record = Records::ToJson(*car->carData);
        record["favTime"] =
            std::ranges::count(MVCarHandler::favoriteCars, car->carData->gsID()) ? Json(0) : Json();
        account["cars"].Add(record);
    }
    return account;
}

static std::string Differences(const Json& a, const Json& b) { return Wrong(a, b, b); }

class ActionsTest : public RichPlayerTest {
protected:
    enum class End { Done, NotDone, DoneUnheard };

    ActionsTest() {
        SignIn();
        services.backend.onAnswer = [this](auto&, const Json& answer) {
            const Json& errors = answer["error"];
            bool isTrouble = errors.Has("Nothing") || errors.Has("error") || errors.Has("message") ||
                             errors.Has("CarAlreadyAdded"); // by the lost try before
            EXPECT_TRUE(errors.IsNull() || isTrouble) << "refused with " << errors.ToText();
            if (std::exchange(losesNext, false)) services.backend.toLose = 1;
        };
    }

    bool losesNext = false; // the request after the next answer

    // Each action once as it should go, and once with the trouble.
    void TryAll(const std::function<void()>& trouble, End end, bool isTimeOut = false) {
        for (const Action& action : LoadsAndActions()) {
            SCOPED_TRACE(action.name);
            Json wealth = Try(action, [] {}, End::Done);
            End itsEnd = (isTimeOut && action.isPatient) || action.isForSure ? End::Done : end;
            Json troubled = Try(action, trouble, itsEnd, isTimeOut ? 35 : 4);
            if (itsEnd == End::NotDone) continue;
            // Some prices fall by the minute.
            EXPECT_NEAR(*troubled["greens"].Int(), *wealth["greens"].Int(), 1);
            troubled["greens"] = wealth["greens"];
            EXPECT_EQ(Differences(troubled, wealth), "") << "paid or granted otherwise";
        }
    }

    // What the backend holds afterwards.
    Json Try(const Action& action, const std::function<void()>& trouble, End end, double seconds = 1) {
        Prepare();
        Json shownBefore = CountersOf(Player()), accountBefore = Account();
        trouble();
        int done = 0, failed = 0;
        action.start([&] { ++done; }, [&] { ++failed; });
        Wait(seconds);
        EXPECT_EQ(done, end == End::Done && (action.tells & Success));
        EXPECT_EQ(failed, end != End::Done && (action.tells & Failure));
        if (end == End::NotDone) EXPECT_EQ(Differences(Wealth(Account()), Wealth(accountBefore)), "");

        Json shown = CountersOf(Player());
        if (action.bringsCabinet) shown["tools"] = shownBefore["tools"];
        Backend().playerLoad->UpdatePlayerDetails();
        Wait(1);
        int64_t now = services.backend.world.Now();
        EXPECT_EQ(Differences(Holdings(AsAccount(Player()), now), Holdings(Account(), now)), "");
        Reload();
        EXPECT_EQ(Wrong(shown, shownBefore, CountersOf(Player())), "");
        if (seconds > 1) Wait(8); // the backend hears late that it had too much to do
        return Wealth(Account());
    }
};

TEST_F(ActionsTest, AreDoneOnceWhenTheBackendIsBusy) {
    TryAll([] { Switches::Run("throttle 2"); }, End::Done);
}

TEST_F(ActionsTest, ChangeNothingWhenTheyAreRefused) {
    TryAll([] { Switches::Run("refuse Nothing"); }, End::NotDone);
}

TEST_F(ActionsTest, ChangeNothingWhenTheyAreLost) {
    TryAll([] { Switches::Run("lose 1"); }, End::NotDone, true);
}

TEST_F(ActionsTest, ShowUpLaterWhenOnlyTheAnswerIsLost) {
    TryAll([] { Switches::Run("lose 1 answers"); }, End::DoneUnheard, true);
}

TEST_F(ActionsTest, ShowUpLaterWhenTheRepeatOfALostOneIsRefused) {
    Prepare();
    size_t before = MVCarHandler::playerCarlist.size();
    services.backend.onAnswer = [](auto& request, Json& answer) {
        if (request.data["eventKey"] == Json("add_car_2") && !BackendAnswer(answer).IsLost())
            answer = {{"error", {{"Nothing", true}}}};
    };
    Switches::Run("lose 1 answers");
    std::ranges::find(actions, std::string("scan a car"), &Action::name)->start([] {}, [] {});
    Wait(35);
    Backend().playerLoad->CatchUp();
    Wait(1);
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), before + 1);
}

TEST_F(ActionsTest, EndWellWhenTheRequestThatFollowsIsLost) {
    for (std::string name : {"upgrade a car", "end a race", "buy a bundle", "ask for a friend"}) {
        SCOPED_TRACE(name);
        Try(*std::ranges::find(actions, name, &Action::name), [this] { losesNext = true; }, End::Done, 35);
    }
}
