#include "game/data/collections/MVAccessoryManager.h"
#include "game/core/settings/GameVersionHelper.h"
#include <algorithm>

MVAccessoryManager::MVAccessoryManager()
    : VersionedCollection({"Accessories", "accessories_filename", "accessories.dat",
                           "serverfiles/accessories.json",
                           GameVersionHelper::GetVersionHelper().AccessoriesVersion}) {
    Load();
}

void MVAccessoryManager::SetAccessories(int newVersion,
                                        std::vector<MetadataCollectionAccessory> accessories) {
    if (!accessories.empty()) Set(newVersion, std::move(accessories));
}

const MetadataCollectionAccessory*
MVAccessoryManager::GetAccessoryByKey(const std::string& accessoryKey) const {
    auto found = std::ranges::find(content, accessoryKey, &MetadataCollectionAccessory::Key);
    return found == content.end() ? nullptr : &*found;
}
