#include "game/data/collections/CollectionRecords.h"

using Type = GameVehicleAccessoryType;

static constexpr std::pair<std::string_view, Type> words[] = {
    {"ACCESSORIES", Type::Accessory}, {"HOOD", Type::Hood},      {"BUMPERS", Type::Bumber},
    {"EXHAUSTS", Type::Exaust},       {"WHEELS", Type::Wheel},   {"SPOILERS", Type::Spoiler},
    {"STICKERS", Type::Sticker},      {"BUCKETS", Type::Bucket}, {"PLATES", Type::Plate},
};

Type GameVehicleAccessoryUtilities::MapGameSparksAccessoryTypeToBackendType(std::string_view word) {
    for (auto& [known, type] : words)
        if (known == word) return type;
    return Type::Unknown;
}

std::string GameVehicleAccessoryUtilities::MapGameVehicleAccessoryTypeToGameSparksType(Type type) {
    for (auto& [word, known] : words)
        if (known == type) return std::string(word);
    return "";
}

Type MetadataCollectionAccessory::GetBackendAccessoryType() const {
    return GameVehicleAccessoryUtilities::MapGameSparksAccessoryTypeToBackendType(Type);
}
