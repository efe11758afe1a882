#include "game/progression/toolbox/content/ToolboxContent.h"
#include "engine/scene/assets/Assets.h"
#include "engine/ui/canvas/Canvas.h"
#include "game/data/GenericReward.h"
#include "game/data/collections/MVToolboxManager.h"
#include "game/progression/toolbox/GenericRewardViewer.h"
#include "game/shop/buttons/ShopButtonBundle.h"
#include "tests/game/progression/toolbox/ToolboxTest.h"

class ToolboxContentTest : public ToolboxTest {
protected:
    static ToolboxContent& Panel() { return Hub().GetToolboxContent(); }
    static Object& Strip(const std::string& name) { return *Panel().object->Find(name); }
    static Object& Tile(int index) { return *Ref(Panel().GetSpawnedObject(index)); }
    static Object* Nested() { return Strip("Loot").Find("Content", true); }

    static Ptr<ToolboxContentAmount> Content(ToolboxContentType type) {
        auto content = Make<ToolboxContentAmount>();
        content->SetEmpty();
        content->contentType = type;
        content->toolboxName = "Name";
        return content;
    }
    void Show(const Ptr<ToolboxContentAmount>& content, Object* card = nullptr) {
        MVMessage::ShowMessage("", "")
            .SetShowMessageIcon(false)
            .SetToolboxContent(content, card)
            .SetButtomCenterAnchor(true)
            .SetYOffset(100)
            .AddOk()
            .SetForceMessage(true)
            .EnqeueMVMessageInstance();
        Pass(2);
    }
    Object& Put(const std::string& name) {
        Object& screen = Assets::Load<Template>("ui/screen")->Instantiate();
        return Assets::Load<Template>(name)->Instantiate(&screen);
    }
};

TEST_F(ToolboxContentTest, ADefinitionShowsItsRangesAndTheRarestFirst) {
    auto content = Content(ToolboxContentType::TOOLBOX);
    content->tools = MinMax(1000, 2500, -1);
    content->parts = {{}, MinMax(2, 1), {}, {}, MinMax(1, 4), {}};
    content->accessories = {MinMax(2, 5, 0)};
    Show(content);
    SavePicture("content_definition");
    EXPECT_EQ(Texts(*Panel().object), "Name|1,000 - 2,500|x3|x1|Legendary|x2|Uncommon|min. x2|x2-5|Common|");
    EXPECT_FALSE(Panel().GetSpawnedObject(3));
    Press(Tile(0));
    EXPECT_TRUE(Tooltip().starts_with("1 parts for a surprise car"));
}

TEST_F(ToolboxContentTest, EveryKindOfLootHasItsTile) {
    auto content = Content(ToolboxContentType::REWARD);
    content->greens = MinMax(50, -1);
    content->xp = MinMax(10, -1);
    content->fixedAccessory = {"unheard_of"};
    Show(content);
    EXPECT_EQ(Texts(*Panel().object), "Name|x2|x50|Greens|x10|");
    EXPECT_EQ(Strip("Loot/Ground/Viewport").GetRect().RightInset(), 90);

    Speak(Language::RU);
    content->extraText = Localized("tools_tooltip");
    content->tools = MinMax(12000, -1);
    content->toolboxes = {4};
    content->fixedAccessory = {"rim01", "roof_crown01"};
    content->fixedParts["zenithra"] = 4;
    content->specificUnicars = {Records::FromJson<BaseCarData>(Json::MakeObject())};
    content->specificUnicars[0]->UniqueCarKey = "voltic";
    content->workshopSlots = 3;
    Show(content);
    SavePicture("content_loot");
    EXPECT_EQ(FindCutTexts(Strip("Head")) + FindCutTexts(Strip("Cars")) + FindCutTexts(Strip("CarParts")),
              "");
    EXPECT_TRUE(Texts(Strip("Cars")).find("-1") == std::string::npos) << "the car has its type's stats";
    EXPECT_NE(Texts(Strip("Cars")).find("0/10|"), std::string::npos);
    EXPECT_TRUE(Texts(Strip("Loot")).starts_with("x7|"));
    EXPECT_EQ(Strip("Loot/Ground/Viewport").GetRect().RightInset(), 0);
    EXPECT_EQ(Texts(Strip("Ring")), "0/10|");
}

TEST_F(ToolboxContentTest, ACabinetOpensAPanelOfItsOwn) {
    auto content = Content(ToolboxContentType::OTHER);
    content->toolcabinets = {2, 2, 77};
    Show(content);
    Press(Tile(2));
    EXPECT_FALSE(Nested()) << "nothing is known of it";
    for (int tile : {0, 1}) {
        Press(Tile(tile));
        Pass(1);
        ASSERT_TRUE(Nested());
        EXPECT_TRUE(Texts(*Nested()).starts_with("Huge cabinet|"));
        EXPECT_NEAR(Nested()->Find("Arrow")->transform.Position().x, Tile(tile).transform.Position().x, 1);
        EXPECT_TRUE(Tile(tile).Get<Canvas>());
        EXPECT_FALSE(Tile(1 - tile).Get<Canvas>());
    }
    SavePicture("content_nested");
    ButtonHold& ok = *Hub().object->Find("MessageObj/Panel/Buttons/Button0")->Get<ButtonHold>();
    EXPECT_FALSE(ok.IsInteractable());
    Press(Tile(1));
    EXPECT_FALSE(Nested());
    EXPECT_FALSE(Tile(1).Get<Canvas>());
    EXPECT_TRUE(ok.IsInteractable());

    Press(Tile(0));
    Show(content);
    EXPECT_FALSE(Nested()) << "it goes with its message";
    EXPECT_FALSE(Strip("Dim").IsActive());
}

TEST_F(ToolboxContentTest, ABundleStandsUnderACopyOfItsCard) {
    auto& card = *Put("shop/bundle").Get<ShopButtonBundle>();

    Object& layout =
        Place(R"(<template><object name="Layout" size="0 0"><BundleLayout layout3DElement="Stage"/>
        <object name="Stage"><Layout3DElement/></object></object></template>)",
              &card.GetBttnTop());
    Ref stage(&layout.Child(0));
    stage->SetParent(nullptr);
    card.layoutInstance = layout.Get<BundleLayout>();
    card.titleText->SetText("Starter kit");
    card.SetXValue(2);
    auto content = Content(ToolboxContentType::BUNDLE);
    content->greens = MinMax(200, -1);
    content->toolcabinets = {0};
    content->fixedAccessory = {"rim01", "roof_crown01"};
    content->fixedParts["pebble"] = 4;
    content->fixedParts["zenithra"] = 2;
    Show(content, card.object);
    SavePicture("content_bundle");
    EXPECT_TRUE(Texts(*Panel().object).starts_with("Starter kit|2x Value|What's inside|200|"));
    Hub().HideMessageBackBttn();
    Pass(1);
    EXPECT_FALSE(Panel().object->Find("Bundle"));
    EXPECT_TRUE(stage);
    card.object->DestroyNow();
    EXPECT_FALSE(stage);
}

TEST_F(ToolboxContentTest, TheRewardIconNamesOnePartAndListsSeveral) {
    auto& icon = *Put("toolbox/reward").Get<GenericRewardViewer>();
    Object& plus = *icon.object->Find("Top/Plus");
    icon.SetToReward({.greens = 5, .xp = 10});
    EXPECT_FALSE(plus.IsActive());
    Press(*icon.object);
    EXPECT_EQ(Tooltip(), "5 greens|");

    icon.SetToReward({.greens = 5, .toolboxId = 1});
    EXPECT_TRUE(plus.IsActive());
    for (int round = 0; round < 2; ++round) {
        Press(*icon.object);
        Press(*icon.object);
        EXPECT_EQ(Messages().size(), 1u);
        EXPECT_TRUE(Texts(Strip("Loot")).starts_with("x2|"));
        EXPECT_TRUE(icon.Get<Canvas>());
        Hub().HideMessageBackBttn();
        Pass(0.5);
        EXPECT_FALSE(icon.Get<Canvas>());
    }

    icon.SetToReward({.unicarKey = "voltic"});
    icon.SetToReward({.accessoryKey = "unheard_of"});
    Pass(1);
    EXPECT_TRUE(icon.object->Find("Top/Unknown")->IsActive());
    EXPECT_FALSE(icon.object->Find("Top/Frame/Picture")->IsActive()) << "the car's picture came too late";
}
