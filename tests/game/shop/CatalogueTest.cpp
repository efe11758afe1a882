#include "engine/render/Camera.h"
#include "engine/ui/text/Text3D.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksAnalysis.h"
#include "game/shop/ShopArt.h"
#include "game/ui/items/AccessoryCard.h"
#include "game/visuals/stages/Layout3DElement.h"
#include "services/backend/rules/Shop.h"
#include "tests/game/shop/ShopTest.h"

using CatalogueTest = ShopTest;

static int Fetches() { return MVDebug::APIRequestDic["LogEventRequest_list_virtual_goods"]; }

TEST(ShopBundles, OneOfATypeIsChosen) {
    auto choose = [](int first, int second, const std::vector<std::string>& bought) {
        std::vector<Ptr<Bundle>> bundles;
        for (auto [key, type, priority] :
             {std::tuple("a", "sale", first), {"own", "", 0}, {"b", "sale", second}})
            bundles.push_back(
                Bundle::Read({{"key", key}, {"bundle_type", type}, {"type_priority", priority}}));
        std::string keys;
        for (auto& bundle : ShopCatalogue::ChooseBundles(bundles, bought)) keys += bundle->key + " ";
        return keys;
    };
    EXPECT_EQ(choose(5, 1, {}), "b own ");
    EXPECT_EQ(choose(1, 5, {}), "a own ");
    EXPECT_EQ(choose(1, 5, {"a"}), "b own ");
    EXPECT_EQ(choose(5, 1, {"b"}), "b own ");
}

TEST_F(CatalogueTest, OffersAreFetchedAgainOnlyWhenTheyAreOld) {
    EXPECT_EQ(Fetches(), 1);
    auto opensWithFetch = [&] {
        int before = Fetches();
        OpenShop();
        CloseShop();
        return Fetches() > before;
    };
    EXPECT_FALSE(opensWithFetch());
    Offers().lastShopUpdate -= 7200;
    Switches::Run("refuse Broken");
    EXPECT_TRUE(opensWithFetch());
    EXPECT_TRUE(opensWithFetch()) << "after an error";
    ++Player().driver_progression->progression.level;
    EXPECT_TRUE(opensWithFetch());
    EXPECT_FALSE(opensWithFetch());
}

TEST_F(CatalogueTest, ANewDayBringsNewCardsAndAnOldOneDoesNoHarm) {
    Grant("tools 2000");
    OpenShop();
    MVMessage::canShowPlayerMessages = false;
    std::string parts = Parts();
    Ref<ShopButton> old = &Card(Deal());
    EXPECT_EQ(Seen("daily_deal").Child(4).Get<ShopButton>(), old.Get());
    EXPECT_EQ(Seen("daily_deal").Child(6).GetInChildren<Text>()->GetText(), "Level 10");
    auto isOffered = [&] {
        bool found = false;
        services.backend.Change([&](Call& call) {
            found = FindBy(::Shop::ListGoods(call)["data"]["daily_parts"]["items"], "uni_key", parts);
        });
        return found;
    };
    while (isOffered()) Switches::Run("clock 1440");
    Buy(parts);
    MVMessage::instance->ForgetWaitingMessages();
    Pass(3);
    ExpectBalance(100, 2200);
    EXPECT_FALSE(old || Shop().catalogue->FindCard(parts));
    EXPECT_EQ(Seen("parts").Child(4).Get<ShopButton>(), &Card(Parts()));
    Buy(Parts());
    EXPECT_EQ(Player().GetPartsForCar(Parts()), 60);
    Press(Deal());
    Offers().VirtualGoodsDailyList.clear(); // another new day begins
    Answer(0);
    ASSERT_EQ(Messages().size(), 1u);
    EXPECT_EQ(Messages()[0].message, Localized("could_not_make_purchase"));
}

TEST_F(CatalogueTest, OddGoodsAndPricesAreShownSoundly) {
    Offers().VirtualGoodsList = {{"greens_x14000", "CURRENCY", "tall,greens,deal", "Heap", {5, 0}},
                                 {"tools_xmany", "VGOOD", "tools", "", {100, 250}},
                                 {"homeless", "VGOOD", "nowhere", "", {}}};
    Offers().VirtualGoodsDailyList.clear();
    ++Offers().CurrentShopTier.index;
    OpenShop();
    EXPECT_FALSE(IsSeen("daily_deal") || IsSeen("slots") || Shop().catalogue->FindCard("homeless"));
    ShopButton& heap = Card("greens_x14000");
    EXPECT_EQ(heap.object->Parent()->name, "greens");
    EXPECT_EQ(heap.prizeText->GetText(), "");
    EXPECT_TRUE(heap.GetValueX()->IsActive());
    Press("greens_x14000");
    EXPECT_EQ(Messages().at(0).message, Localized("could_not_make_purchase"));
    Tap("Back");

    EXPECT_FALSE(Shop().catalogue->FindPack(RessourcesToShow::TOOLS, 0));
    EXPECT_EQ(Card("tools_xmany").prizeText->GetText(), "<sprite index=10>100 <sprite index=11>250");
    EXPECT_EQ(Card("tools_xmany").prizeText->GetColor(), ShopArt::Get()->missingFundsRed);
    Buy("tools_xmany", 0.5);
    EXPECT_NE(Messages().at(0).message.find("<sprite index=11>50<"), std::string::npos) << "greens suffice";
    Grant("tools 50");
    EXPECT_EQ(Card("tools_xmany").prizeText->GetColor(), Color());
}

TEST_F(CatalogueTest, ABundleShowsItsBestOnAStageThatIsFilmedOnlyWhileItIsSeen) {
    EXPECT_FALSE(Shop().catalogue->FindCard("bundle_starter"));
    Offers().VirtualGoodBundles = {
        Bundle::Read(*Json::Parse(R"({"key": "bundle_starter", "layout_key": "lost",
        "items": ["rim01", "no_item", "roof_crown01"], "parts": [{"zenithra": 1000}, {"no_car": 5}, {"pebble": 3}],
        "background_color": "?", "tool_cabinets": [7, 1], "url_background": "pictures/driver.png"})"))};
    ExpectError("Could not find layout lost");
    OpenShop();
    Ref<Layout3DElement> stage = Seen("LayoutElement_bundle_starter").Get<Layout3DElement>();
    EXPECT_EQ(stage->accessoriesPositions[0]->Child(0).name, "5");
    EXPECT_EQ(stage->partsPositions[0]->GetInChildren<AccessoryCard>()->partsText->GetText(), "x3");
    EXPECT_EQ(Words("PartsTotal"), "1,008");
    EXPECT_FALSE(IsSeen("GreensTotal"));
    EXPECT_TRUE(WaitUntil([] { return Seen("Backdrop").Get<Image>()->IsEnabled(); }, 5));
    for (int i = 0; i < 2; ++i)
        Shop().catalogue->CreateDebugBundle(
            Bundle::Read({{"key", "bundle_starter"}, {"layout_key", "starter"}}));
    EXPECT_FALSE(Shop().catalogue->FindCard("bundle_starter1"));
    Press("bundle_starter2");
    Tap("Back");
    Press("toolcabinet_0");
    EXPECT_EQ(Shop().object->GetAllInChildren<Camera>().size(), 3u);
    Tap("Back");
    CloseShop();
    EXPECT_TRUE(Shop().object->GetAllInChildren<Camera>().empty());
    ASSERT_TRUE(stage);
    Shop().ForgetPlayer();
    Frames(2);
    EXPECT_FALSE(stage);
}

TEST_F(CatalogueTest, ThePromptLeadsToAPackAndBackToWhoAsked) {
    int waits = 0;
    auto ask = [&](int tools) {
        MVShop::ShowInsufficientFunds("levelup", tools, RessourcesToShow::TOOLS, [&] { ++waits; });
        Pass(0.5);
    };
    ask(800);
    EXPECT_NE(Messages().at(0).message.find("<sprite index=11>600<"), std::string::npos);
    Tap("Back");
    EXPECT_EQ(waits, 1);

    OpenShop();
    ask(800);
    Tap("Button0", 1);
    EXPECT_TRUE(IsInView("tools_x2000"));
    CloseShop();
    EXPECT_EQ(waits, 1) << "the shop was open already";

    ask(800);
    Tap("Button0", 1.5);
    EXPECT_EQ(Shop().catalogue->FindPack(RessourcesToShow::TOOLS, 600), &Card("tools_x2000"));
    EXPECT_TRUE(IsInView("tools_x2000"));
    EXPECT_EQ(MVGameSparksAnalysis::ShowShopFrom, "levelup");
    for (const char* extra :
         {"BundleShop_bundle_starter", "LayoutElement_bundle_starter", "daily_deal", "toolcabinet"})
        EXPECT_FALSE(IsSeen(extra)) << extra;
    EXPECT_EQ(waits, 1);
    Shop().HideMVShop();
    Shop().HideMVShop();
    EXPECT_EQ(waits, 2);

    OpenShop(); // while it still slides out
    EXPECT_TRUE(IsSeen("BundleShop_bundle_starter") && IsSeen("LayoutElement_bundle_starter"));
}

TEST_F(CatalogueTest, NoTextIsCutOnAnyScreen) {
    OnAllScreens([&](const std::string& name) {
        OpenShop();
        Pass(1);
        SavePicture("shop" + name);
        EXPECT_EQ(FindCutTexts(Seen("ShopPage")), "");
        Shop().MoveToShopButton(Card("greens_x50"), false, 0);
        Pass(0.2);
        SavePicture("packs" + name);
        EXPECT_EQ(FindCutTexts(Seen("ShopPage")), "");
        for (const char* key : {"bundle_starter", "toolcabinet_2"}) {
            Press(key);
            Pass(1);
            SavePicture(key + name);
            Tap("Back");
        }
        CloseShop();
    });
}
