#include "game/scanner/service/BackendService.h"
#include "game/data/GameSparksMetaSettings.h"

BackendService::BackendService(const GameSparksMetaSettings& settings,
                               std::string GameSparksMetaSettingsBackendServices::* address) {
    auto environment = settings.backend.environment();
    if (!environment) return;
    BaseUrl = environment->services.*address;
    ApiKey = environment->apiKey;
}

Task<std::string> BackendService::Send(const std::string& query, const std::string& body,
                                       const std::string& contentType) const {
    constexpr int Seconds = 10;
    if (!BaseUrl.empty())
        return Http::Post(BaseUrl + "?apikey=" + Http::Encode(ApiKey) + query, body, contentType, Seconds);
    Task<std::string> call;
    call.End(TaskState::Failed, {}, "the service has no address");
    return call;
}
