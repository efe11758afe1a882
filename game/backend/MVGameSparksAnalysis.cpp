#include "game/backend/MVGameSparksAnalysis.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Scenes.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"
#include <algorithm>

using Analysis = MVGameSparksAnalysis;
using Parameters = Analytics::Parameters;

static constexpr int checkIntervals[] = {1, 5, 10, 25, 50, 100, 250, 500};

static std::string TextOf(bool value) { return value ? "True" : "False"; }

static bool ShouldSendData() {
    auto player = MVManagers::MyPlayer();
    return !(player && player->hidden) && !GameVersionHelper::GetVersionHelper().isDevelopment;
}

static Parameters CommonParameters(const GSPlayer& player) {
    int level = player.driver_progression ? player.driver_progression->GetRawLevel() : 0;
    Parameters common{{"dp_level", int64_t(level)}};
    if (player.sessionTimeTotal) common.emplace_back("session_time_total", *player.sessionTimeTotal);
    common.emplace_back("session_time", int64_t(Clock::RealSeconds()));
    common.emplace_back("current_greens", int64_t(player.greens));
    common.emplace_back("current_tools", int64_t(player.tools));
    return common;
}

// The two services may know a parameter by different names.
static void Send(const char* event, Parameters first, Parameters second) {
    auto player = MVManagers::MyPlayer();
    if (!player || !ShouldSendData()) return;
    Parameters common = CommonParameters(*player);
    first.insert(first.end(), common.begin(), common.end());
    second.insert(second.end(), common.begin(), common.end());
    Services::Analytics().SendCustomEvent(event, first);
    Services::Analytics().LogEvent(event, second);
}

void SendAnalyticsEvent(const char* event, const Parameters& parameters) {
    Send(event, parameters, parameters);
}

void Analysis::OnboardingState(const std::string& state) {
    Send("onboarding_state", {{"onboarding_state", state}}, {{"state", state}});
}

void Analysis::ScannedACar(const std::string& unicar, const std::string& brand, const std::string& model) {
    SendAnalyticsEvent("car_scanned", {{"unicar", unicar}, {"brand", brand}, {"model", model}});
    if (auto stats = MVManagers::Backend().myPlayerStats)
        SetProperty("cars_total", stats->cars_total);
    else
        Log::Warning("Stats was null.");
}

void Analysis::ScannerTest(bool succes, bool preview) {
    Send("car_scan_test", {{"succes", succes}, {"preview", preview}},
         {{"succes", TextOf(succes)}, {"preview", TextOf(preview)}});
}

void Analysis::CarScrapped(const std::string& unicar) {
    SendAnalyticsEvent("car_scrapped", {{"unicar", unicar}});
    if (auto stats = MVManagers::Backend().myPlayerStats) SetProperty("cars_scrapped", stats->cars_scraped);
}

// Counted once for the car, and once for all cars.
void Analysis::CarUpgraded(const std::string& unicar, int car_level) {
    SendAnalyticsEvent("car_upgraded", {{"unicar", unicar}, {"car_level", int64_t(car_level)}});
    SendAnalyticsEvent("car_upgraded", {});
}

void Analysis::BoughtFromShop(const std::string& short_code, const std::string& shop_type) {
    SendAnalyticsEvent("bought_from_shop", {{"short_code", short_code},
                                            {"shop_type", shop_type},
                                            {"current_scene", Scenes::Current()},
                                            {"shop_from", ShowShopFrom}});
}

void Analysis::CreditPlayerToolbox(const Toolbox& toolbox, const std::string& reason) {
    const GSPlayer& player = *MVManagers::MyPlayer();
    if (toolbox.greens != 0)
        PlayerCreditCurrency(GREENS, toolbox.greens, player.greens + toolbox.greens, reason);
    if (toolbox.tools != 0) PlayerCreditCurrency(TOOLS, toolbox.tools, player.tools + toolbox.tools, reason);
    for (auto& [key, amount] : toolbox.car_parts)
        if (amount != 0) PlayerCreditParts(key, amount, player.GetPartsForCar(key) + amount, reason);
}

void Analysis::CreditPlayerDriverProgressionReward(const DriverProgressionReward& reward) {
    const GSPlayer& player = *MVManagers::MyPlayer();
    auto credit = [](const char* currency, int amount, int balance) {
        if (amount > 0) PlayerCreditCurrency(currency, amount, balance + amount, "driver_progression");
    };
    credit(GREENS, reward.greens, player.greens);
    credit(PARKINGSPOTS, reward.slots, player.slots);
    credit(TOOLS, reward.tools, player.tools);
    if (reward.toolbox) CreditPlayerToolbox(*reward.toolbox, "driver_progression");
}

void Analysis::SetAmountCheck(AmountAnalyticsKey key, int amount) {
    if (!std::ranges::binary_search(checkIntervals, amount)) return;
    std::string event = std::string(NameOf(key)) + "_" + std::to_string(amount);
    SendAnalyticsEvent(event.c_str(), {});
    MVDebug::Log("Sending amount event: " + event);
}

void Analysis::CheckForAmountAnalytics(const Json& scriptData) {
    for (const EnumName& key : NamesOf(AmountAnalyticsKey()))
        if (auto amount = scriptData[key.name].Int()) SetAmountCheck(AmountAnalyticsKey(key.value), *amount);
}

void Analysis::SetPlayerId(const std::string& playerId) {
    SetProperty("player_id", playerId);
    Services::Analytics().SetCustomUserId(playerId);
}

void Analysis::SetPlayerVersion(int version, const std::string& versionText) {
    SetProperty("player_version", version);
    SetProperty("player_versionText", versionText);
}

void Analysis::SetPlayerConnectedToFacebook(bool connected) {
    SetProperty("player_facebook", TextOf(connected));
}

void Analysis::SetProperty(const char* name, const std::string& value) {
    if (ShouldSendData()) Services::Analytics().SetUserProperty(name, value);
}

void Analysis::FirebaseSetCurrentScreen(const std::string& screen) {
    Services::CrashReports().SetMetadata("screen", screen);
    if (ShouldSendData()) Services::Analytics().SetScreen(screen);
}
