#pragma once
#include "engine/core/math/Color.h"
#include "engine/scene/assets/Asset.h"
#include <functional>
#include <string>
#include <vector>

class BaseInventoryItem;
class Texture;
class TextureImage;

// How items and car types are named and coloured on cards, tiles and buttons.
namespace ItemLook {

std::string NameOf(const BaseInventoryItem& item);
// Rarities count from 0.
std::string RarityName(int rarity, bool colored = false);
const Color& RarityColor(int rarity);
// A lighter edge for a surface of that colour.
Color RimColor(const Color& color);
// The items of these keys that the game knows.
std::vector<const BaseInventoryItem*> RarestFirst(const std::vector<std::string>& keys);

// Takes a car's picture when it comes. A type that the player has never owned is only a silhouette.
std::function<void(const AssetPtr<Texture>&)> CarPicture(TextureImage& image, const std::string& uni_key,
                                                         const Color& silhouette);
// The same for the type's own picture, with the silhouette in its tag's colour.
void ShowCarType(TextureImage& image, const std::string& uni_key);

}
