#include "game/scanner/screen/ScannerQuestions.h"
#include "engine/core/text/Culture.h"
#include "engine/core/threads/MainQueue.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/ProgressionRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/shop/MVShop.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/message/RequestProblem.h"
#include "services/Services.h"
#include "services/platform/DeviceCamera.h"
#include "services/platform/NativeHelpers.h"

static void Refill_Yes() {
    auto player = MVManagers::MyPlayer();
    int price = player->scannerSlots.GetRechargePrice();
    if (player->greens < price)
        return MVShop::ShowInsufficientFunds("camera", price, RessourcesToShow::GREENS,
                                             ScannerQuestions::Refill_Question);
    MVSoundManager::Play(&MVSoundManager::ss_PayGreens);
    MVManagers::Backend().progression->RechargeScannerSlots({}, RequestProblem::TellBriefly);
    MVResources::AddGreensToPlayer(-price);
}

static void Refill_Ad() { IronSourceInit::ShowRewardedVideoButtonClicked(AdType::SCANNER_RECHARGE, "", {}); }

void ScannerQuestions::Refill_Question() {
    auto player = MVManagers::MyPlayer();
    std::string price = MVResources::GetGreensString(player->scannerSlots.GetRechargePrice());
    bool hasVideo = player->ads.CanViewAd(AdType::SCANNER_RECHARGE) && IronSourceInit::CanShowVideo();
    std::string text = FillText(Localized("use_to_refill"), price);
    if (hasVideo) text += " " + Localized("video_refill");
    auto question = MVMessage::ShowQuestion(Localized("refill_scanner"), text);
    question.AddButton(price, Refill_Yes, ButtonStyle::NORMAL);
    if (hasVideo)
        question.AddButton(IronSourceInit::AdIconString + Localized("free"), Refill_Ad,
                           ButtonStyle::HIGHLIGHT);
    else
        question.AddButton(Localized("no"), {}, ButtonStyle::SMALL);
    question.SetMessageIcon(MessageIcons::BATTERY_RECHARGE).EnqeueMVMessageInstance();
}

static void CameraQuery() {
    using enum DeviceCamera::Permission;
    MVDebug::Log("Wait for camera query..", MVLogType::SCAN);
    MainQueue::After(150, [] {
        Services::DeviceCamera().RequestPermission([](DeviceCamera::Permission state) {
            if (state == Denied) Services::NativeHelpers().OpenAppSettings();
            MVDebug::Log((state == Granted ? "Permission granted." : "Permission state: ") +
                             std::string(NameOf(state)),
                         MVLogType::SCAN);
        });
    });
}

void ScannerQuestions::AskForPermission() {
    bool isBlocked = Services::DeviceCamera().GetPermission() == DeviceCamera::Permission::Denied;
    MVMessage::ShowQuestion(Localized("no_camera_available"),
                            Localized(isBlocked ? "no_camera_ios" : "no_camera_android"))
        .AddButton(Localized("give_permission"), CameraQuery, ButtonStyle::NORMAL)
        .AddButton(Localized("no"), {}, ButtonStyle::SMALL)
        .SetMessageIcon(MessageIcons::ALPHA)
        .EnqeueMVMessageInstance();
}

void ScannerQuestions::ShowHowToSpot(const AssetPtr<Sprite>& picture) {
    auto text = [](const char* key) { return Localized("camera", key); };
    MVMessage::ShowMessage(text("how_to_spot"), text("how_to_spot_text2"))
        .SetMessageIcon(MessageIcons::CAMERAPHONE)
        .SetBackBttnIcon(MVSceneloader::BTTNBACK_ICON::CHECK)
        .AddMessageContentImage(picture)
        .SetYOffset(50)
        .AddAdditionalHeader(text("what_can_be_scanned"), text("camera_info_text"), MessageIcons::CAMERA,
                             nullptr)
        .AddAdditionalHeader(text("anonymity"), text("anonymity_description"), MessageIcons::ANONYMITY,
                             nullptr)
        .EnqeueMVMessageInstance();
}
