#pragma once
#include "engine/scene/Component.h"
#include "game/shop/catalogue/ShopPrices.h"
#include "services/backend/BackendSdk.h"

class ShopCatalogue;
class ShopDeliveries;

// What the player has said yes to goes to the backend, if there is a connection and enough to pay with.
class ShopPurchases : public Component {
public:
    void BuyVirtualGood(const std::string& shortCode);
    void BuyDailyDeal(const std::string& key);
    void BuyDailyParts(const std::string& uni_key);
    void BuyBundle(const std::string& key);

    // Both tell the player.
    void TellNotBought() { OnNotBought(BackendAnswer(Json())); }
    void OnNotBought(const BackendAnswer& answer);

private:
    // When it is false, the player has been told what is lacking.
    static bool CheckFunds(ShopPrices::Costs costs);
    // Its card counts as bought from now on, so that it is not bought twice.
    bool TakeDailyOffer(const std::string& key, const VirtualGoodMorvith* offer);
    void OnDailyOfferFailed(const std::string& key, const BackendAnswer& answer);

    Ref<ShopCatalogue> catalogue;
    Ref<ShopDeliveries> deliveries;

    SCENE_FIELDS(catalogue, deliveries)
};
