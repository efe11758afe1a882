#include "game/scanner/MVSendPicture.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/text/Culture.h"
#include "engine/files/secrets/Crypto.h"
#include "engine/render/pictures/Photo.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/NewCarRequests.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/VehicleImageStoreRequest.h"
#include "game/data/player/GSPlayer.h"
#include "game/scanner/service/VehicleImageStoreService.h"
#include "game/scanner/service/VehicleScannerV2Service.h"
#include "game/ui/loading/MVSceneloader.h"
#include "services/Services.h"
#include "services/backend/BackendSdk.h"
#include "services/platform/DeviceCamera.h"

REGISTER_COMPONENT(MVSendPicture);

void MVSendPicture::OnStarted() {
    MVManagers::Backend().newCars->onPhoto.Add(this, SendPlatePictureToToStoreService);
}

void MVSendPicture::SendPlatePicture(const Picture& picture, DeviceOrientation orientation, OnCar OnComplete,
                                     OnProblem OnError) {
    constexpr int Quality = 50;
    MVDebug::Log("SendPlatePicture " + std::string(NameOf(orientation)), MVLogType::SCAN);
    BreakSendPicture = false;
    std::string jpeg =
        orientation == DeviceOrientation::Portrait
            ? picture.EncodeJpeg(Quality)
            : Photo::Turned(picture, orientation == DeviceOrientation::LandscapeRight).EncodeJpeg(Quality);
    auto request = PrepareImageStoreRequest(jpeg, picture.width, picture.height);
    VehicleScannerV2Service(*MVManagers::Settings())
        .CallServiceAsync(MVManagers::MyPlayer()->player_id, "", *request->PhotoBase64)
        .Then(WhileAlive(this, [=, this](auto& call) {
            if (!BreakSendPicture) OnRecognised(call, request, OnComplete, OnError);
        }));
}

Ptr<VehicleImageStoreRequest> MVSendPicture::PrepareImageStoreRequest(const std::string& jpeg, int width,
                                                                      int height) {
    auto player = MVManagers::MyPlayer();
    auto request = Make<VehicleImageStoreRequest>();
    request->PhotoBase64 = Crypto::ToBase64(jpeg);
    request->PhotoContentType = "image/jpeg";
    request->PhotoWidth = width;
    request->PhotoHeight = height;
    request->PlayerId = player->player_id;
    request->ScannerServiceCountry = "eu";
    if (!player->locationString.empty())
        request->ScannerServiceState = Culture::Invariant().ToLower(player->locationString);
    return request;
}

void MVSendPicture::OnRecognised(const Task<VehicleScannerV2Response>& call,
                                 const Ptr<VehicleImageStoreRequest>& request, const OnCar& OnComplete,
                                 const OnProblem& OnError) {
    auto fail = [&](const char* stored, const char* textKey, const char* analyticsKey) {
        SetPlatePictureError(request, stored);
        OnError(Localized(textKey), "", analyticsKey);
    };
    if (call.State() == TaskState::Cancelled) {
        MVDebug::Log("Scanner timeout.", MVLogType::SCAN, true);
        return fail("Scanner timeout", "scanner_error", "Scanner Timeout");
    }
    if (!call.HasValue()) {
        MVDebug::Log("Scanner error", MVLogType::SCAN, true);
        return fail("Unknown error", "scanner_error", "scanner_error");
    }
    request->ScannerServiceResponse = call.Value().ToJson().ToText();
    auto match = call.Value().GetBestMatch();
    if (!match) return fail("No plate found", "no_plate_found", "no_plate_found");

    request->LookupServiceLicensePlate = match->Plate;
    std::string color = match->ColorHex();
    MVDebug::Log("MATCH: " + match->Plate + " " + color + "\n" + match->Color + " " + color + " " +
                     match->Model + " " + match->Brand,
                 MVLogType::SCAN);
    MVManagers::Backend().newCars->AddCarToGameSparks(*match, request, color, OnComplete, OnError);
    MVSceneloader::instance->ShowBackButton(false);
}

void MVSendPicture::SetPlatePictureError(const Ptr<VehicleImageStoreRequest>& request,
                                         const std::string& error) {
    request->ErrorMessage = error;
    SendPlatePictureToToStoreService(request);
}

void MVSendPicture::SendPlatePictureToToStoreService(const Ptr<VehicleImageStoreRequest>& request) {
    auto player = MVManagers::MyPlayer();
    if (!Services::Backend().isPreview && !(player && player->player_debug.should_upload_images)) return;
    MVDebug::Log("SendPlatePictureToToStoreService now!", MVLogType::SCAN);
    VehicleImageStoreService(*MVManagers::Settings()).CallServiceAsync(*request).Then([](auto& call) {
        std::string result = "Call error";
        if (call.HasValue())
            result = (call.Value().IsSuccess ? "Success" : "Error") +
                     (", (RequestId=" + call.Value().RequestId + ")");
        MVDebug::Log("Image store service result=" + result);
    });
}
