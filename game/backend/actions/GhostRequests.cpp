/*
 * Passes recordings of runs to and from a store that is reached by address. WantGhost turns an
 * upload address in a race result into onGhostWanted, whose argument is just what UploadGhostFile
 * needs to post the file. A download takes two steps: the backend is asked for an address by
 * upload ID, and the file is then fetched from there.
 */
#include "game/backend/actions/GhostRequests.h"
#include "engine/core/WhileAlive.h"
#include "engine/net/Http.h"
#include "game/backend/BackendCall.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/storage/DownloadHelper.h"

void GhostRequests::WantGhost(const char* raceType, const std::string& raceID, const Json& uploadURL) const {
    std::string url = uploadURL.Text().value_or("");
    if (!url.empty()) onGhostWanted.Raise({raceType, raceID, url});
}

void GhostRequests::UploadGhostFile(const std::string& bytes,
                                    const GhostUploadInformation& uploadInformation) {
    // A QUICK race with ID 12 gives "QUICK_12.dat".
    std::string name = uploadInformation.raceType + "_" + uploadInformation.raceID + ".dat";
    // The post ends after this method has returned, so isListed is worked out now and copied
    // instead of keeping the reference to uploadInformation.
    auto onEnd = WhileAlive(&backend, [this, isListed = uploadInformation.raceType == "NORMAL"](auto& task) {
        if (!task.HasValue()) MVDebug::Log(task.Problem(), MVLogType::GS, true);
        MVDebug::Log("Upload file complete.. ", MVLogType::GS);
        // Who leads races against this recording next, which the list knows only now.
        if (task.HasValue() && isListed && backend.myPlayer) backend.races->RenewList();
    });
    Http::PostForm(uploadInformation.uploadURL, {"file", name, "data", bytes}).Then(onEnd);
}

void GhostRequests::GetDownloadlinkForGhost(const std::string& downloadID,
                                            Callback<const std::string&> returnGhost, Callback<> onError) {
    if (downloadID.empty()) return MVDebug::Log("No ghost download ID!", MVLogType::GS, true);
    BackendRequest request("GetUploadedRequest");
    request.data = {{"uploadId", downloadID}};
    // Copies the callbacks and the ID, as both steps outlive this call. A failure in either step
    // ends in onError, and returnGhost runs only with a file in hand.
    auto onSuccess = [=](const BackendAnswer& answer) {
        std::string url = answer["url"].Text().value_or("");
        DownloadHelper::DownloadBinaryFromCdnOrUrlAsync(url).Then([=](auto& task) {
            if (task.HasValue()) {
                returnGhost(task.Value());
                return;
            }
            // Not by its address, which holds a key.
            MVDebug::Log("Error downloading ghost: " + downloadID, MVLogType::GS, true);
            onError();
        });
    };
    // Writes its own log entry with the errors masked, which is why the call below asks for no
    // error log.
    auto onRefused = [=](const BackendAnswer& answer) {
        MVDebug::Log("GetUploadedRequest " + MaskedText(answer.Errors()), MVLogType::GS);
        onError();
    };
    backend.Send({.request = std::move(request),
                  .operation = "GetDownloadlinkForGhost",
                  .onSuccess = onSuccess,
                  .onError = onRefused,
                  .errorLog = MVLogType::NONE});
}
