#include "game/backend/MVGameSparksAnalysis.h"
#include "game/core/settings/GameVersionHelper.h"
#include "tests/game/backend/RichPlayerTest.h"
#include <algorithm>

class AnalyticsTest : public RichPlayerTest {
protected:
    AnalyticsTest() {
        GameVersionHelper::GetVersionHelper().isDevelopment = false;
        SignIn();
    }
    ~AnalyticsTest() override {
        GameVersionHelper::GetVersionHelper().isDevelopment = GameVersionHelper::isDebug;
    }

    static std::vector<std::string> Names(const AnalyticsStandIn::Record& event) {
        std::vector<std::string> names{event.name};
        for (auto& [name, value] : event.parameters) names.push_back(name);
        return names;
    }
    using Strings = std::vector<std::string>;
};

TEST_F(AnalyticsTest, BothServicesGetTheEventAndWhoThePlayerIs) {
    MVGameSparksAnalysis::RaceParticipated("race", "car", 3, "");
    Strings expected{"race_participated", "race_id",      "car_id",         "tries",        "special",
                     "dp_level",          "session_time", "current_greens", "current_tools"};
    EXPECT_EQ(Names(services.analytics.events.back()), expected);
    EXPECT_EQ(Names(services.analytics.customEvents.back()), expected);
    EXPECT_EQ(services.analytics.events.back().parameters[2].second, Analytics::Value(int64_t(3)));
    EXPECT_EQ(services.analytics.properties["player_greens"], std::to_string(Player().greens));
    EXPECT_EQ(services.analytics.customUserId, Player().player_id);
}

TEST_F(AnalyticsTest, TestPlayersAreNotCounted) {
    size_t before = services.analytics.events.size();
    Player().hidden = true;
    MVGameSparksAnalysis::CarUpgraded("car", 2);
    MVGameSparksAnalysis::FirebaseSetCurrentScreen("Garage");
    EXPECT_EQ(services.analytics.events.size(), before);
    EXPECT_EQ(services.crashReports.metadata["screen"], "Garage");
    EXPECT_NE(services.analytics.screen, "Garage");
}

TEST_F(AnalyticsTest, OnlyWhatARewardHoldsIsCredited) {
    DriverProgressionReward reward;
    reward.greens = 5;
    reward.toolbox = Make<Toolbox>();
    reward.toolbox->tools = 20;
    reward.toolbox->car_parts["hatchback"] = 3;
    size_t before = services.analytics.events.size();
    MVGameSparksAnalysis::CreditPlayerDriverProgressionReward(reward);
    Strings names;
    for (size_t i = before; i < services.analytics.events.size(); ++i)
        names.push_back(services.analytics.events[i].name);
    EXPECT_EQ(names, (Strings{"credit_virtual_currency", "credit_virtual_currency", "credit_parts"}));
}

// Several credits at once each count from what was there before.
TEST_F(AnalyticsTest, ChangesAreToldWithWhatThePlayerHasThen) {
    for (const Action& action : actions) {
        SCOPED_TRACE(action.name);
        Prepare();
        services.analytics.events.clear();
        Json before = Account();
        action.start([] {}, [] {});
        Wait(1);
        for (auto& [event, parameters] : services.analytics.events) {
            bool isCredit = event.starts_with("credit_");
            if (!isCredit && !event.starts_with("debit_")) continue;
            auto& kind = std::get<std::string>(parameters[0].second);
            int64_t amount = std::get<int64_t>(parameters[1].second);
            int64_t held =
                event.ends_with("_parts") ? before["parts_wallet"][kind].Int().value_or(0) : Riches;
            EXPECT_EQ(std::get<int64_t>(parameters[2].second), held + (isCredit ? amount : -amount))
                << event << " " << kind;
        }
    }
    EXPECT_EQ(services.analytics.properties["cars_scrapped"], "1");
}

TEST_F(AnalyticsTest, WhatIsRefusedIsNotReported) {
    for (const Action& action : actions) {
        SCOPED_TRACE(action.name);
        Prepare();
        Switches::Run("refuse Nothing");
        services.analytics.events.clear();
        action.start([] {}, [] {});
        Wait(1);
        for (auto& event : services.analytics.events) ADD_FAILURE() << event.name;
    }
}

TEST_F(AnalyticsTest, OnlyRoundCountsAreMilestones) {
    size_t before = services.analytics.events.size();
    MVGameSparksAnalysis::CheckForAmountAnalytics(
        {{"amount_quickrace", 25}, {"amount_cars_scanned", 26}, {"amount_mission_complete", "5"}});
    ASSERT_EQ(services.analytics.events.size(), before + 1);
    EXPECT_EQ(services.analytics.events.back().name, "amount_quickrace_25");
}

TEST_F(AnalyticsTest, AKillSwitchCountsOnce) {
    for (int verdicts = 0; verdicts < 2; ++verdicts) {
        Switches::Run("version outdated");
        Pass(1);
    }
    EXPECT_EQ(
        std::ranges::count(services.analytics.events, "kill_switch_on", &AnalyticsStandIn::Record::name), 1);
}
