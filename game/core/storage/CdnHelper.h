#pragma once
#include "game/core/storage/DownloadHelper.h"

// Keeps files of the delivery service on the device, one for each preference key.
namespace CdnHelper {

// Makes the text the key's file and deletes the one before. When it cannot be written, all stays as it was,
// and nobody is told.
void ReplaceStoredFile(const std::string& prefKey, const std::string& text, std::function<void()> onStored);

// Fetches and stores a newer version. Nothing at all happens without one, or when that fails.
template <class T>
void CheckAndDownloadVersionableCdnJsonFile(int currentVersion, int newVersion, const std::string& cdnFolder,
                                            const std::string& newFilename, const std::string& prefKey,
                                            std::function<void(const Ptr<T>&)> onDownloadAndSave) {
    if (currentVersion >= newVersion) return;
    DownloadHelper::DownloadTextFromCdnOrUrlAsync(cdnFolder + newFilename)
        .Then([=](const Task<std::string>& task) {
            if (!task.HasValue()) return;
            auto record = JsonHelper::SafeDeserializeObject<T>(task.Value());
            if (record) ReplaceStoredFile(prefKey, task.Value(), [=] { onDownloadAndSave(record); });
        });
}

}
