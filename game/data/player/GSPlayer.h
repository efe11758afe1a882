#pragma once
#include "engine/files/Json.h"
#include "game/core/MVDebug.h"
#include "game/data/player/PlayerDriverProgression.h"
#include "game/data/player/PlayerRecords.h"

struct Car;

struct ScannerSlots {
    float current = -1; // charges; a fraction while one recharges
    int base_slots = -1, extra = -1;
    DateTime collectTime; // when they came; recharging is counted from it

    int GetTotal() const { return base_slots + extra; }
    DateTime NextCharge() const;
    int GetRechargePrice() const;

    FIELDS(current, base_slots, extra)
};

enum class ExternalAuthentication { FB, GC, GY, AP };
ENUM_NAMES(ExternalAuthentication, FB, GC, GY, AP)

// A linked login.
struct PlayerSocialAuthentication {
    ExternalAuthentication systemId = ExternalAuthentication::FB;
    std::string id;
    bool active = true;

    FIELDS(systemId, id, active)
};

struct TimeStampedVersion {
    float version = -1;
    int64_t timeStamp = -1;

    FIELDS(version, timeStamp)
};

// Accepted versions.
struct PlayerPolicies {
    TimeStampedVersion pp, tos;

    FIELDS(pp, tos)
};

// Rewarded videos: when the next one is allowed, or how many were watched today.
struct PlayerAds {
    int64_t shop_toolbox = 0, scanner_recharge = 0;
    int mission_renew = 0, double_toolbox = 0, remove_cooldown = 0;

    DateTime NextShopToolbox() const { return DateTime::FromEpoch(shop_toolbox); }
    DateTime NextScannerRecharge() const { return DateTime::FromEpoch(scanner_recharge); }
    bool CanViewAd(AdType adType) const;

    FIELDS(shop_toolbox, scanner_recharge, mission_renew, double_toolbox, remove_cooldown)
};

struct QuickRaceData {
    int dailyQuickRaces = 0, dailyQuickRacesWins = 0;

    FIELDS(dailyQuickRaces, dailyQuickRacesWins)
};

struct PlayerBanned {
    bool is_banned = false;
    int64_t ts = 0;
    std::string reason, displayName;

    FIELDS(is_banned, ts, reason, displayName)
};

// The signed-in player. Each account-details answer brings a new one in place of the old.
struct GSPlayer : BasePlayer {
    bool setFromGamesparks = false; // complete
    std::string userName, private_password;
    double updateTime = 0;
    int greens = 0, tools = 0, slots = 0;
    std::string uuid; // short, for friends to find the player by
    ScannerSlots scannerSlots;
    Ptr<RacePerformance> race_performance;
    std::vector<std::string> daily_deals_bought, bundles_bought;
    std::string locationString;
    int currentStreak = 0, maxStreak = 5;
    bool has_changed_display_name = false;
    bool hidden = false; // no analytics
    MVDebug::PlayerDebug player_debug;
    std::vector<std::string> virtualGoods;
    std::vector<TimeStampedVersion> gameversions;
    bool ios_push_permission = false;
    Json parts_wallet; // parts by car type; null until it has come
    Ptr<PlayerDriverProgressionLevel> driver_progression;
    std::vector<PlayerSocialAuthentication> authentications;
    Ptr<PlayerBanned> player_ban;
    QuickRaceData quickrace;
    std::optional<int64_t> latest_seen_announcement_time;
    int cars = 0, carsTotal = 0;
    int64_t lastActiveHour = 0, created = 0;
    std::optional<int64_t> sessionTimeTotal;
    PlayerAds ads;
    PlayerPolicies policies;

    int GetPartsForCar(const std::string& unicarKey) const {
        return parts_wallet[unicarKey].Int().value_or(0);
    }
    int GetPartsForCar(const BaseCarData& car) const;
    int GetPartsForCar(const Car& car) const;
    void OverwritePartsForCar(const std::string& unicarKey, int amount);
    void OverwritePartsForCar(const Car& car, int amount);
    void AddGreens(int amount) { greens += amount; }
    void AddTools(int amount) { tools += amount; }
    Ptr<Toolbox> GetToolsAndGreens() const;
    void AddToolbox(const Toolbox& toolbox);

    bool IsConnectedToFacebook() const { return !facebook.empty(); }
    bool HasDisplayName() const { return !PlayerDisplayName().empty() && PlayerDisplayName() != " "; }
    const PlayerSocialAuthentication* GetExternalAuthentication(ExternalAuthentication system) const;
    const PlayerSocialAuthentication* GetNativeAuthentication() const {
        return GetExternalAuthentication(ExternalAuthentication::GY);
    }
    // Else only a recovery code could bring the account back.
    bool HasLinkedLogin() const {
        return GetExternalAuthentication(ExternalAuthentication::FB) || GetNativeAuthentication();
    }
    Ptr<FriendPlayer> AsFriendPlayer() const;

    FIELDS_AFTER(BasePlayer, userName, private_password, greens, tools, slots, uuid, scannerSlots,
                 race_performance, daily_deals_bought, bundles_bought, locationString, currentStreak,
                 maxStreak, has_changed_display_name, hidden, player_debug, gameversions, ios_push_permission,
                 parts_wallet, driver_progression, authentications, player_ban, quickrace,
                 latest_seen_announcement_time, cars, carsTotal, lastActiveHour, created, sessionTimeTotal,
                 ads, policies)
};
