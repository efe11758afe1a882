#include "game/ui/widgets/PlayerNameAndImage.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGetImage.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/PlayerRecords.h"

REGISTER_COMPONENT(PlayerNameAndImage);

void PlayerNameAndImage::SetPlayerName(const std::string& displayName) {
    if (!_playerDisplayName) return;
    _playerDisplayName->SetHasTags(false);
    _playerDisplayName->SetText(displayName);
}

void PlayerNameAndImage::SetPlayerProfilePicture(const BasePlayer& player) {
    pictureCall.Drop();
    if (!player.player_id.empty())
        _playerImage->SetSprite(MVManagers::instance->colorHandler->GetPlayerIcon(player.player_id));
    if (player.facebook.empty()) return;
    bool hasAddress = MVManagers::Settings()->general_settings.enable_profile_picture_url;
    MVManagers::instance->mvGetImage->GetFBImage(
        player.facebook, hasAddress ? player.ProfileImageUrl() : "",
        pictureCall.Only(this, [this](const AssetPtr<Texture>& picture) {
            if (picture && _playerImage) _playerImage->SetSprite(MakeAsset<Sprite>(picture));
        }));
}

void PlayerNameAndImage::SetTextColor(const Color& color) { _playerDisplayName->SetColor(color); }

void PlayerNameAndImage::ForceUpdateNameMesh() {
    if (_playerDisplayName) _playerDisplayName->Rebuild();
}

void PlayerNameAndImage::SetGrayOut(bool on) {
    _playerImage->SetMaterial(on ? MVManagers::instance->colorHandler->grayScaleMaterial : nullptr);
}
