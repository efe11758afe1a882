#pragma once
#include "engine/core/Event.h"
#include "engine/core/WhileAlive.h"
#include "engine/scene/Component.h"
#include "game/ui/MVMessageInstance.h"

class CanvasGroup;
class MVShopAds;
class ScrollView;
class ShopButton;
class ShopCatalogue;
class ShopDeliveries;
class ShopLoader;
class ShopStage;
enum class RessourcesIcons;

// The shop: one screen for the whole run, which slides in over whatever scene there is. What it says to
// players who lack something stands in InsufficientFunds.cpp.
class MVShop : public Component {
public:
    using Action = std::function<void()>;

    // A price that the player cannot pay.
    struct FundAmount {
        int price = 0;
        RessourcesToShow ressource = RessourcesToShow::NONE;

        // Places in the garage are missing whatever the player has.
        int MissingAmount() const;
    };

    static inline Ref<MVShop> instance;

    Event<> onClosed;

    // Also while it slides out.
    static bool IsShopActive();
    // onShow runs once the offers are laid out. The essentials are what helps a player who is short of
    // something.
    static void ShowMVShop(const std::string& showShopFrom, Action onShow = {}, Action onHide = {},
                           bool shouldOnlyShowEssentials = false);
    void HideMVShop();
    bool IsOpen() const { return isOpen; }
    // For a change of scene or player: onHide does not run.
    void Close();
    void ForgetPlayer();

    // Tells what is missing, and offers to get more. onWait: the player goes on without, or is back.
    static void ShowInsufficientFunds(const std::string& showShopFrom, int price, RessourcesToShow fundType,
                                      const Action& onWait = {});
    static void ShowInsufficientFunds(const std::string& showShopFrom, FundAmount fundAmount,
                                      const Action& onWait = {});
    // Leads to a pack that covers it, without asking.
    static void ShowShopInsufficientFunds(const std::string& showShopFrom, FundAmount fundAmount,
                                          const Action& onWait = {});
    void MoveToShopButton(ShopButton& target, bool popButton, float moveTime);
    // Which prices the player can't pay.
    static void UpdateRedTextStatic();

    // On the shop's little stage, while the player looks at what a cabinet holds.
    static void ShowToolbox(int toolboxID);
    static void HideToolbox();
    // A 3D card for so many greens or tools; it is the caller's to place and to remove.
    static Object& SpawnObjCustom(RessourcesIcons ressource, const std::string& amount);

    // A purchase is under way.
    bool IsLoading() const;
    void EnableLoadingScreen();
    void DisableLoadingScreen();
    void IgnoreTouchesFor(float seconds);

    Ref<ShopCatalogue> catalogue;
    Ref<ShopDeliveries> deliveries;
    Ref<ShopStage> stage;
    Ref<MVShopAds> shopAds;

    void OnCreated() override;
    void OnStarted() override;

private:
    Routine StartUpIE();
    void ShowOffers(Action onShow, bool shouldOnlyShowEssentials);
    Routine RenewOffersIE(bool haveCome, Action renew);
    void MoveShop(bool set);
    void MoveToPack(FundAmount fundAmount, int delay);

    bool isOpen = false;
    Action onHideShopAction;
    Latest offers;
    RoutineHandle renewOffers;

    Ref<Object> shopShopGameObject, _shopRecttransform;
    Ref<CanvasGroup> _backgroundCanvasGroup;
    Ref<ScrollView> scrollRect;
    Ref<ShopLoader> shopLoader;
    Ref<Object> touchGuard; // takes all touches, which else would reach the scene under the shop

    SCENE_FIELDS(catalogue, deliveries, stage, shopShopGameObject, _shopRecttransform, _backgroundCanvasGroup,
                 scrollRect, shopAds, shopLoader, touchGuard)
    SCENE_OPERATIONS(HideMVShop)
};
