#include "game/backend/account/PlayerRegistration.h"
#include "engine/core/Device.h"
#include "engine/files/Preferences.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/player/MVAnnouncementsAndMessages.h"
#include "game/outside/PushNotificationManager.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"

void PlayerRegistration::SendPushIDToGamesparks() {
    auto& notifications = *MVManagers::instance->PushNotificationManager;
    std::string playerId = Services::Backend().UserId();
    if (knowsPushID == playerId || !backend.IsOnlineAndConnected() ||
        !notifications.IsRegisteredForNotifications() || notifications.PushToken().empty())
        return;
    MVDebug::Log("Uploading the push token", MVLogType::FIREB);
    BackendRequest request("PushRegistrationRequest");
    request.data = {{"deviceOS", "FCM"}, {"pushId", notifications.PushToken()}};
    backend.Send({.request = std::move(request),
                  .operation = "SendPushIDToGamesparks",
                  .onSuccess = [=, this](auto&) { knowsPushID = playerId; }});
}

void PlayerRegistration::GotiOSPushPermission() {
    backend.Send({.request = BackendEvents::got_push_permission_ios(),
                  .operation = "GotiOSPushPermission",
                  .onSuccess = [this](auto&) { backend.myPlayer->ios_push_permission = true; }});
}

void PlayerRegistration::GetSaveNotificationMask(int mask) {
    auto keep = [mask](auto&) { // a load may have brought the old one meanwhile
        MVManagers::instance->PushNotificationManager->SetPushNotificationChannelMask(mask);
    };
    backend.Send({.request = BackendEvents::notifications_save_mask(mask),
                  .operation = "GetSaveNotificationMask",
                  .onSuccess = keep,
                  .kind = BackendCall::Sure,
                  .sets = "notifications"});
}

void PlayerRegistration::SetGameSparksLanguage(const std::string& newLanguage) {
    backend.Send({.request = BackendEvents::set_player_language(newLanguage),
                  .operation = "SetGameSparksLanguage",
                  .onSuccess =
                      [this](auto&) {
                          MVManagers::instance->mvAnnouncementsAndMessages->ResetAnnouncementsAndMessages();
                          backend.playerLoad->UpdatePlayerDetails();
                      },
                  .kind = BackendCall::Sure,
                  .sets = "language"});
}

void PlayerRegistration::UpdatePlayerDisplayname(const std::string& newDisplayname, bool firstSet,
                                                 bool updatePlayer, Callback<> onComplete,
                                                 Callback<const std::string&> onError) {
    backend.Send({.request = BackendEvents::edit_player_details(newDisplayname, firstSet),
                  .operation = "UpdatePlayerDisplayname",
                  .onSuccess =
                      [=, this](auto&) {
                          if (updatePlayer)
                              backend.playerLoad->UpdatePlayerDetails(onComplete);
                          else
                              onComplete();
                      },
                  .onError =
                      [=](auto& answer) {
                          MVDebug::Log(MaskedText(answer.Errors()), MVLogType::GS);
                          onError(answer.IsUnsent()                  ? ""
                                  : answer.IsLost()                  ? "lost"
                                  : answer.Errors().Has("NotUnique") ? "NotUnique"
                                  : answer.Errors().Has("Profanity") ? "Profanity"
                                                                     : "error");
                      },
                  .errorLog = MVLogType::NONE,
                  .kind = BackendCall::Wish,
                  .sets = "name"});
}

void PlayerRegistration::AddGameVersion(int gameversion) {
    backend.Send({.request = BackendEvents::add_game_version(gameversion), .operation = "AddGameVersion"});
}

std::string PlayerRegistration::DeviceKey() const { return "playerdevice_" + backend.GetMyPlayerGSID(); }

bool PlayerRegistration::ShouldDeviceBeAddedToGameSparks() const {
    return !backend.GetMyPlayerGSID().empty() &&
           (!Preferences::Has(DeviceKey()) || Preferences::GetText(DeviceKey()) != Device::Info().model);
}

void PlayerRegistration::MarkDeviceAsAddedToGameSparks() const {
    Preferences::SetText(DeviceKey(), Device::Info().model);
}

void PlayerRegistration::PossiblyAddPlayerDeviceToGameSparks() {
    if (!ShouldDeviceBeAddedToGameSparks()) return;
    const Device::Description& device = Device::Info();
    backend.Send({.request = BackendEvents::player_device_add(
                      device.model, Device::UniqueId(), device.name, device.operatingSystem, device.platform,
                      device.cpu, device.cpuCount, device.cpuMegahertz, device.memoryMegabytes, device.gpu,
                      device.gpuMegabytes),
                  .operation = "AddPlayerDevice",
                  .onSuccess = [this](auto&) { MarkDeviceAsAddedToGameSparks(); }});
}
