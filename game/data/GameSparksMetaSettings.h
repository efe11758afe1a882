#pragma once
#include "engine/core/Fields.h"
#include "game/data/GenericReward.h"

// The tunable numbers and switches of the game. The defaults hold until the backend's document has come; a
// new document replaces the old one whole, so nobody keeps a section.

// A feature that is on from a build on.
struct BaseGameSparksSettingsEnabled {
    std::optional<int> enabled_from_build = 2147483647;

    bool isEnabled() const;

    FIELDS(enabled_from_build)
};

struct GameSparksMetaSettingsMissionv2 {
    int mission_skip_greens_cost = 40;

    FIELDS(mission_skip_greens_cost)
};

struct GameSparksMetaSettingsRace {
    bool use_stats_modifiers = false;
    int max_races_in_list = 3, max_special_races_in_list = 1, special_race_min_player_level = 3,
        build_car_cost = 1000;
    bool can_build = false, can_buy_car = false;
    float press_percent_ghost_threshold = 0;
    bool enable_slowdown = false;

    FIELDS(use_stats_modifiers, max_races_in_list, max_special_races_in_list, special_race_min_player_level,
           build_car_cost, can_build, can_buy_car, press_percent_ghost_threshold, enable_slowdown)
};

struct GameSparksMetaSettingsQuickrace : BaseGameSparksSettingsEnabled {
    std::vector<GenericReward> quickrace_rewards;

    FIELDS_AFTER(BaseGameSparksSettingsEnabled, quickrace_rewards)
};

struct GameSparksMetaSettingsScanner {
    float slot_charging_minutes = 15;
    bool show_real_name = false, show_what_car_was = false;

    FIELDS(slot_charging_minutes, show_real_name, show_what_car_was)
};

struct GameSparksMetaSettingsMonetization {
    int greens_pr_minute = 10;
    int free_toolbox_in_shop = -1, scanner_recharge = -1; // hours from one rewarded video to the next
    int mission_renew = 0, double_toolbox = 0, remove_cooldown = 0; // rewarded videos a day; -1 is no limit
    int remove_cooldown_max_minutes = 1, workshop_slot = 100, buy_car = 8000;

    // What it costs in greens to have them pass at once.
    int GetPriceForMinutes(float minutes) const;
    // Until a time; not above 0 when it has passed.
    int GetPriceForMinutesEpoc(int64_t time) const;

    FIELDS(greens_pr_minute, free_toolbox_in_shop, scanner_recharge, mission_renew, double_toolbox,
           remove_cooldown, remove_cooldown_max_minutes, workshop_slot, buy_car)
};

struct GameSparksMetaSettingsDriverProgression {
    int max_driver_progression_level = 99;

    FIELDS(max_driver_progression_level)
};

struct GameSparksMetaSettingsCar {
    bool enable_nickname = false;
    int car_cooldown_minutes = 10, max_cars_in_garage = 10, max_car_level = 10;

    // With the places that the player has bought and earned.
    int GetMaxCars() const;

    FIELDS(enable_nickname, car_cooldown_minutes, max_cars_in_garage, max_car_level)
};

struct GameSparksMetaSettingsGeneralSettings {
    bool enable_profile_picture_url = false, enable_push_settings = false, enable_shop = false,
         enable_social = false, convert_device_to_userpass = false;
    std::string social_website, feedback_link;
    int adsRewardEventWaitMs = 2100, adsRewardEventTimeoutThresholdMs = 19000, firebase_session_time = 5;

    FIELDS(enable_profile_picture_url, enable_push_settings, enable_shop, enable_social,
           convert_device_to_userpass, social_website, feedback_link, adsRewardEventWaitMs,
           adsRewardEventTimeoutThresholdMs, firebase_session_time)
};

struct GameSparksMetaSettingsSupport {
    std::string account_support, transactions_support, other_support;

    FIELDS(account_support, transactions_support, other_support)
};

struct GameSparksMetaSettingsScannerSettings {
    bool resize_images = false;

    FIELDS(resize_images)
};

struct GameSparksMetaSettingsPolicies {
    float tos_lowest = -1, pp_lowest = -1;

    FIELDS(tos_lowest, pp_lowest)
};

struct GameSparksMetaSettingsBackendServices {
    std::string vehicleScannerV1Url, vehicleScannerV2Url, vehicleImageStoreUrl;

    FIELDS(vehicleScannerV1Url, vehicleScannerV2Url, vehicleImageStoreUrl)
};

struct GameSparksMetaSettingsBackendEnvironment {
    std::string name, apiKey, cdn_url;
    GameSparksMetaSettingsBackendServices services;

    FIELDS(name, apiKey, cdn_url, services)
};

struct GameSparksMetaSettingsBackend {
    using Environment = Ptr<GameSparksMetaSettingsBackendEnvironment>;

    std::vector<Environment> environments;

    // None when the document does not name it.
    Environment dev_environment() const { return Find("dev"); }
    Environment prod_environment() const { return Find("prod"); }
    // The one of this build.
    Environment environment() const;

    FIELDS(environments)

private:
    Environment Find(const std::string& name) const;
};

struct GameSparksMetaSettingsAchievements : BaseGameSparksSettingsEnabled {
    float achievement_popin_show_percentage = 0;

    FIELDS_AFTER(BaseGameSparksSettingsEnabled, achievement_popin_show_percentage)
};

struct ABTest {
    bool enabled = false;
    std::string testKey;
    int testPercent = 0; // of the players
    std::string platform;

    bool IsEnabled() const;

    FIELDS(enabled, testKey, testPercent, platform)
};

struct GameSparksMetaSettingsABTest {
    std::vector<ABTest> ab_tests;

    FIELDS(ab_tests)
};

struct GameSparksMetaSettings {
    GameSparksMetaSettingsMissionv2 missionv2;
    GameSparksMetaSettingsRace race;
    GameSparksMetaSettingsQuickrace quickrace;
    GameSparksMetaSettingsScanner scanner_slots;
    GameSparksMetaSettingsMonetization monetization;
    GameSparksMetaSettingsDriverProgression driver_progression;
    GameSparksMetaSettingsCar car_settings;
    GameSparksMetaSettingsGeneralSettings general_settings;
    GameSparksMetaSettingsSupport support;
    GameSparksMetaSettingsScannerSettings scanner_settings;
    GameSparksMetaSettingsPolicies policies;
    GameSparksMetaSettingsBackend backend;
    GameSparksMetaSettingsAchievements achievements;
    GameSparksMetaSettingsABTest ab_tests;

    bool setFromGamesparks = false; // came from the backend, and is not to be fetched again
    double lastUpdateTime = 0;      // until this second of the run, a pushed update is passed over

    FIELDS(missionv2, race, quickrace, scanner_slots, monetization, driver_progression, car_settings,
           general_settings, support, scanner_settings, policies, backend, achievements, ab_tests,
           lastUpdateTime)
};
