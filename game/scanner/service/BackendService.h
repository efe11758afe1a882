#pragma once
#include "engine/files/Records.h"
#include "engine/net/Http.h"

struct GameSparksMetaSettings;
struct GameSparksMetaSettingsBackendServices;

// A web service of the game's own. Its address carries the key, and must stand in no log.
class BackendService {
protected:
    BackendService(const GameSparksMetaSettings& settings,
                   std::string GameSparksMetaSettingsBackendServices::* address);

    // Cancelled when it takes too long; without a value when there is no answer that can be read.
    template <class Response>
    Task<Response> Post(const std::string& query, const std::string& body,
                        const std::string& contentType) const {
        return Send(query, body, contentType).Map([](const std::string& text) -> std::optional<Response> {
            auto response = Records::FromJson<Response>(Json::Parse(text).value_or(Json()));
            return response ? std::optional(*response) : std::nullopt;
        });
    }

private:
    Task<std::string> Send(const std::string& query, const std::string& body,
                           const std::string& contentType) const;

    std::string BaseUrl, ApiKey; // empty until the settings have come
};
