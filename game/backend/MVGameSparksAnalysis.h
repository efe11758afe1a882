#pragma once
#include "engine/core/Fields.h"
#include "game/backend/Attributes.h"
#include "services/platform/Analytics.h"

struct DriverProgressionReward;
struct Toolbox;

void SendAnalyticsEvent(const char* event, const Analytics::Parameters& parameters);

// An event that counts what players do. Called with its parameters it is sent to both services.
template <class... Parameters> class AnalyticsEvent {
public:
    constexpr AnalyticsEvent(const char* event, Parameters... parameters)
        : event(event), names{parameters.name..., nullptr} {}

    void operator()(const typename Parameters::Value&... values) const {
        auto name = names;
        Analytics::Parameters own;
        (own.emplace_back(*name++, values), ...);
        SendAnalyticsEvent(event, own);
    }

private:
    const char* event;
    const char* names[sizeof...(Parameters) + 1];
};

// Counts what players do. No event is sent of test players, from development builds, or before there is a
// player.
class MVGameSparksAnalysis {
    using Text = Attributes::Text;
    using Whole = Attributes::Whole;
    using Real = Attributes::Real;

public:
    static constexpr const char *GREENS = "GREENS", *TOOLS = "TOOLS", *PARKINGSPOTS = "PARKINGSPOTS";

    static constexpr AnalyticsEvent RaceParticipated{"race_participated", Text{"race_id"}, Text{"car_id"},
                                                     Whole{"tries"}, Text{"special"}};
    static constexpr AnalyticsEvent QuickRaceParticipated{"quickrace_participated", Text{"race_id"},
                                                          Text{"car_id"}, Whole{"tries"}};
    static constexpr AnalyticsEvent RaceDivisionUp{"race_division_up", Whole{"division"},
                                                   Whole{"races_driven"}};
    static constexpr AnalyticsEvent RaceDivisionDown{"race_division_down", Whole{"division"},
                                                     Whole{"races_driven"}};
    static constexpr AnalyticsEvent RaceCollectReward{"race_collect_reward", Whole{"division"},
                                                      Whole{"races_driven"}, Whole{"wins"}, Whole{"toolbox"}};
    static constexpr AnalyticsEvent OnboardingComplete{"onboarding_complete"};
    static constexpr AnalyticsEvent ScannedACarError{"car_scan_error", Text{"error"}};
    static constexpr AnalyticsEvent ScannerEmpty{"car_scanner_empty"};
    static constexpr AnalyticsEvent ScannerRefillGreens{"refill_scanner_greens", Real{"minutes_left"}};
    static constexpr AnalyticsEvent ScannerRefillAd{"refill_scanner_ad", Real{"minutes_left"}};
    static constexpr AnalyticsEvent TestCarStart{"car_test_drived"};
    static constexpr AnalyticsEvent CarRemoveCooldownGreens{"remove_cooldown_greens", Text{"car_id"},
                                                            Real{"minutes_left"}};
    static constexpr AnalyticsEvent CarRemoveCooldownAd{"remove_cooldown_ad", Text{"car_id"},
                                                        Real{"minutes_left"}};
    static constexpr AnalyticsEvent CarAddedAccessory{"car_accessory_add", Text{"car_id"}, Text{"key"}};
    static constexpr AnalyticsEvent CarRemoveAccessory{"car_accessory_remove", Text{"car_id"}, Text{"key"},
                                                       Text{"add_instead"}};
    static constexpr AnalyticsEvent CarPlateCustomize{"car_plate_customized"};
    static constexpr AnalyticsEvent CarNicknameCustomize{"car_nickname_customized"};
    static constexpr AnalyticsEvent BoughtRequiredCar{"bought_required_car", Text{"unicar"}};
    static constexpr AnalyticsEvent FreeToolboxFromAd{"free_toolbox_ad", Text{"ad_key"}};
    static constexpr AnalyticsEvent DoubleToolboxFromAd{"double_toolbox_ad", Whole{"toolbox_id"}};
    static constexpr AnalyticsEvent MissionSkippedAd{"mission_skipped_ad", Text{"mission_id"}};
    static constexpr AnalyticsEvent MissionSkippedGreens{"mission_skipped_greens", Text{"mission_id"}};
    static constexpr AnalyticsEvent MissionRewardCollected{"mission_reward_collected", Text{"mission_id"}};
    static constexpr AnalyticsEvent WatchedAd{"watched_ad", Text{"ad_key"}, Text{"ad_type"}};
    static constexpr AnalyticsEvent PlayerCreditCurrency{"credit_virtual_currency", Text{"currency"},
                                                         Whole{"amount"}, Whole{"newTotal"}, Text{"reason"}};
    static constexpr AnalyticsEvent PlayerDebitCurrency{"debit_virtual_currency", Text{"currency"},
                                                        Whole{"amount"}, Whole{"newTotal"}, Text{"reason"}};
    static constexpr AnalyticsEvent PlayerCreditParts{"credit_parts", Text{"unikey"}, Whole{"amount"},
                                                      Whole{"newTotal"}, Text{"reason"}};
    static constexpr AnalyticsEvent PlayerDebitParts{"debit_parts", Text{"currency"}, Whole{"amount"},
                                                     Whole{"newTotal"}, Text{"reason"}};
    static constexpr AnalyticsEvent KillSwitchOn{"kill_switch_on", Whole{"gameVersion"},
                                                 Whole{"killSwitchVersion"}, Text{"type"}};

    static void OnboardingState(const std::string& state);
    static void ScannedACar(const std::string& unicar, const std::string& brand, const std::string& model);
    static void ScannerTest(bool succes, bool preview);
    static void CarScrapped(const std::string& unicar);
    static void CarUpgraded(const std::string& unicar, int car_level);
    static void BoughtFromShop(const std::string& short_code, const std::string& shop_type);
    // Each of the things that came with it.
    static void CreditPlayerToolbox(const Toolbox& toolbox, const std::string& reason);
    static void CreditPlayerDriverProgressionReward(const DriverProgressionReward& reward);

    // Milestones: the 1st, 5th, 10th ... of something is an event of its own.
    enum class AmountAnalyticsKey {
        amount_mission_complete,
        amount_races_participated,
        amount_unique_races_participated,
        amount_quickrace,
        amount_cars_scanned
    };
    static void SetAmountCheck(AmountAnalyticsKey key, int amount);
    // For answers that tell such counts.
    static void CheckForAmountAnalytics(const Json& scriptData);

    // What the players are like.
    static void SetPlayerId(const std::string& playerId);
    static void SetPlayerVersion(int version, const std::string& versionText);
    static void SetPlayerConnectedToFacebook(bool connected);
    static void SetPlayerGreens(int greens) { SetProperty("player_greens", greens); }
    static void SetPlayerTools(int tools) { SetProperty("player_tools", tools); }
    static void SetPlayerSlots(int slots) { SetProperty("player_slots", slots); }
    static void SetPlayerDriverProgressionLevel(int level) { SetProperty("player_level", level); }
    static void SetPlayerXP(int xp) { SetProperty("player_xp", xp); }
    static void SetDivsion(int division) { SetProperty("division_rank", division); }
    static void SetDivsionScore(int score) { SetProperty("division_score", score); }
    static void SetPlayerScanStreak(int streak) { SetProperty("player_scan_streak", streak); }
    static void SetPlayerFriends(int friends) { SetProperty("player_friends", friends); }

    // Where the player is.
    static inline std::string ShowShopFrom; // what led the player to the shop

    static void FirebaseSetCurrentScreen(const std::string& screen);

private:
    static void SetProperty(const char* name, const std::string& value);
    static void SetProperty(const char* name, int value) { SetProperty(name, std::to_string(value)); }
};
ENUM_NAMES(MVGameSparksAnalysis::AmountAnalyticsKey, amount_mission_complete, amount_races_participated,
           amount_unique_races_participated, amount_quickrace, amount_cars_scanned)
