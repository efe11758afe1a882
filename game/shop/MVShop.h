#pragma once
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"

enum class RessourcesIcons;
struct Bundle;

// The shop's screen.
class MVShop : public Component {
public:
    static inline Ref<MVShop> instance;
    static bool IsShopActive() { return false; }
    static inline std::string ShowShopFrom; // what led the player there
    // The game doesn't have it yet, and says so.
    static void ShowMVShop(const std::string& source);

    // Tells that something is missing for the price. onWait: the player goes without.
    static void ShowInsufficientFunds(const std::string& shopKey, int price, RessourcesToShow ressource,
                                      const std::function<void()>& onWait = {});
    // Leads there without asking.
    static void ShowShopInsufficientFunds(const std::string& /*shopKey*/, int /*price*/, RessourcesToShow,
                                          const std::function<void()>& /*onWait*/ = {}) {}
    // Which prices the player can't pay.
    static void UpdateRedTextStatic() {}

    // On the shop's little stage, while the player looks at what a cabinet holds.
    static void ShowToolbox(int /*toolboxID*/) {}
    static void HideToolbox() {}
    // A 3D card for so many greens or tools; it is the caller's to place and to remove.
    static Object& SpawnObjCustom(RessourcesIcons ressource, const std::string& amount);

    void DisableLoadingScreen() {}
    // What was bought flies from its card to the counters, which then have it.
    void ShowGreensBuy(const std::string& shortCode, int amount);
    void ShowToolsBuy(const std::string& shortCode, int amount);
    void ShowSlotsBuy(const std::string& /*shortCode*/, int /*amount*/) {}
    void OnItemBuy(const std::string& /*key*/) {}
    void OnBuyBundle(const Bundle&) {}
};
