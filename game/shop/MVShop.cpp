#include "game/shop/MVShop.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/colors/ColorHandler.h"
#include "game/shop/MVShopAds.h"
#include "game/shop/ShopArt.h"
#include "game/shop/ShopStage.h"
#include "game/shop/buying/ShopDeliveries.h"
#include "game/shop/catalogue/ShopCatalogue.h"
#include "game/ui/IronSourceInit.h"
#include "game/ui/MVMessage.h"
#include "game/ui/MVResources.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/ui/loading/MVSceneloader.h"
#include "game/ui/loading/ShopLoader.h"

REGISTER_COMPONENT(MVShop);

static bool IsShopEnabled() { return MVManagers::Settings()->general_settings.enable_shop; }

void MVShop::OnCreated() {
    if (instance) return object->Destroy();
    instance = this;
    object->MakePersistent();
}

void MVShop::OnStarted() {
    MVManagers::Backend().playerLoad->onLoaded.Add(this, [this] { catalogue->FollowPlayer(); });
    MVSceneloader::instance->onSceneLoaded.Add(this, [this](SCENES) { Close(); });
    IronSourceInit::onRewardGranted.Add(this, [this](AdType type) {
        if (type == AdType::SHOP_TOOLBOX) shopAds->SetRewardedShopButton();
    });
    Start(StartUpIE());
}

// The cards are made ahead, so that the first opening need not wait for them.
Routine MVShop::StartUpIE() {
    co_await Seconds(1);
    co_await Until{MVManagers::IsPlayerLoaded};
    co_await Seconds(2);
    if (IsShopEnabled() && MVManagers::MyPlayer() && !isOpen) ShowOffers({}, false);
}

// --- Opening and closing

bool MVShop::IsShopActive() { return instance && instance->shopShopGameObject->IsActiveInScene(); }

void MVShop::ShowMVShop(const std::string& showShopFrom, Action onShow, Action onHide,
                        bool shouldOnlyShowEssentials) {
    if (!showShopFrom.empty()) {
        MVGameSparksAnalysis::ShowShopFrom = showShopFrom;
        MVDebug::Log("Show the shop from: " + showShopFrom);
    }
    MVShop& shop = *instance;
    shop.shopShopGameObject->SetActive(true);
    shop.shopShopGameObject->Get<Canvas>()->SetEnabled(true); // the end of a reveal may have passed it by
    shop.touchGuard->SetActive(false);
    shop.scrollRect->StopMovement();
    shop.scrollRect->Content()->GetRect().SetAnchoredPosition({0, 0});
    shop.catalogue->ShowBundleStages(true);
    shop.MoveShop(true);
    shop.shopAds->SetRewardedShopButton();
    shop.onHideShopAction = std::move(onHide);
    if (IsShopEnabled()) shop.ShowOffers(std::move(onShow), shouldOnlyShowEssentials);
}

void MVShop::ShowOffers(Action onShow, bool shouldOnlyShowEssentials) {
    Stop(renewOffers);
    auto onAnswer = offers.Only(this, [=, this](bool haveCome) {
        auto renew = [=, this] { ShowOffers(haveCome ? Action() : onShow, shouldOnlyShowEssentials); };
        renewOffers = Start(RenewOffersIE(haveCome, renew));
        if (!haveCome) return;
        catalogue->SetUpVirtualGoods(shouldOnlyShowEssentials);
        if (onShow) onShow();
    });
    MVGameSparksHandler& backend = MVManagers::Backend();
    // What the player bought yesterday may be on offer again.
    if (backend.shop->HasDayEnded()) backend.playerLoad->UpdatePlayerDetails();
    if (backend.shop->IsOld())
        backend.shop->GetShopInventory([=] { onAnswer(true); }, [=] { onAnswer(false); });
    else
        onAnswer(true);
}

// They may be lost on their way, and the day may end while the player stands in the shop.
Routine MVShop::RenewOffersIE(bool haveCome, Action renew) {
    MVGameSparksHandler& backend = MVManagers::Backend();
    bool isClockWrong = backend.shop->HasDayEnded(); // no newer offers would end that
    auto areOutdated = [&] {
        return !haveCome || backend.shop->VirtualGoodsList.empty() ||
               (!isClockWrong && backend.shop->HasDayEnded()) || !catalogue->ShowsCurrentTier();
    };
    do {
        co_await RealSeconds{2};
    } while (!isOpen || IsLoading() || MVMessage::IsShowingSomething() || !backend.IsOnlineAndConnected() ||
             !areOutdated());
    renew();
}

void MVShop::HideMVShop() {
    if (!isOpen) return;
    MoveShop(false);
    TooltipsHandler::HideTooltips();
    stage->ReleaseRenderTexture();
    onClosed.Raise();
    if (Action onHide = std::exchange(onHideShopAction, {})) onHide();
}

void MVShop::Close() {
    onHideShopAction = {};
    HideMVShop();
}

void MVShop::ForgetPlayer() {
    Close();
    offers.Drop();
    DisableLoadingScreen();
    deliveries->ForgetPlayer();
    catalogue->DropAll();
}

void MVShop::MoveShop(bool set) {
    isOpen = set;
    auto place = [this](float away) {
        _shopRecttransform->GetRect().SetAnchoredX(MVscreenresolutionHelper::LocalScreenWidth() * away);
        _backgroundCanvasGroup->SetAlpha(1 - away);
    };
    place(set ? 1 : 0);
    Tweens::Cancel(*_shopRecttransform);
    Tweens::Value(_shopRecttransform.Get(), set ? 1 : 0, set ? 0 : 1, 0.2f, place)
        .Delay(set ? 0.1f : 0)
        .With(Ease::QuadOut)
        .Unscaled()
        .OnComplete([this, set] {
            shopShopGameObject->SetActive(set);
            if (!set) catalogue->ShowBundleStages(false);
        });
    MVGameSparksAnalysis::FirebaseSetCurrentScreen(
        std::string(set ? "MVShop" : NameOf(MVSceneloader::instance->CurrentScene())));
}

// --- While something is bought

bool MVShop::IsLoading() const { return shopLoader->IsLoading(); }
void MVShop::EnableLoadingScreen() { shopLoader->SetLoading(true); }
void MVShop::DisableLoadingScreen() { shopLoader->SetLoading(false); }

void MVShop::IgnoreTouchesFor(float seconds) {
    touchGuard->SetActive(true);
    Tweens::Call(this, seconds, [this] { touchGuard->SetActive(false); });
}

// --- For other screens

void MVShop::UpdateRedTextStatic() {
    if (instance) instance->catalogue->UpdateRedText();
}

void MVShop::ShowToolbox(int toolboxID) {
    if (instance) instance->stage->ShowToolboxGraphics(toolboxID);
}

void MVShop::HideToolbox() {
    if (instance) instance->stage->Hide3DGraphicsAndCamera();
}

Object& MVShop::SpawnObjCustom(RessourcesIcons ressource, const std::string& amount) {
    AssetPtr<ShopArt> art = ShopArt::Get();
    const ColorHandler& colors = *MVManagers::instance->colorHandler;
    auto& card = *art->otherPrefab->Instantiate().Get<AccessoryCard>();
    if (ressource == RessourcesIcons::GREENS)
        card.SetToOther(art->greensSprites.at(0), colors.greensGreenColor, "", 0.75f, true);
    if (ressource == RessourcesIcons::TOOLS)
        card.SetToOther(art->toolsSprites.at(0), colors.toolsRedColor, "", 0.75f, true);
    card.SetOtherAmount("x" + amount);
    card.SetShopOnStart();
    return *card.object;
}
