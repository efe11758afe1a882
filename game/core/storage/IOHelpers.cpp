#include "game/core/storage/IOHelpers.h"
#include "engine/render/pictures/Texture.h"
#include "game/core/settings/Configuration.h"
#include "game/core/storage/EncryptionHelper.h"

std::optional<std::string> IOHelpers::ReadEncryptedTextFile(const std::string& fileName) {
    auto content = Files::ReadText(fileName);
    if (!content || content->empty()) return {};
    return EncryptionHelper::DecryptString(*content, Configuration::Get().encryptionPassPhrase);
}

AssetPtr<Texture> IOHelpers::DecodeTexture(const std::string& bytes) {
    auto picture = bytes.empty() ? std::nullopt : Picture::Decode(bytes);
    return picture ? MakeAsset<Texture>(std::move(*picture)) : nullptr;
}

AssetPtr<Texture> IOHelpers::ReadTextureByPrefSetting(const std::string& prefsKey) {
    return DecodeTexture(Files::ReadBytes(Preferences::GetText(prefsKey)).value_or(""));
}

bool IOHelpers::WriteEncryptedTextFile(const std::string& fileName, const std::string& content) {
    if (content.empty()) return false;
    std::string text = EncryptionHelper::EncryptString(content, Configuration::Get().encryptionPassPhrase);
    // A development build stores the same ones at each start, which would keep a slow disk busy.
    return Files::ReadBytes(fileName) == text || Files::WriteAside(fileName, text);
}

bool IOHelpers::WriteTextFileByPrefSetting(const std::string& prefsKey, const std::string& fileName,
                                           const std::string& content) {
    if (!WriteEncryptedTextFile(fileName, content)) return false;
    Preferences::SetText(prefsKey, fileName);
    return true;
}

bool IOHelpers::WriteBinaryFileByPrefSetting(const std::string& prefsKey, const std::string& fileName,
                                             const std::string& bytes) {
    if (!Files::Write(fileName, bytes)) return false;
    Preferences::SetText(prefsKey, fileName);
    return true;
}

void IOHelpers::DeleteFilesOlderThanHours(const std::string& subFolder, const std::string& searchPattern,
                                          Files::Depth searchOption, int hours) {
    DateTime limit = DateTime::UtcNow() - TimeSpan::FromHours(hours);
    for (auto& name : Files::List(subFolder, searchPattern, searchOption)) {
        auto written = Files::WriteTime(name);
        if (written && *written < limit) Files::Delete(name);
    }
}

std::string IOHelpers::GetEnvironmentSpecificFilename(const std::string& baseFilenameWithExtension) {
    size_t dot = baseFilenameWithExtension.find('.');
    return baseFilenameWithExtension.substr(0, dot) + "_" + Folders::Environment() +
           baseFilenameWithExtension.substr(dot);
}
