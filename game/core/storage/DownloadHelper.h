#pragma once
#include "engine/net/Http.h"
#include "game/core/storage/IOHelpers.h"
#include "game/core/storage/LoadHelper.h"

// Downloads by an address, or by a path that is added to the file delivery's one. Whatever fails ends without
// a value, with a line in the log.
namespace DownloadHelper {

std::string PossiblyAddCdnBaseUrl(const std::string& url);

Task<std::string> DownloadTextFromCdnOrUrlAsync(const std::string& url,
                                                int timeoutSeconds = Http::DefaultLimit);
Task<std::string> DownloadBinaryFromCdnOrUrlAsync(const std::string& url);

// None when that fails.
void DownladTextureFromCdnOrUrl(const std::string& imageUrl,
                                std::function<void(AssetPtr<Texture>)> onComplete);

template <class T> Task<Ptr<T>> DownloadBinaryObjectFromCdnOrUrlAsync(const std::string& url) {
    return DownloadBinaryFromCdnOrUrlAsync(url).Map([](const std::string& bytes) {
        Ptr<T> record = LoadHelper::CastBytesToObject<T>(bytes);
        return record ? std::optional(record) : std::nullopt;
    });
}

}
