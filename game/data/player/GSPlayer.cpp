#include "game/data/player/GSPlayer.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/UniCar.h"
#include <algorithm>
#include <cmath>

DateTime ScannerSlots::NextCharge() const {
    float missing = std::floor(current) + 1 - current;
    return collectTime +
           TimeSpan::FromSeconds(missing * MVManagers::Settings()->scanner_slots.slot_charging_minutes * 60);
}

int ScannerSlots::GetRechargePrice() const {
    auto settings = MVManagers::Settings();
    float missing = (float(GetTotal()) - current) * settings->scanner_slots.slot_charging_minutes;
    auto charged = float((MVManagers::Backend().GetCurrentTime() - collectTime).TotalMinutes());
    return settings->monetization.GetPriceForMinutes(std::max(missing - charged, 0.0f));
}

bool PlayerAds::CanViewAd(AdType adType) const {
    MVGameSparksHandler& backend = MVManagers::Backend();
    if (!backend.IsOnlineAndConnected()) return false;
    auto& limits = backend.settings->monetization;
    auto isBelow = [](int watched, int limit) { return limit == -1 || watched < limit; };
    switch (adType) {
    case AdType::SHOP_TOOLBOX:
        return NextShopToolbox() < backend.GetCurrentTime();
    case AdType::SCANNER_RECHARGE:
        return NextScannerRecharge() < backend.GetCurrentTime();
    case AdType::MISSION_RENEW:
        return isBelow(mission_renew, limits.mission_renew);
    case AdType::DOUBLE_TOOLBOX:
        return isBelow(double_toolbox, limits.double_toolbox);
    case AdType::REMOVE_COOLDOWN:
        return isBelow(remove_cooldown, limits.remove_cooldown);
    default:
        return false;
    }
}

int GSPlayer::GetPartsForCar(const BaseCarData& car) const { return GetPartsForCar(car.unicar()->Uni_key); }
int GSPlayer::GetPartsForCar(const Car& car) const { return GetPartsForCar(*car.carData); }

void GSPlayer::OverwritePartsForCar(const std::string& unicarKey, int amount) {
    if (!parts_wallet.IsNull()) parts_wallet[unicarKey] = amount;
}

void GSPlayer::OverwritePartsForCar(const Car& car, int amount) {
    OverwritePartsForCar(car.carData->unicar()->Uni_key, amount);
}

Ptr<Toolbox> GSPlayer::GetToolsAndGreens() const {
    auto toolbox = Make<Toolbox>();
    toolbox->tools = tools;
    toolbox->greens = greens;
    return toolbox;
}

void GSPlayer::AddToolbox(const Toolbox& toolbox) {
    AddGreens(toolbox.greens);
    AddTools(toolbox.ToolsTotal());
}

const PlayerSocialAuthentication* GSPlayer::GetExternalAuthentication(ExternalAuthentication system) const {
    auto found = std::ranges::find(authentications, system, &PlayerSocialAuthentication::systemId);
    return found == authentications.end() ? nullptr : &*found;
}

Ptr<FriendPlayer> GSPlayer::AsFriendPlayer() const {
    auto player = Make<FriendPlayer>();
    player->displayName = PlayerDisplayName();
    player->facebook = facebook;
    player->player_id = player_id;
    player->profile_image_url = profile_image_url;
    player->online = true;
    player->level = driver_progression ? driver_progression->GetLevel() : 0;
    player->race_performance = race_performance;
    return player;
}
