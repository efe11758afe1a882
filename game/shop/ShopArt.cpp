#include "game/shop/ShopArt.h"
#include "engine/scene/assets/Assets.h"

REGISTER_ASSET(ShopArt);

AssetPtr<ShopArt> ShopArt::Get() { return Assets::Load<ShopArt>("shop_art"); }
