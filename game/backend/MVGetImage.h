#pragma once
#include "engine/core/time/DateTime.h"
#include "engine/render/pictures/Texture.h"
#include "engine/scene/Component.h"
#include "game/backend/Callback.h"

// Fetches pictures from the web, each as rarely as possible. The callback may run inside the call; it gets
// none when there is no picture.
class MVGetImage : public Component {
public:
    using OnImage = Callback<const AssetPtr<Texture>&>;

    // The profile picture of a social network's user. Without an address the network's own is taken.
    void GetFBImage(const std::string& socialId, const std::string& url, OnImage callback);
    void GetCachedImageFromURL(const std::string& url, OnImage callback, bool keepInMemory = false);

private:
    enum class MVGetImageType { Unknown, FacebookOther, FacebookMe };
    struct ImageMemoryCacheEntry {
        AssetPtr<::Texture> Texture;
        DateTime InsertedTime;
        MVGetImageType Type;
    };

    void FindProfilePicture(const std::string& socialId, bool isMine, const std::string& url,
                            const OnImage& callback);
    // True when the picture was there, and the callback has it.
    bool FindInMemory(const std::string& url, const OnImage& callback) const;
    void Keep(const std::string& url, const AssetPtr<Texture>& image, MVGetImageType type);
    // Made smaller where a side is too long, and kept in the file, if it has a name.
    using OnDownload = std::function<void(const AssetPtr<Texture>&, bool isStored)>;
    void Download(const std::string& url, int largestSide, const std::string& file, OnDownload callback);
    void CleanupImageCaches();

    std::unordered_map<std::string, ImageMemoryCacheEntry> urlImageMap;
    DateTime LastDiskCleanupCheckTime, LastMemoryCleanupCheckTime = DateTime::UtcNow();
};
