#include "engine/core/text/Culture.h"
#include "engine/ui/canvas/Canvas.h"
#include "game/data/player/MVPlayerInventory.h"
#include "game/scanner/reveal/ShowACar.h"
#include "game/scanner/reveal/ShowScannedCar.h"
#include "game/shop/buying/ShopDeliveries.h"
#include "tests/game/shop/ShopTest.h"

using namespace std::string_literals;

class BuyingTest : public ShopTest {
protected:
    BuyingTest() {
        Grant("greens 900");
        Grant("tools 1800");
        OpenShop();
    }
    static int Held(const std::string& item) {
        return MVManagers::instance->mvPlayerinventory->playerInventory[item];
    }
    // Only a refusal is certain.
    void ExpectToBeTold(bool isRefused) {
        ASSERT_EQ(Messages().size(), size_t(isRefused));
        if (!isRefused) return;
        EXPECT_EQ(Messages()[0].message, Localized("could_not_make_purchase"));
        Answer(0);
        Pass(0.5);
    }
    void EmptyToolbox() {
        ASSERT_TRUE(WaitUntil(MVMessage::IsShowingToolbox, 5));
        for (int taps = 0; taps < 30 && !IsSeen("ToolboxDone"); ++taps) Tap("TapArea", 1.5);
        Pass(1);
        Tap("ToolboxDone", 1);
    }
};

TEST_F(BuyingTest, EachKindIsPaidAndDelivered) {
    Buy("tools_x500");
    ExpectBalance(950, 2500);
    Buy("greens_x50");
    ExpectBalance(1000, 1500);
    Buy("slots_x3");
    EXPECT_EQ(Player().slots, 3);
    Buy("rim02");
    EXPECT_EQ(Held("rim02"), 1);
    EXPECT_EQ(Card("rim02").GetTransform().LocalScale(), Vec3(1));
    ExpectBalance(670, 1500);
    Buy(Deal());
    EXPECT_EQ(Held(Deal()), 1);
    auto ring = [] { return Card(Parts()).object->Find("Top/Ring")->GetInChildren<Text>()->GetText(); };
    Grant("parts " + Parts() + " 5");
    EXPECT_TRUE(ring().starts_with("5/")) << ring();
    Buy(Parts());
    EXPECT_EQ(Player().GetPartsForCar(Parts()), 65);
    EXPECT_TRUE(ring().starts_with("65/")) << ring();
    EXPECT_TRUE(Card(Deal()).isPurchased && Card(Parts()).isPurchased);
    int greens = 670 - Offers().VirtualGoodsDailyList[0].greens;
    ExpectBalance(greens, 1500 - Offers().VirtualGoodsPartsList[0].tools);
    Buy("toolcabinet_0", 1);
    EmptyToolbox();
    Pass(4);
    ExpectBalance(Player().greens, Player().tools);
    EXPECT_GT(Player().tools, 1500 - Offers().VirtualGoodsPartsList[0].tools);
}

TEST_F(BuyingTest, ABundleIsBoughtByItsOwnKeyAndItsCarFollowsTheCabinet) {
    size_t cars = MVCarHandler::playerCarlist.size();
    Switches::Run("throttle 1");
    Buy("bundle_starter", 0.2);
    Press("slots_x5");
    EXPECT_TRUE(Messages().empty()) << "one thing at a time";
    Pass(2);
    EXPECT_TRUE(Card("bundle_starter").isPurchased);
    EXPECT_FALSE(ShowACar::IsShowingCar());
    EmptyToolbox();
    EXPECT_TRUE(ShowACar::IsShowingCar());
    EXPECT_FALSE(ShowACar::HasCarsInQueue());
    Pass(4);
    EXPECT_EQ(MVCarHandler::playerCarlist.size(), cars + 1);
    EXPECT_EQ(Player().slots, 0);
    ExpectBalance(Player().greens, Player().tools);
    SavePicture("reveal");
    Canvas& page = *Seen("ShopPage").Get<Canvas>();
    EXPECT_FALSE(page.IsEnabled());
    ShowACar::GetShowScannedCar().EndShowCar();
    Pass(3);
    SavePicture("after_reveal");
    EXPECT_TRUE(page.IsEnabled());
}

TEST_F(BuyingTest, ALoadBeforeTheCabinetOfABundleOpensCountsNothingTwice) {
    Buy("bundle_starter", 1);
    Backend().playerLoad->UpdatePlayerDetails();
    ASSERT_TRUE(WaitUntil(MVMessage::IsShowingToolbox, 5));
    for (int taps = 0; taps < 30 && !IsSeen("ToolboxDone"); ++taps) Tap("TapArea", 2.5);
    ExpectBalance(Player().greens, Player().tools);
}

TEST_F(BuyingTest, TheCarsOfABundleComeOnceAfterItsLastCabinet) {
    Bundle bundle;
    bundle.key = "gone";
    for (int id : {0, 1})
        bundle.tool_cabinet_values.push_back(Make<Toolbox>(Toolbox{{}, {}, id, false, true, 0, 10, {}}));
    bundle.unicars_values = {Win("pebble")};
    Shop().deliveries->OnBuyBundle(bundle);
    EmptyToolbox();
    EXPECT_FALSE(ShowACar::IsShowingCar());
    EmptyToolbox();
    EXPECT_TRUE(ShowACar::IsShowingCar());
    EXPECT_FALSE(ShowACar::HasCarsInQueue());
}

TEST_F(BuyingTest, WhateverGoesWrongItIsPaidOnceAndGotOnceOrNeither) {
    int greens = 1000, tools = 2000;
    for (auto [mishap, isBought] : {std::pair("refuse Broken", false),
                                    {"lose 1", true},
                                    {"lose 1 answers", true},
                                    {"throttle 2", true}}) {
        SCOPED_TRACE(mishap);
        Switches::Run(mishap);
        Buy("tools_x500", 0.2);
        if (Shop().IsLoading()) Press("slots_x1");
        ExpectToBeTold(mishap == "refuse Broken"s);
        Pass(36);
        EXPECT_FALSE(Shop().IsLoading());
        if (isBought) greens -= 50, tools += 500;
        ExpectBalance(greens, tools);
    }
    for (auto [mishap, isBought] :
         {std::pair("refuse Broken", false), {"lose 1", true}, {"lose 1 answers", true}}) {
        SCOPED_TRACE(mishap);
        Switches::Run(mishap);
        Buy(Deal(), 36);
        ExpectToBeTold(!isBought);
        EXPECT_EQ(Card(Deal()).isPurchased, isBought);
        EXPECT_EQ(Card(Deal()).object->SiblingIndex(), 4);
        EXPECT_EQ(Held(Deal()), int(isBought));
    }
    ExpectBalance(greens - Offers().VirtualGoodsDailyList[0].greens, tools);
}

TEST_F(BuyingTest, ABundleWhoseCarHasNoPlaceLeadsToMoreRoom) {
    Grant("slots -10");
    Buy("bundle_starter", 1);
    EXPECT_EQ(Messages().at(0).headline, Culture::Current().ToUpper(Localized("garage_message")));
    Answer(0);
    Pass(2);
    EXPECT_TRUE(IsInView("slots_x1"));
}

TEST_F(BuyingTest, WithoutAConnectionNothingIsSent) {
    Switches::Run("offline");
    Pass(1);
    Buy("tools_x500", 1);
    Buy(Deal(), 1);
    EXPECT_FALSE(Shop().IsLoading() || Card(Deal()).isPurchased);
    Switches::Run("online");
    Pass(10);
    ExpectBalance(1000, 2000);
}
