#pragma once
#include "engine/core/Fields.h"

// The values are part of the backend's format.

enum class GameVehicleRarity { Unknown, Common, Uncommon, Rare, Epic, Legendary, Supreme };

enum class GameVehicleTag { Unknown, General, City, Offroad, Sport, Muscle, Cargo, Veteran, Tourer, Duty };
ENUM_NAMES(GameVehicleTag, Unknown, General, City, Offroad, Sport, Muscle, Cargo, Veteran, Tourer, Duty)

enum class GameVehicleBody {
    Unknown,
    City,
    Hatchback,
    Coupe,
    Sedan,
    Lav,
    StationWagon,
    Suv,
    FourByFour,
    Pickup,
    Mpv,
    Buss,
    Van,
    Camper,
    Truck,
    Roadster,
    GrandTourer,
    Convertible,
    Muscle,
    Super,
    Special
};
ENUM_NAMES(GameVehicleBody, Unknown, City, Hatchback, Coupe, Sedan, Lav, StationWagon, Suv, FourByFour,
           Pickup, Mpv, Buss, Van, Camper, Truck, Roadster, GrandTourer, Convertible, Muscle, Super, Special)

enum class GameVehicleAccessoryType {
    Unknown,
    Accessory,
    Hood,
    Bumber,
    Exaust,
    Wheel,
    Spoiler,
    Sticker,
    Bucket,
    Plate
};

enum class DbToolboxType { Unknown, Toolbox, ToolCabinet };
ENUM_NAMES(DbToolboxType, Unknown, Toolbox, ToolCabinet)

enum class TrackVariant { Normal, Night, Snow, Rain, Fog };
ENUM_NAMES(TrackVariant, Normal, Night, Snow, Rain, Fog)

enum class GameplayType {
    Unknown,
    SpecialRaces,
    Challenges,
    Duel,
    JoinCrew,
    RaceOrBrake,
    GrandPrix,
    DraftRaces,
    RaceRoyal
};
ENUM_NAMES(GameplayType, Unknown, SpecialRaces, Challenges, Duel, JoinCrew, RaceOrBrake, GrandPrix,
           DraftRaces, RaceRoyal)

enum class AchievementGroup { Unknown, Racing, Social, Collecting, Managing };
ENUM_NAMES(AchievementGroup, Unknown, Racing, Social, Collecting, Managing)

enum class AchievementCategory {
    Unknown = 0,
    RaceCompleted = 1000,
    MissionCompleted,
    ToolboxOpened,
    VehicleUpgraded,
    VehicleCustomized,
    VehicleScraped,
    VehicleScanned,
    VehicleBuild,
    VehicleNicknamed,
    VehicleCooldownRemoved,
    AccessoryOwned,
    AdViewed,
    RaceObstacleHit,
    DistanceDriven,
    DivisionReached,
    SpeedReached,
    VehiclesInGarage,
    DriverProgessionLevelReached,
    FacebookConnected,
    FriendConnected,
    RaceRewardClaimed,
    WorkshopLevelAllVehiclesScanned = 10000,
    VehicleScannedInHours,
    RaceCompletedInHours,
    RaceRewardClaimedContinously,
    DriverProgressionLevelScrolled,
    PlayedDaysContinously
};
ENUM_NAMES(AchievementCategory, Unknown, RaceCompleted, MissionCompleted, ToolboxOpened, VehicleUpgraded,
           VehicleCustomized, VehicleScraped, VehicleScanned, VehicleBuild, VehicleNicknamed,
           VehicleCooldownRemoved, AccessoryOwned, AdViewed, RaceObstacleHit, DistanceDriven, DivisionReached,
           SpeedReached, VehiclesInGarage, DriverProgessionLevelReached, FacebookConnected, FriendConnected,
           RaceRewardClaimed, WorkshopLevelAllVehiclesScanned, VehicleScannedInHours, RaceCompletedInHours,
           RaceRewardClaimedContinously, DriverProgressionLevelScrolled, PlayedDaysContinously)

enum class ObstacleType {
    Unknown,
    FireHydrant,
    WoodenCart,
    Luggage,
    TrafficCone,
    TireStack,
    TrafficPole,
    OilDrum,
    Cactus,
    HayBale
};
ENUM_NAMES(ObstacleType, Unknown, FireHydrant, WoodenCart, Luggage, TrafficCone, TireStack, TrafficPole,
           OilDrum, Cactus, HayBale)

enum class AnnouncementType { Unknown, Welcome, News, Update };
ENUM_NAMES(AnnouncementType, Unknown, Welcome, News, Update)

enum class MissionType { Unknown, Scan };
ENUM_NAMES(MissionType, Unknown, Scan)

enum class AdType { NOT_SET, SHOP_TOOLBOX, SCANNER_RECHARGE, MISSION_RENEW, DOUBLE_TOOLBOX, REMOVE_COOLDOWN };
ENUM_NAMES(AdType, NOT_SET, SHOP_TOOLBOX, SCANNER_RECHARGE, MISSION_RENEW, DOUBLE_TOOLBOX, REMOVE_COOLDOWN)

enum class VehicleColor { Unknown, Black, Blue, Red, White, Green, Yellow, Orange, Purple, Brown, Grey };
ENUM_NAMES(VehicleColor, Unknown, Black, Blue, Red, White, Green, Yellow, Orange, Purple, Brown, Grey)

// What a reward or a counter is of. No value of the backend's.
enum class RessourcesIcons { CARS, GREENS, TOOLS, TOOLBOX, ITEM, CAR_UNLOCK, PROFILE, PARTS, OTHER };
ENUM_NAMES(RessourcesIcons, CARS, GREENS, TOOLS, TOOLBOX, ITEM, CAR_UNLOCK, PROFILE, PARTS, OTHER)
