#pragma once
#include "engine/core/Ptr.h"
#include "engine/scene/Component.h"

class ShopCatalogue;
enum class RessourcesIcons;
struct Bundle;
struct Car;
struct ShopDelivery;
struct Toolbox;

// What was bought flies from its card to the counters, or is opened and revealed.
class ShopDeliveries : public Component {
public:
    void ShowGreensBuy(const std::string& shortCode, int addAmount);
    void ShowToolsBuy(const std::string& shortCode, int addAmount);
    void ShowSlotsBuy(const std::string& shortCode, int addAmount);
    void OnItemBuy(const std::string& key);
    void OnBuyDailyParts(const std::string& uni_key);
    void OnBuyBundle(const Bundle& bundle);
    void ForgetPlayer() { StopAll(); }

    void OnStarted() override;

private:
    void Deliver(const ShopDelivery& delivery);
    // Where flights start: the offer's card, or the list when it has none.
    Object* SourceOf(const std::string& key) const;
    void Fly(const std::string& key, RessourcesIcons type, int amount, float spread = 1,
             const std::string& item = "") const;
    Routine DeliverItemIE(std::string key);
    Routine OpenBundleIE(std::vector<Ptr<Toolbox>> cabinets, std::vector<Ptr<Car>> cars);

    Ref<ShopCatalogue> catalogue;

    SCENE_FIELDS(catalogue)
};
