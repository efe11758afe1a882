#include "game/core/storage/CdnHelper.h"
#include "engine/core/threads/Background.h"
#include "engine/files/Guid.h"
#include "engine/files/Preferences.h"
#include "game/core/settings/Configuration.h"
#include "game/core/storage/EncryptionHelper.h"

void CdnHelper::ReplaceStoredFile(const std::string& prefKey, const std::string& text,
                                  std::function<void()> onStored) {
    std::string file = "mvcache_" + Guid::Random().ToText() + ".dat";
    auto write = [=, folder = Folders::Data(), passPhrase = Configuration::Get().encryptionPassPhrase] {
        return std::optional(Files::Write(file, EncryptionHelper::EncryptString(text, passPhrase), folder));
    };
    Background::Run(write).Then([=](const Task<bool>& written) {
        if (!written.HasValue() || !written.Value()) return;
        Files::Delete(Preferences::GetText(prefKey));
        Preferences::SetText(prefKey, file);
        onStored();
    });
}
