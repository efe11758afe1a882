#include "game/core/storage/CdnHelper.h"
#include "engine/files/Guid.h"
#include "engine/files/Preferences.h"
#include "game/core/storage/IOHelpers.h"

bool CdnHelper::ReplaceStoredFile(const std::string& prefKey, const std::string& text) {
    std::string oldFile = Preferences::GetText(prefKey);
    std::string newFile = "mvcache_" + Guid::Random().ToText() + ".dat";
    if (!IOHelpers::WriteTextFileByPrefSetting(prefKey, newFile, text)) return false;
    Files::Delete(oldFile);
    return true;
}
