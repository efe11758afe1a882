#include "game/shop/buying/ShopPurchases.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/ShopRequests.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/shop/buttons/ShopButton.h"
#include "game/shop/buying/ShopDeliveries.h"
#include "game/shop/catalogue/ShopCatalogue.h"
#include "game/ui/message/RequestProblem.h"

REGISTER_COMPONENT(ShopPurchases);

static ShopRequests& Till() { return *MVManagers::Backend().shop; }

bool ShopPurchases::CheckFunds(ShopPrices::Costs costs) {
    if (ShopPrices::CanBuy(costs)) return true;
    MVShop::ShowInsufficientFunds("", ShopPrices::GetCost(costs));
    return false;
}

void ShopPurchases::BuyVirtualGood(const std::string& shortCode) {
    MVShop& shop = *MVShop::instance;
    if (shop.IsLoading() || !MVManagers::Backend().IsConnectedOrTell()) return;
    const VirtualGood* good = Till().GetVirtualGood(shortCode);
    if (!good || good->type != "VGOOD" || !CheckFunds(good->currencyCosts)) return;
    shop.EnableLoadingScreen();
    Till().BuyVirtualGood(shortCode, 1, WhileAlive(this, &ShopPurchases::OnNotBought));
}

void ShopPurchases::BuyBundle(const std::string& key) {
    MVShop& shop = *MVShop::instance;
    if (shop.IsLoading() || !MVManagers::Backend().IsConnectedOrTell()) return;
    shop.EnableLoadingScreen();
    auto buy = [=, this] {
        MVShop::instance->DisableLoadingScreen();
        BuyVirtualGood(key);
    };
    Till().CanBuyBundle(key, WhileAlive(this, buy), WhileAlive(this, &ShopPurchases::OnNotBought));
}

void ShopPurchases::OnNotBought(const BackendAnswer& answer) {
    MVShop::instance->DisableLoadingScreen();
    if (answer.Errors().Has("GarageIsFull")) return Car::AskExtentGarage({});
    RequestProblem::Tell(answer, Localized("not_bought"), Localized("could_not_make_purchase"));
}

void ShopPurchases::BuyDailyDeal(const std::string& key) {
    if (!TakeDailyOffer(key, Till().GetVirtualGoodsDaily(key))) return;
    Till().BuyDailyDeal(key, WhileAlive(deliveries.Get(), &ShopDeliveries::OnItemBuy),
                        WhileAlive(this, [=, this](auto& answer) { OnDailyOfferFailed(key, answer); }));
}

void ShopPurchases::BuyDailyParts(const std::string& uni_key) {
    if (!TakeDailyOffer(uni_key, Till().GetVirtualGoodsPart(uni_key))) return;
    Till().BuyDailyParts(uni_key, WhileAlive(deliveries.Get(), &ShopDeliveries::OnBuyDailyParts),
                         WhileAlive(this, [=, this](auto& answer) { OnDailyOfferFailed(uni_key, answer); }));
}

bool ShopPurchases::TakeDailyOffer(const std::string& key, const VirtualGoodMorvith* offer) {
    ShopButton* card = catalogue->FindCard(key);
    if (!offer) TellNotBought(); // the day has changed during the question
    if (!offer || !card || card->isPurchased) return false;
    if (!MVManagers::Backend().IsConnectedOrTell() || !CheckFunds(ShopPrices::CostsOf(*offer))) return false;
    card->SetPurchased();
    return true;
}

void ShopPurchases::OnDailyOfferFailed(const std::string& key, const BackendAnswer& answer) {
    OnNotBought(answer);
    catalogue->RebuildCard(key);
    Till().MarkAsOld(); // the backend may have other offers by now
}
