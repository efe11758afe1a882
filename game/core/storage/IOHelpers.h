#pragma once
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "engine/scene/assets/Asset.h"
#include "game/core/storage/JsonHelper.h"

class Texture;

// The game's own forms of files in the persistent data folder. Nothing fails loudly: what cannot be read is
// none, what cannot be written is false. A "pref setting" is a preference that names the present file.
namespace IOHelpers {

// Base of the data files that come in versions.
struct SaveVersion {
    int Version = 0;

    FIELDS(Version)
};

std::optional<std::string> ReadEncryptedTextFile(const std::string& fileName);
// From an encrypted text file.
template <class T> Ptr<T> ReadJsonObject(const std::string& fileName) {
    return JsonHelper::SafeDeserializeObject<T>(ReadEncryptedTextFile(fileName).value_or(""));
}
template <class T> Ptr<T> ReadJsonObjectByPrefSetting(const std::string& prefsKey) {
    return ReadJsonObject<T>(Preferences::GetText(prefsKey));
}

// PNG or JPEG; none when it is neither.
AssetPtr<Texture> DecodeTexture(const std::string& bytes);
AssetPtr<Texture> ReadTextureByPrefSetting(const std::string& prefsKey);

// Beside the frames, and so false only for a refused name or an empty text, which is never written.
bool WriteEncryptedTextFile(const std::string& fileName, const std::string& content);
// Encrypted too.
bool WriteTextFileByPrefSetting(const std::string& prefsKey, const std::string& fileName,
                                const std::string& content);
// As it is, and at once: the preference changes only when the file is written.
bool WriteBinaryFileByPrefSetting(const std::string& prefsKey, const std::string& fileName,
                                  const std::string& bytes);

void DeleteFilesOlderThanHours(const std::string& subFolder, const std::string& searchPattern,
                               Files::Depth searchOption, int hours);

// "unicars.dat" is "unicars_live.dat" or "unicars_preview.dat", after the backend in use.
std::string GetEnvironmentSpecificFilename(const std::string& baseFilenameWithExtension);

}
