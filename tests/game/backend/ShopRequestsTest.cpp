#include "game/backend/account/PlayerLoad.h"
#include "game/data/cars/MVCarHandler.h"
#include "tests/game/PlayerTest.h"

#include "game/backend/actions/ShopRequests.h"

class ShopRequestsTest : public PlayerTest {
protected:
    ShopRequestsTest() { SignIn(); }

    void Load(std::function<void(Json& data)> change = {}) {
        services.backend.onAnswer = [=](const BackendRequest& request, Json& answer) {
            if (change && request.data["eventKey"] == Json("list_virtual_goods"))
                change(answer["scriptData"]["data"]);
        };
        shop.GetShopInventory();
        Pass(1);
    }
    bool IsFresh() const { return shop.lastShopUpdate > 0; }

    ShopRequests& shop = *Backend().shop;
};

TEST_F(ShopRequestsTest, TheCheapestGoodsComeFirst) {
    Load([](Json& data) {
        data["virtualGoods"] = *Json::Parse(R"([{"shortCode": "d", "currencyCosts": {"greens": 5}},
            {"shortCode": "c", "currencyCosts": {"tools": 9}}, {"shortCode": "b"}, {"shortCode": "a"}])");
    });
    std::string codes;
    for (const VirtualGood& good : shop.VirtualGoodsList) codes += good.shortCode;
    EXPECT_EQ(codes, "abcd");
}

TEST_F(ShopRequestsTest, WhatDidNotComeIsAskedForAgain) {
    Load();
    EXPECT_TRUE(IsFresh());
    size_t bundles = shop.VirtualGoodBundles.size();
    EXPECT_GT(bundles, 0);
    Load([](Json& data) { data.Remove("bundles"); });
    EXPECT_FALSE(IsFresh());
    EXPECT_EQ(shop.VirtualGoodBundles.size(), bundles);
    Load();
    Switches::Run("refuse Nothing");
    Load();
    EXPECT_FALSE(IsFresh());
    EXPECT_TRUE(shop.VirtualGoodsList.empty());
}

TEST_F(ShopRequestsTest, OffersAreOldWithTheirDay) {
    Load();
    EXPECT_FALSE(shop.IsOld());
    Backend().SetServerTime(Backend().GetCurrentTime().ToEpoch() + DayLength);
    EXPECT_TRUE(shop.IsOld());
}

TEST_F(ShopRequestsTest, ABundlesCarArrivesWhenALoadTakesItOutFirst) {
    Load();
    services.backend.Change([](Call& call) { call.player["greens"] = 1000; });
    size_t cars = MVCarHandler::playerCarlist.size();
    shop.BuyVirtualGood("bundle_starter", 1, {});
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(2);
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), cars + 1);
}

TEST_F(ShopRequestsTest, ABundleIsOnlyForThoseWhoMayBuyIt) {
    Load();
    int allowed = 0, refused = 0;
    auto ask = [&] {
        shop.CanBuyBundle(shop.VirtualGoodBundles.at(0)->key, [&] { ++allowed; }, [&] { ++refused; });
        Pass(1);
    };
    services.backend.Change([](Call& call) { call.player["bundles_bought"] = Json::List{"bundle_starter"}; });
    ask();
    EXPECT_EQ(std::pair(allowed, refused), std::pair(0, 1));
    // The balance is left to the purchase, which tells how much is missing.
    services.backend.Change([](Call& call) {
        call.player["bundles_bought"] = Json::MakeList();
        call.player["greens"] = 0;
    });
    ask();
    EXPECT_EQ(allowed, 1);
}
