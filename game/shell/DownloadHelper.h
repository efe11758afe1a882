#pragma once
#include "engine/net/Http.h"
#include "game/shell/JsonHelper.h"
#include "game/shell/LoadHelper.h"

// Downloads by an address, or by a path that is added to the file delivery's one. Whatever fails ends without
// a value, with a line in the log.
namespace DownloadHelper {

std::string PossiblyAddCdnBaseUrl(const std::string& url);

Task<std::string> DownloadTextFromCdnOrUrlAsync(const std::string& url,
                                                int timeoutSeconds = Http::DefaultLimit);
Task<std::string> DownloadBinaryFromCdnOrUrlAsync(const std::string& url);

template <class T> Task<Ptr<T>> DownloadJsonObjectFromCdnOrUrlAsync(const std::string& url) {
    return DownloadTextFromCdnOrUrlAsync(url).Map([](const std::string& text) {
        Ptr<T> record = JsonHelper::SafeDeserializeObject<T>(text);
        return record ? std::optional(record) : std::nullopt;
    });
}
template <class T> Task<Ptr<T>> DownloadBinaryObjectFromCdnOrUrlAsync(const std::string& url) {
    return DownloadBinaryFromCdnOrUrlAsync(url).Map([](const std::string& bytes) {
        Ptr<T> record = LoadHelper::CastBytesToObject<T>(bytes);
        return record ? std::optional(record) : std::nullopt;
    });
}

}
