#include "game/backend/actions/VideoRequests.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Records.h"
#include "game/backend/BackendCall.h"
#include "game/backend/BackendEvents.h"
#include "game/backend/GSPlayer.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/Car.h"
#include "game/shell/localization/LocalizationManager.h"
#include "game/shop/MVShop.h"
#include "game/shop/MVShopAds.h"
#include "game/ui/MVMessage.h"

using Analysis = MVGameSparksAnalysis;

void VideoRequests::ViewAd(AdType adType, const std::string& video_id, const std::string& gamesparks_id,
                           Callback<> onComplete, Callback<> onError) {
    std::string name(NameOf(adType));
    backend.Send(
        {.request = BackendEvents::view_ad(Culture::Invariant().ToLower(name), video_id, gamesparks_id),
         .operation = "ViewAd",
         .onSuccess =
             [=, this](auto& answer) {
                 MVDebug::Log("LogEventRequest_view_ad return for " + name, MVLogType::GS);
                 Grant(adType, answer.ScriptData(), video_id, gamesparks_id);
                 if (auto ads = Records::FromJson<PlayerAds>(answer.ScriptData()["ads"]))
                     backend.myPlayer->ads = *ads;
                 onComplete();
                 Analysis::WatchedAd(video_id, name);
             },
         .onError =
             [=, this](auto&) {
                 MVMessage::ShowMessage(Localized("show_rewarded_video"), Localized("quickrace_error"))
                     .AddOk()
                     .SetForceMessage(true) // in a race, too
                     .EnqeueMVMessageInstance();
                 backend.playerLoad->UpdatePlayerDetails();
                 onError();
             }});
    MVDebug::Log("LogEventRequest_view_ad sent for" + name, MVLogType::GS);
}

void VideoRequests::Grant(AdType adType, const Json& data, const std::string& video_id,
                          const std::string& gamesparks_id) {
    GSPlayer& player = *backend.myPlayer;
    auto toolbox = Records::FromJson<Toolbox>(data["toolbox"]);
    switch (adType) {
    case AdType::SHOP_TOOLBOX:
        if (MVShop::instance) MVShop::instance->shopAds->OnRewardClaimed();
        if (!toolbox) return;
        Analysis::CreditPlayerToolbox(*toolbox, "free_toolbox");
        MVMessage::instance->ShowToolbox(toolbox, {});
        return Analysis::FreeToolboxFromAd(video_id);
    case AdType::DOUBLE_TOOLBOX:
        if (!toolbox) return;
        Analysis::CreditPlayerToolbox(*toolbox, "double_toolbox");
        MVMessage::instance->ShowDoubleToolbox(toolbox);
        return Analysis::DoubleToolboxFromAd(toolbox->toolbox_id);
    case AdType::SCANNER_RECHARGE:
        Analysis::ScannerRefillAd((1 - player.scannerSlots.current) *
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
