/*
 * Ties each event key that the game sends to the function that answers it. Two constant tables
 * hold the pairs: questions, which may be asked again at will, and deeds, which take effect once
 * for each wish. Answer lets IsQuestion choose the table, finds the key in it and runs the rule on
 * the call, whose player and world are the state that the rules work on. A new event therefore
 * needs one entry, in the table that fits whether it changes something.
 */
#include "services/backend/rules/Events.h"
#include "engine/core/Error.h"
#include "services/backend/rules/Achievements.h"
#include "services/backend/rules/Cars.h"
#include "services/backend/rules/Missions.h"
#include "services/backend/rules/Onboarding.h"
#include "services/backend/rules/Progression.h"
#include "services/backend/rules/Scanner.h"
#include "services/backend/rules/Shop.h"
#include "services/backend/rules/Videos.h"
#include "services/backend/rules/people/Account.h"
#include "services/backend/rules/people/Friends.h"
#include "services/backend/rules/people/Inbox.h"
#include "services/backend/rules/racing/QuickRaces.h"
#include "services/backend/rules/racing/Races.h"
#include <unordered_map>

// Serves events that need no more than an empty answer. It stands in both tables, since
// check_connection may be asked anew while the log and device events count as deeds. The call
// stays unnamed because it is not used, but the parameter has to be there to fit the tables.
static Json Noted(Call&) { return {}; }

// The member is a template argument, so each collection gets a plain function of its own that fits
// the tables without a capture. Collection<&Content::tracks>, for example, answers the whole of
// the tracks, with nothing picked out for the player.
template <auto collection> static Json Collection(Call& call) { return call.Game().*collection; }

// The settings are taken from the world and not from the content behind Game(), so Collection
// cannot serve them.
static Json Settings(Call& call) { return call.world.settings; }

using Rules = std::unordered_map<std::string_view, Rule>;

// Told anew whenever they are asked.
static const Rules questions{
    {"check_connection", Noted},
    {"get_settings", Settings},
    {"get_unicars", Collection<&Content::unicars>},
    {"get_tracks", Collection<&Content::tracks>},
    {"get_accessories", Collection<&Content::accessories>},
    {"get_achievements", Collection<&Content::achievements>},
    {"get_driver_progression", Collection<&Content::levels>},
    {"get_toolboxes_content", Collection<&Content::toolboxes>},
    {"get_settings_vehicleperformance", Collection<&Content::performance>},
    {"policies_get", Account::GetPolicies},
    {"get_onboarding_cars", Onboarding::GetCars},
    {"racelist_get", Races::GetList},
    {"get_cars", Cars::GetCars},
    {"get_car_catalogue", Cars::GetCatalogue},
    {"can_buy_required_car", Cars::CanBuyRequiredCar},
    {"get_scanner_slots_2", Scanner::GetSlots},
    {"mission_v2_get_current", Missions::GetCurrent},
    {"achievement_get_player", Achievements::GetPlayer},
    {"list_virtual_goods", Shop::ListGoods},
    {"can_buy_bundle", Shop::CanBuyBundle},
    {"friendlist_get_list", Friends::GetList},
    {"friendlist_get_player", Friends::GetPlayer},
    {"get_private_messages", Inbox::GetMessages},
};

// Done once for each wish, however often it is sent.
static const Rules deeds{
    {"log_throttled", Noted},
    {"upload_player_log", Noted},
    {"player_device_add", Noted},
    {"got_push_permission_ios", Noted},

    {"policies_accept", Account::AcceptPolicies},
    {"edit_player_details", Account::EditDetails},
    {"set_player_language", Account::SetLanguage},
    {"notifications_save_mask", Account::SaveNotificationMask},
    {"add_game_version", Account::AddGameVersion},
    {"delete_player", Account::Delete},

    {"set_onboarding_car", Onboarding::SetCar},
    {"set_onboarding_current_identifier", Onboarding::SetIdentifier},
    {"participate_in_onboarding_race_2", Onboarding::ParticipateInRace},
    {"collect_onboarding_race_reward", Onboarding::CollectRaceReward},
    {"skip_onboarding", Onboarding::Skip},

    {"racelist_start_participate", Races::Start},
    {"racelist_participate_in_race", Races::Participate},
    {"racelist_collect_reward", Races::CollectReward},
    {"racelist_end_testdrive", Races::EndTestDrive},
    {"quickrace_get", QuickRaces::Get},
    {"quickrace_start_participate", QuickRaces::Start},
    {"quickrace_participate", QuickRaces::Participate},

    {"add_car_2", Scanner::AddCar},
    {"player_saw_car", Cars::SawCar},
    {"buy_unicar", Cars::BuyUnicar},
    {"buy_required_car", Cars::BuyRequiredCar},
    {"set_car_favorite", Cars::SetFavorite},
    {"set_car_nickname", Cars::SetNickname},
    {"set_car_plate", Cars::SetPlate},
    {"add_accessory_to_car", Cars::AddAccessory},
    {"remove_accessory_from_car", Cars::RemoveAccessory},
    {"buy_slots", Cars::BuySlots},
    {"remove_car_cooldown", Cars::RemoveCooldown},
    {"scrap_car_2", Cars::Scrap},
    {"upgrade_car_2", Cars::Upgrade},

    {"recharge_scanner", Scanner::Recharge},
    {"mission_v2_complete_and_collect_reward", Missions::CompleteOrSkip},
    {"view_ad", Videos::View},
    {"achievement_frontend_parm_value", Achievements::SetValue},
    {"achievement_collect_goal", Achievements::CollectGoal},
    {"collect_driver_progression_step", Progression::CollectStep},
    {"collect_driver_progression_level", Progression::CollectLevel},
    {"collect_driver_progression_all", Progression::CollectAll},
    {"reset_driver_progression", Progression::Reset},

    {"buy_daily_deal", Shop::BuyDailyDeal},
    {"buy_daily_parts", Shop::BuyDailyParts},

    {"friendlist_request_friend", Friends::Request},
    {"friendlist_accept_request", Friends::Accept},
    {"friendlist_decline_request", Friends::Decline},
    {"friendlist_cancel_request", Friends::Cancel},
    {"friendlist_unfriend", Friends::Unfriend},

    {"set_latest_seen_private_message", Inbox::SetLatestSeen},
    {"collect_private_message_reward", Inbox::CollectReward},
    {"set_private_message_choice", Inbox::SetChoice},
    {"player_set_lastest_seen_announcement_time", Inbox::SetAnnouncementsSeen},
};

// Looks into the questions alone, so a deed and an unknown key both give false. Whoever needs to
// know whether a key exists at all has to leave that to Answer.
bool Events::IsQuestion(const std::string& key) { return questions.contains(key); }

Json Events::Answer(const std::string& key, Call& call) {
    // An unknown key is sent to the deeds too, so the single check below covers both tables.
    // "get_tracks" is looked up among the questions, "buy_unicar" among the deeds. If a key stood
    // in both, its entry among the deeds would never be reached.
    const Rules& rules = IsQuestion(key) ? questions : deeds;
    auto rule = rules.find(key);
    // This has to come before the rule is used, as the end of a table holds no entry to call.
    if (rule == rules.end()) throw Error("unknown event " + key);
    // The rule gets the call by reference and may change the player through it. What it throws,
    // such as a refusal, passes on to the caller.
    return rule->second(call);
}
