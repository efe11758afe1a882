#include "game/core/storage/DownloadHelper.h"
#include "engine/files/Preferences.h"
#include "game/core/MVManagers.h"
#include "game/core/settings/GameVersionHelper.h"
#include "game/data/GameSparksMetaSettings.h"
#include <strings.h>

std::string DownloadHelper::PossiblyAddCdnBaseUrl(const std::string& url) {
    if (strncasecmp(url.c_str(), "http", 4) == 0) return url;
    auto settings = MVManagers::Settings();
    bool useDev = GameVersionHelper::GetVersionHelper().isDevelopment &&
                  Preferences::GetInt("liveBackendSettings", 1) != 1;
    auto environment = useDev ? settings->backend.dev_environment() : nullptr;
    if (!environment) environment = settings->backend.prod_environment();
    return environment ? Http::Join(environment->cdn_url, url) : url; // which cannot be downloaded
}

// Of an address only the file's name is logged: the rest may hold keys.
static std::string FileNameOf(const std::string& address) {
    std::string path = address.substr(0, address.find('?'));
    return path.substr(path.rfind('/') + 1);
}

static Task<std::string> WithFailuresLogged(const std::string& address, const Task<std::string>& download) {
    download.Then([name = FileNameOf(address)](const Task<std::string>& task) {
        if (task.HasValue()) return;
        std::string reason = (task.Code() ? "StatusCode=" : "Exception=") + task.Problem();
        MVDebug::Log("Download failed (" + name + "). " + reason, MVLogType::SAVELOAD, true);
    });
    return download;
}

Task<std::string> DownloadHelper::DownloadTextFromCdnOrUrlAsync(const std::string& url, int timeoutSeconds) {
    std::string address = PossiblyAddCdnBaseUrl(url);
    return WithFailuresLogged(address, Http::GetText(address, timeoutSeconds));
}

Task<std::string> DownloadHelper::DownloadBinaryFromCdnOrUrlAsync(const std::string& url) {
    std::string address = PossiblyAddCdnBaseUrl(url);
    return WithFailuresLogged(address, Http::GetBytes(address));
}

void DownloadHelper::DownladTextureFromCdnOrUrl(const std::string& imageUrl,
                                                std::function<void(AssetPtr<Texture>)> onComplete) {
    DownloadBinaryFromCdnOrUrlAsync(imageUrl).Then(
        [onComplete = std::move(onComplete)](const Task<std::string>& task) {
            onComplete(task.HasValue() ? IOHelpers::DecodeTexture(task.Value()) : nullptr);
        });
}
