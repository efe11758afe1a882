#pragma once
#include "game/backend/Attributes.h"
#include "services/backend/BackendSdk.h"

// With what every event tells: the version of the game, and its own code.
BackendRequest StartBackendEvent(const char* code);

// One of the game's own events at the backend. Called with its attributes' values it makes the request.
template <class... Attributes> class BackendEvent {
public:
    constexpr BackendEvent(const char* code, Attributes... attributes)
        : code(code), names{attributes.name..., nullptr} {}

    BackendRequest operator()(const typename Attributes::Value&... values) const {
        BackendRequest request = StartBackendEvent(code);
        auto name = names;
        (Add(request.data, *name++, values), ...);
        return request;
    }

private:
    template <class T> static void Add(Json& data, const char* name, const T& value) { data[name] = value; }
    static void Add(Json& data, const char* name, const std::optional<std::string>& value) {
        if (value) data[name] = *value;
    }

    const char* code;
    const char* names[sizeof...(Attributes) + 1];
};

// All of them, with their attributes in the order in which they are sent.
namespace BackendEvents {

using Attributes::Object;
using Attributes::OptionalText;
using Attributes::Real;
using Attributes::Text;
using Attributes::Whole;

// The connection and the log.
constexpr BackendEvent check_connection{"check_connection"};
constexpr BackendEvent log_throttled{"log_throttled", Whole{"ts"}, Text{"where"}};
constexpr BackendEvent upload_player_log{"upload_player_log", Text{"session_id"}, Whole{"start_time"},
                                         Text{"log"}};

// Game data.
constexpr BackendEvent get_settings{"get_settings"};
constexpr BackendEvent get_accessories{"get_accessories"};
constexpr BackendEvent get_achievements{"get_achievements"};
constexpr BackendEvent get_driver_progression{"get_driver_progression"};
constexpr BackendEvent get_settings_vehicleperformance{"get_settings_vehicleperformance"};
constexpr BackendEvent get_toolboxes_content{"get_toolboxes_content", Whole{"fullCollection"}};
constexpr BackendEvent get_tracks{"get_tracks"};
constexpr BackendEvent get_unicars{"get_unicars"};

// The account.
constexpr BackendEvent edit_player_details{"edit_player_details", Text{"display_name"},
                                           Whole{"is_initial_display_name"}};
constexpr BackendEvent set_player_language{"set_player_language", Text{"language"}};
constexpr BackendEvent notifications_save_mask{"notifications_save_mask", Whole{"mask"}};
constexpr BackendEvent got_push_permission_ios{"got_push_permission_ios"};
constexpr BackendEvent player_device_add{"player_device_add", Text{"devicemodel"}, Text{"deviceid"},
                                         Text{"devicename"},  Text{"os"},          Text{"platform"},
                                         Text{"cpu"},         Whole{"cpucount"},   Whole{"cpufrequency"},
                                         Whole{"memorysize"}, Text{"gpumodel"},    Whole{"gpumemorysize"}};
constexpr BackendEvent add_game_version{"add_game_version", Whole{"version"}};
constexpr BackendEvent policies_get{"policies_get", Whole{"get_acceptet"}};
constexpr BackendEvent policies_accept{"policies_accept", Whole{"pp_version"}, Whole{"tos_version"}};
constexpr BackendEvent delete_player{"delete_player", Text{"confirmation"}};

// Onboarding.
constexpr BackendEvent get_onboarding_cars{"get_onboarding_cars"};
constexpr BackendEvent set_onboarding_car{"set_onboarding_car", Whole{"id"}};
constexpr BackendEvent set_onboarding_current_identifier{"set_onboarding_current_identifier",
                                                         Text{"current_identifier"}};
constexpr BackendEvent participate_in_onboarding_race_2{"participate_in_onboarding_race_2", Text{"car_id"},
                                                        Whole{"add_cooldown"}};
constexpr BackendEvent collect_onboarding_race_reward{"collect_onboarding_race_reward", Whole{"toolbox_id"}};
constexpr BackendEvent skip_onboarding{"skip_onboarding"};

// Races.
constexpr BackendEvent racelist_get{"racelist_get"};
constexpr BackendEvent racelist_start_participate{"racelist_start_participate", Text{"race_id"},
                                                  Text{"car_id"}};
constexpr BackendEvent racelist_participate_in_race{
    "racelist_participate_in_race", Text{"race_id"},       Text{"car_id"},        Real{"time"},
    Real{"drift_percent"},          Real{"press_percent"}, Text{"obstacle_hits"}, Whole{"top_speed_reached"}};
constexpr BackendEvent racelist_collect_reward{"racelist_collect_reward", Text{"race_id"}};
constexpr BackendEvent racelist_end_testdrive{"racelist_end_testdrive", Text{"track"}, Real{"rounds"},
                                              Real{"drift_percent"}, Text{"unikey"}};
constexpr BackendEvent quickrace_get{"quickrace_get", Text{"car_id"}};
constexpr BackendEvent quickrace_start_participate{"quickrace_start_participate", Text{"car_id"},
                                                   Text{"opponent_id"}};
constexpr BackendEvent quickrace_participate{
    "quickrace_participate", Text{"car_id"},        Text{"opponent_id"},   Real{"racetime"},
    Real{"press_percent"},   Real{"drift_percent"}, Text{"obstacle_hits"}, Whole{"top_speed_reached"}};

// Cars.
constexpr BackendEvent get_cars{"get_cars"};
constexpr BackendEvent get_car_catalogue{"get_car_catalogue"};
constexpr BackendEvent player_saw_car{"player_saw_car", Text{"uni_key"}};
constexpr BackendEvent add_car_2{"add_car_2",      Text{"plate"},         Text{"state"},
                                 Text{"brand"},    Whole{"brand_c"},      Text{"model"},
                                 Whole{"model_c"}, OptionalText{"color"}, Text{"color_name"}};
constexpr BackendEvent buy_unicar{"buy_unicar", Text{"color"}, Text{"unikey"}};
constexpr BackendEvent can_buy_required_car{"can_buy_required_car", Text{"race_id"}};
constexpr BackendEvent buy_required_car{"buy_required_car", Text{"color"}, Text{"unikey"}, Text{"race_id"},
                                        Whole{"buy_slot"}};
constexpr BackendEvent set_car_favorite{"set_car_favorite", Text{"car_id"}, Whole{"is_favorite"}};
constexpr BackendEvent set_car_nickname{"set_car_nickname", Text{"car_id"}, Text{"nickname"}};
constexpr BackendEvent set_car_plate{"set_car_plate", Text{"car_id"}, Text{"plate"}};
constexpr BackendEvent add_accessory_to_car{"add_accessory_to_car", Text{"car_id"}, Text{"accessory"}};
constexpr BackendEvent remove_accessory_from_car{"remove_accessory_from_car", Text{"car_id"},
                                                 Text{"accessory"}};
constexpr BackendEvent upgrade_car_2{"upgrade_car_2", Text{"car_id"}, Object{"stats"}};
constexpr BackendEvent remove_car_cooldown{"remove_car_cooldown", Text{"car_id"}};
constexpr BackendEvent scrap_car_2{"scrap_car_2", Text{"car_id"}};
constexpr BackendEvent buy_slots{"buy_slots", Whole{"amount"}};

// Shop.
constexpr BackendEvent list_virtual_goods{"list_virtual_goods"};
constexpr BackendEvent can_buy_bundle{"can_buy_bundle", Text{"bundle_key"}};
constexpr BackendEvent buy_daily_deal{"buy_daily_deal", Text{"key"}};
constexpr BackendEvent buy_daily_parts{"buy_daily_parts", Text{"uni_key"}};
constexpr BackendEvent view_ad{"view_ad", Text{"ad_type"}, Text{"id"}, Text{"gamesparks_id"}};

// Friends and messages.
constexpr BackendEvent friendlist_get_list{"friendlist_get_list"};
constexpr BackendEvent friendlist_get_player{"friendlist_get_player", Text{"player_id"}};
constexpr BackendEvent friendlist_request_friend{"friendlist_request_friend", OptionalText{"player_uuid"},
                                                 OptionalText{"player_id"}};
constexpr BackendEvent friendlist_accept_request{"friendlist_accept_request", Text{"request_id"}};
constexpr BackendEvent friendlist_decline_request{"friendlist_decline_request", Text{"request_id"}};
constexpr BackendEvent friendlist_cancel_request{"friendlist_cancel_request", Text{"request_id"}};
constexpr BackendEvent friendlist_unfriend{"friendlist_unfriend", Text{"request_id"}, Text{"player_id"}};
constexpr BackendEvent get_private_messages{"get_private_messages", Whole{"skip"}};
constexpr BackendEvent set_latest_seen_private_message{"set_latest_seen_private_message", Text{"id"}};
constexpr BackendEvent collect_private_message_reward{"collect_private_message_reward",
                                                      Text{"private_message_id"}};
constexpr BackendEvent set_private_message_choice{"set_private_message_choice", Text{"private_message_id"},
                                                  Whole{"private_message_choice"}};
constexpr BackendEvent player_set_lastest_seen_announcement_time{"player_set_lastest_seen_announcement_time"};

// Progression.
constexpr BackendEvent get_scanner_slots_2{"get_scanner_slots_2"};
constexpr BackendEvent recharge_scanner{"recharge_scanner", Whole{"fully"}};
constexpr BackendEvent mission_v2_get_current{"mission_v2_get_current"};
constexpr BackendEvent mission_v2_complete_and_collect_reward{"mission_v2_complete_and_collect_reward",
                                                              Text{"playermission_id"}, Whole{"is_skipped"}};
constexpr BackendEvent achievement_get_player{"achievement_get_player"};
constexpr BackendEvent achievement_frontend_parm_value{"achievement_frontend_parm_value", Text{"parm"},
                                                       Whole{"parmvalue"}};
constexpr BackendEvent achievement_collect_goal{"achievement_collect_goal", Text{"achievement_id"},
                                                Text{"goal_id"}};
constexpr BackendEvent collect_driver_progression_step{"collect_driver_progression_step", Whole{"step"},
                                                       Whole{"reward"}};
constexpr BackendEvent collect_driver_progression_level{"collect_driver_progression_level", Whole{"step"},
                                                        Whole{"reward"}};
constexpr BackendEvent collect_driver_progression_all{"collect_driver_progression_all"};
constexpr BackendEvent reset_driver_progression{"reset_driver_progression"};

}
