#include "game/backend/MVGetImage.h"
#include "engine/core/WhileAlive.h"
#include "engine/core/threads/Background.h"
#include "engine/files/Guid.h"
#include "engine/files/Preferences.h"
#include "engine/net/Http.h"
#include "engine/render/pictures/Photo.h"
#include "game/core/MVManagers.h"
#include "game/core/StringExtensions.h"
#include "game/core/settings/Configuration.h"
#include "game/core/storage/DownloadHelper.h"
#include "game/core/storage/IOHelpers.h"
#include "game/data/player/FriendLists.h"
#include "game/data/player/GSPlayer.h"
#include "services/Services.h"
#include "services/platform/SocialLogin.h"
#include <algorithm>

REGISTER_COMPONENT(MVGetImage);

static constexpr int FriendPictureHours = 336, OtherPictureHours = 120;
static constexpr size_t MostOtherPictures = 200;  // in memory
static constexpr int LargestProfilePicture = 512; // other players choose theirs, of any size
static const std::string ImageFolder = "mvimagecache", FriendFolder = "mvfbfriendimagecache",
                         OtherFolder = "mvfbotherimagecache";
// In the configuration, in place of an address: the one that the social login names.
static constexpr const char* HostOfLogin = "{socialLogin}";

static AssetPtr<Texture> Decode(const std::optional<std::string>& bytes) {
    auto picture = bytes ? Picture::Decode(*bytes) : std::nullopt;
    return picture ? MakeAsset<Texture>(std::move(*picture)) : nullptr;
}

// Empty when there is nobody to ask.
static std::string AddressOfPicture(const std::string& socialId, const char* type) {
    std::string host = Configuration::Get().profilePictureHost;
    if (host == HostOfLogin) host = Services::SocialLogin().PictureAddress();
    return host.empty() ? "" : Http::Join(host, Http::Encode(socialId) + "/picture?type=" + type);
}

// Ids come from other players' records: one that could name another file gets none.
static std::string FileOfPicture(const std::string& socialId) {
    bool isPlain = !socialId.empty() && std::ranges::all_of(socialId, [](char letter) {
        return isalnum(static_cast<unsigned char>(letter)) || letter == '_' || letter == '-';
    });
    if (!isPlain) return "";
    return (FriendLists::GetFriendFromFacebookID(socialId) ? FriendFolder : OtherFolder) + "/fb_" + socialId +
           ".png";
}

void MVGetImage::GetFBImage(const std::string& socialId, const std::string& url, OnImage callback) {
    auto player = MVManagers::MyPlayer();
    bool isMine = player && player->facebook == socialId;
    std::string address =
        StringExtensions::IsBlank(url) ? AddressOfPicture(socialId, isMine ? "large" : "square") : url;
    if (address.empty())
        callback(nullptr);
    else
        FindProfilePicture(socialId, isMine, address, callback);
    CleanupImageCaches();
}

void MVGetImage::FindProfilePicture(const std::string& socialId, bool isMine, const std::string& url,
                                    const OnImage& callback) {
    if (FindInMemory(url, callback)) return;
    MVGetImageType type = isMine ? MVGetImageType::FacebookMe : MVGetImageType::FacebookOther;
    std::string file = isMine ? "" : FileOfPicture(socialId);
    if (auto stored = file.empty() ? nullptr : Decode(Files::ReadBytes(file))) {
        Keep(url, stored, type);
        callback(stored);
        return;
    }
    Download(url, LargestProfilePicture, file, [=, this](const AssetPtr<Texture>& image, bool) {
        if (image) Keep(url, image, type);
        callback(image);
    });
}

void MVGetImage::GetCachedImageFromURL(const std::string& url, OnImage callback, bool keepInMemory) {
    if (FindInMemory(url, callback)) return;
    std::string key = StringExtensions::ToHash(url), storedName = Preferences::GetText(key);
    auto stored = storedName.empty() ? nullptr : Decode(Files::ReadBytes(ImageFolder + "/" + storedName));
    if (stored) {
        if (keepInMemory) Keep(url, stored, MVGetImageType::Unknown);
        callback(stored);
        return;
    }
    std::string name = Guid::Random().ToText() + ".png";
    auto onDownloaded = [=, this](const AssetPtr<Texture>& image, bool isStored) {
        if (image && keepInMemory) Keep(url, image, MVGetImageType::Unknown);
        if (isStored) Preferences::SetText(key, name);
        callback(image);
    };
    Download(url, Picture::LargestSide, ImageFolder + "/" + name, onDownloaded);
}

bool MVGetImage::FindInMemory(const std::string& url, const OnImage& callback) const {
    auto found = urlImageMap.find(url);
    if (found == urlImageMap.end()) return false;
    callback(found->second.Texture);
    return true;
}

void MVGetImage::Keep(const std::string& url, const AssetPtr<Texture>& image, MVGetImageType type) {
    urlImageMap[url] = {image, DateTime::UtcNow(), type};
}

struct DownloadedPicture {
    Picture picture;
    bool isStored;
};

static std::optional<DownloadedPicture> Prepare(const std::string& bytes, int largestSide,
                                                const std::string& file, Files::Folder folder) {
    auto picture = bytes.empty() ? std::nullopt : Picture::Decode(bytes);
    if (!picture) return {};
    if (int side = std::max(picture->width, picture->height); side > largestSide)
        picture = Photo::Shrunk(*picture, std::max(1, picture->width * largestSide / side),
                                std::max(1, picture->height * largestSide / side));
    bool isStored = !file.empty() && Files::Write(file, picture->EncodePng(), folder);
    return DownloadedPicture{std::move(*picture), isStored};
}

// The work of a large picture, and a slow disk, would hold up the frames.
void MVGetImage::Download(const std::string& url, int largestSide, const std::string& file,
                          OnDownload callback) {
    auto onPrepared = WhileAlive(this, [callback](const Task<DownloadedPicture>& task) {
        if (task.HasValue())
            callback(MakeAsset<Texture>(task.Value().picture), task.Value().isStored);
        else
            callback(nullptr, false);
    });
    DownloadHelper::DownloadBinaryFromCdnOrUrlAsync(url).Then([=](const Task<std::string>& task) {
        Background::Run([=, bytes = task.HasValue() ? task.Value() : "", folder = Folders::Data()] {
            return Prepare(bytes, largestSide, file, folder);
        }).Then(onPrepared);
    });
}

void MVGetImage::CleanupImageCaches() {
    DateTime now = DateTime::UtcNow();
    if (LastDiskCleanupCheckTime + TimeSpan::FromHours(24) < now) {
        IOHelpers::DeleteFilesOlderThanHours(FriendFolder, "*.png", Files::Depth::Top, FriendPictureHours);
        IOHelpers::DeleteFilesOlderThanHours(OtherFolder, "*.png", Files::Depth::Top, OtherPictureHours);
        LastDiskCleanupCheckTime = now;
    }
    if (LastMemoryCleanupCheckTime + TimeSpan::FromMinutes(5) >= now) return;
    LastMemoryCleanupCheckTime = now;
    std::vector<std::pair<DateTime, std::string>> others;
    for (auto& [url, entry] : urlImageMap)
        if (entry.Type == MVGetImageType::FacebookOther) others.emplace_back(entry.InsertedTime, url);
    std::ranges::sort(others);
    for (size_t i = 0; i + MostOtherPictures < others.size(); ++i) urlImageMap.erase(others[i].second);
}
