#include "game/backend/GSPlayer.h"
#include "game/data/UniCar.h"
#include <algorithm>

int GSPlayer::GetPartsForCar(const BaseCarData& car) const { return GetPartsForCar(car.unicar()->Uni_key); }

void GSPlayer::OverwritePartsForCar(const std::string& unicarKey, int amount) {
    if (!parts_wallet.IsNull()) parts_wallet[unicarKey] = amount;
}

Ptr<Toolbox> GSPlayer::GetToolsAndGreens() const {
    auto toolbox = Make<Toolbox>();
    toolbox->tools = tools;
    toolbox->greens = greens;
    return toolbox;
}

void GSPlayer::AddToolbox(const Toolbox& toolbox) {
    greens += toolbox.greens;
    tools += toolbox.ToolsTotal();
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
