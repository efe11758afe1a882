#include "game/backend/actions/VideoRequests.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/data/player/GSPlayer.h"

using Analysis = MVGameSparksAnalysis;

void VideoRequests::ViewAd(AdType adType, const std::string& video_id, const std::string& gamesparks_id,
                           Callback<const Ptr<Toolbox>&> onComplete, OnFailed onError) {
    std::string name(NameOf(adType));
    auto onSuccess = [=, this](const BackendAnswer& answer) {
        const Json& data = answer.ScriptData();
        MVDebug::Log("LogEventRequest_view_ad return for " + name, MVLogType::GS);
        auto toolbox = Records::FromJson<Toolbox>(data["toolbox"]);
        Credit(adType, data, toolbox.Get(), video_id, gamesparks_id);
        if (auto ads = Records::FromJson<PlayerAds>(data["ads"])) backend.myPlayer->ads = *ads;
        onComplete(toolbox);
        Analysis::WatchedAd(video_id, name);
    };
    auto onRefused = [=, this](const BackendAnswer& answer) {
        onError(answer);
        backend.playerLoad->UpdatePlayerDetails();
    };
    backend.Send(
        {.request = BackendEvents::view_ad(Culture::Invariant().ToLower(name), video_id, gamesparks_id),
         .operation = "ViewAd",
         .onSuccess = onSuccess,
         .onError = onRefused,
         .kind = BackendCall::Earned});
    MVDebug::Log("LogEventRequest_view_ad sent for" + name, MVLogType::GS);
}

void VideoRequests::Credit(AdType adType, const Json& data, const Toolbox* toolbox,
                           const std::string& video_id, const std::string& gamesparks_id) {
    switch (adType) {
    case AdType::SHOP_TOOLBOX:
        if (!toolbox) return;
        Analysis::CreditPlayerToolbox(*toolbox, "free_toolbox");
        return Analysis::FreeToolboxFromAd(video_id);
    case AdType::DOUBLE_TOOLBOX:
        if (!toolbox) return;
        Analysis::CreditPlayerToolbox(*toolbox, "double_toolbox");
        return Analysis::DoubleToolboxFromAd(toolbox->toolbox_id);
    case AdType::SCANNER_RECHARGE:
        Analysis::ScannerRefillAd((1 - backend.myPlayer->scannerSlots.current) *
                                  backend.settings->scanner_slots.slot_charging_minutes);
        return backend.progression->OnGetScannerSlots(data["scanner"]["scanner_slots_object"]);
    case AdType::MISSION_RENEW:
        Analysis::MissionSkippedAd(gamesparks_id);
        return backend.playerLoad->UpdatePlayerDetails();
    case AdType::REMOVE_COOLDOWN:
        if (auto car = Car::GetCarFromID(gamesparks_id)) {
            Analysis::CarRemoveCooldownAd(gamesparks_id, car->GetCooldownMinutes());
            car->carData->cooldown = 0;
        }
        return;
    default:
        return;
    }
}
