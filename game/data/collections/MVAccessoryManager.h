#pragma once
#include "game/data/collections/CollectionRecords.h"
#include "game/data/collections/VersionedCollection.h"

// What cars can be dressed with.
class MVAccessoryManager : public VersionedCollection<std::vector<MetadataCollectionAccessory>> {
public:
    MVAccessoryManager();

    void SetAccessories(int newVersion, std::vector<MetadataCollectionAccessory> accessories);
    const std::vector<MetadataCollectionAccessory>& Accessories() const { return content; }
    // None when it is unknown.
    const MetadataCollectionAccessory* GetAccessoryByKey(const std::string& accessoryKey) const;
};
