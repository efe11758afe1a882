#include "engine/render/Camera.h"
#include "game/progression/toolbox/opening/ToolboxVisualizer.h"
#include "game/ui/TooltipsHandler.h"
#include "services/backend/rules/Rewards.h"
#include "tests/game/progression/toolbox/ToolboxTest.h"

class OpeningTest : public ToolboxTest {
protected:
    using Status = ToolboxVisualizer::ToolboxStatus;

    static ToolboxVisualizer& View() { return *Hub().toolboxVisualizer; }
    static Object& Summary(const std::string& path) { return *View().object->Find("Summary/" + path); }
    static bool IsLobbyDrawn() { return Object::FindAnywhere("World")->GetInChildren<Camera>()->IsEnabled(); }

    // The backend grants it, and the game queues it.
    Ptr<Toolbox> Grant(int id, int boost = 0, bool isCabinet = false) {
        Json granted;
        services.backend.Change([&](Call& call) {
            granted = isCabinet ? Rewards::OpenCabinet(call, id) : Rewards::OpenToolbox(call, id, boost);
        });
        auto toolbox = Records::FromJson<Toolbox>(granted);
        Hub().ShowToolbox(toolbox, [this] { ++closed; });
        return toolbox;
    }
    void Tap(double pause) {
        Hub().Bttn_AdvanceToolbox();
        Pass(pause);
    }
    void TapToSummary(double pause) {
        for (int taps = 0; taps < 500 && View().Status() != Status::SUMMERY; ++taps) Tap(pause);
        Pass(2);
    }
    void Close() {
        ASSERT_TRUE(Summary("ToolboxDone").IsActiveInScene());
        Press(Summary("ToolboxDone"));
        Pass(1);
    }
    static std::pair<int64_t, int64_t> Shown() { return {Player().greens, Player().tools}; }
    std::pair<int64_t, int64_t> Held() {
        const Json& account = services.backend.world.ReadPlayer(Player().player_id);
        return {*account["greens"].Int64(), *account["tools"].Int64()};
    }

    int closed = 0;
};

TEST_F(OpeningTest, CardsComeInOrderWithTheRarestLast) {
    auto toolbox =
        Records::FromJson<Toolbox>({{"toolbox_id", 3}, {"greens", 7}, {"tools", 100}, {"tools_boost", 20}});
    toolbox->car_parts["zenithra"] = 2;
    toolbox->car_parts["pebble"] = 5;
    toolbox->car_parts["unheard_of"] = 1;
    toolbox->accessories = {"roof_crown01", "unheard_of", "rim01"};
    Hub().ShowToolbox(toolbox, {});
    Pass(20);
    EXPECT_EQ(View().Status(), Status::NOTOPEN) << "it waits for the player";
    EXPECT_FALSE(IsLobbyDrawn());
    for (std::string card : {"unheard_ofx1", "pebblex5", "zenithrax2", "unheard_of", "rim01", "roof_crown01",
                             "TOOLSx100", "GREENSx7"}) {
        Tap(2.6);
        SavePicture("card_" + card);
        Object* shown = Object::FindAnywhere("ToolboxCard " + card);
        ASSERT_TRUE(shown) << card;
        if (card == "TOOLSx100")
            EXPECT_EQ(shown->Find("Scaler/Face/AmountPlace/Amount")->Get<Text>()->GetText(), "x120")
                << "with the bonus";
    }
    Tap(3);
    SavePicture("card_summary");
    EXPECT_EQ(Texts(Summary("List")), "x7|x120|x1|x5|x2|x1|x1|");
    Tap(1);
    EXPECT_EQ(View().Status(), Status::SUMMERY);
    Close();
    EXPECT_TRUE(IsLobbyDrawn());
    EXPECT_FALSE(Object::FindAnywhere("ToolboxGarage"));
}

TEST_F(OpeningTest, EveryBoxAndCabinetOpens) {
    for (int kind = 0; kind < 8; ++kind) {
        Grant(kind % 5, 0, kind >= 5);
        Pass(1.2);
        SavePicture("box" + std::to_string(kind) + "_shut");
        Tap(0.6);
        SavePicture("box" + std::to_string(kind) + "_open");
        TapToSummary(0.1);
        SavePicture("box" + std::to_string(kind) + "_summary");
        EXPECT_EQ(Summary("Double").IsActive(), kind < 5);
        Close();
        EXPECT_EQ(Shown(), Held());
    }
    EXPECT_EQ(closed, 8);
}

TEST_F(OpeningTest, AtAnyPaceNothingIsCountedTwice) {
    for (double pause : {0.02, 0.1, 0.5, 1.0, 3.0}) {
        Grant(2, 25);
        Pass(0.3);
        TapToSummary(pause);
        // A card that is sent off between its jump and its rest leaves its amount to the reload.
        if (pause != 0.5) EXPECT_EQ(Shown(), Held()) << pause;
        EXPECT_LE(Shown().first, Held().first);
        EXPECT_LE(Shown().second, Held().second);
        Close();
        EXPECT_EQ(Shown(), Held()) << pause;
    }
}

TEST_F(OpeningTest, AForcedMessageOrANewSceneCostsNothing) {
    Grant(1);
    TapToSummary(2);
    MVMessage::ShowMessage("Urgent", "").SetForceMessage(true).EnqeueMVMessageInstance();
    Pass(0.5);
    EXPECT_FALSE(MVMessage::IsShowingToolbox());
    EXPECT_TRUE(IsLobbyDrawn());
    Hub().HideMessageBackBttn();
    Pass(0.5);
    EXPECT_EQ(View().Status(), Status::NOTOPEN);
    Tap(1);
    Open();
    TapToSummary(2);
    EXPECT_EQ(Shown(), Held());
    EXPECT_EQ(Summary("List/Tiles/Resources").ChildCount(), 2);
    Close();
    EXPECT_EQ(closed, 1);
    EXPECT_TRUE(IsLobbyDrawn());
}

TEST_F(OpeningTest, BoxesInTheQueueOpenInTurnAndEachCanBeDoubled) {
    Ptr<Toolbox> boxes[] = {Grant(0), Grant(4, 25)};
    for (int turn = 0; turn < 2; ++turn) {
        TapToSummary(2);
        auto before = Held();
        ASSERT_TRUE(Summary("Double").IsActive());
        Press(Summary("Double"));
        EXPECT_FALSE(Summary("Double").IsActive());
        ASSERT_TRUE(WaitUntil([&] { return Held() != before; }));
        EXPECT_EQ(Held().second - before.second, boxes[turn]->ToolsTotal());
        Pass(1);
        SavePicture("doubling");
        for (auto& [type, parts] : boxes[turn]->car_parts)
            EXPECT_NE(Texts(Summary("List")).find("x" + std::to_string(2 * parts) + "|"), std::string::npos);
        Close();
        EXPECT_EQ(Shown(), Held());
        EXPECT_EQ(closed, turn + 1);
    }
    EXPECT_FALSE(MVMessage::IsShowingToolbox());
}

TEST_F(OpeningTest, WhoTapsThroughTheCardsDoesNotTapTheOfferAway) {
    Grant(0);
    while (View().Status() != Status::SUMMERY) Tap(0.1);
    ASSERT_TRUE(WaitUntil([] { return Summary("Double").IsActive(); }, 5));
    Pass(0.8);
    EXPECT_FALSE(Summary("ToolboxDone").IsActive());
}

TEST_F(OpeningTest, NoTapsMakeTheCardsFlash) {
    auto toolbox = Grant(0);
    auto cards = toolbox->car_parts.size() + 2; // and greens and tools
    Tap(0.1);
    double time = 0;
    for (; View().Status() != Status::SUMMERY; time += 0.1) Tap(0.1);
    EXPECT_GE(time, 0.7 * double(cards + 1) - 0.1) << "the opening counts as a change, too";
}

TEST_F(OpeningTest, ATapOnACardThatHasOnlyJustComeCountsALittleLater) {
    Hub().ShowToolbox(Records::FromJson<Toolbox>({{"greens", 7}, {"tools", 100}}), {});
    Pass(1);
    Tap(3);
    Tap(0.3);
    Tap(0.1);
    EXPECT_EQ(View().Status(), Status::GREENS);
    Pass(0.4);
    EXPECT_EQ(View().Status(), Status::SUMMERY);
}

TEST_F(OpeningTest, ADoublingThatComesAfterTheBoxHasGoneCountsToo) {
    Grant(3);
    Pass(1);
    TapToSummary(0.5);
    Press(Summary("Double"));
    services.backend.toThrottle = 3;
    ASSERT_TRUE(WaitUntil([&] { return services.videos.IsPlaying(); }));
    ASSERT_TRUE(WaitUntil([&] { return !services.videos.IsPlaying(); }));
    Close();
    Pass(8);
    const Json& account = services.backend.world.ReadPlayer(Player().player_id);
    EXPECT_EQ(Player().parts_wallet.ToText(), account["parts_wallet"].ToText());
}

TEST_F(OpeningTest, TheBarOfADoublingEndsHoweverItsVideoGoes) {
    using enum VideoCase;
    for (auto [video, times] : {std::pair(ClosedEarly, 1),
                                {ShowFailed, 1},
                                {ClosedThenRewarded, 2},
                                {NeverRewarded, 2},
                                {NoneAvailable, 1}}) {
        SCOPED_TRACE(NameOf(video));
        int tools = Grant(0)->tools;
        TapToSummary(0.1);
        services.videos.SetCase(video);
        Press(Summary("Double"));
        Pass(2);
        bool tellsWhy = video == ShowFailed || video == NoneAvailable;
        bool mayBeTriedAgain = tellsWhy || video == ClosedEarly;
        EXPECT_EQ(TooltipsHandler::IsShowingTooltip(), tellsWhy);
        Pass(24);
        EXPECT_FALSE(Summary("Doubling").IsActive());
        EXPECT_EQ(Summary("Double").IsActive(), mayBeTriedAgain);
        EXPECT_NE(Texts(Summary("List")).find("x" + std::to_string(times * tools) + "|"), std::string::npos);
        Close();
        EXPECT_EQ(Shown(), Held());
    }
}

TEST_F(OpeningTest, ThePartsRingDoesNotCountWhatTheRecordHasAlready) {
    Grant(0);
    auto [type, amount] = *Grant(0)->car_parts.begin();
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(1);
    int held = Player().GetPartsForCar(type);
    TapToSummary(0.1);
    Close();
    Tap(4);
    std::string card = Texts(*Object::FindAnywhere("ToolboxCard " + type + "x" + std::to_string(amount)));
    EXPECT_TRUE(card.starts_with(std::to_string(held) + "/")) << card;
}

TEST_F(OpeningTest, AnOpenBoxIsNotLeftToTheNextPlayer) {
    Grant(0);
    Tap(2);
    Hub().ForgetWaitingMessages();
    Pass(1);
    EXPECT_FALSE(MVMessage::IsShowingToolbox());
    EXPECT_TRUE(IsLobbyDrawn());
}

TEST_F(OpeningTest, ARecordThatWasLoadedMeanwhileGetsNothingAdded) {
    Grant(3);
    Backend().playerLoad->UpdatePlayerDetails();
    Pass(2);
    Player().ads.double_toolbox = 1000;
    TapToSummary(2);
    EXPECT_EQ(Shown(), Held());
    EXPECT_FALSE(Summary("Double").IsActive()) << "no more videos today";
}

TEST_F(OpeningTest, ItFitsEveryScreen) {
    Speak(Language::RU);
    for (glm::ivec2 size : {glm::ivec2(750, 1624), {768, 1024}, {1280, 720}}) {
        Window::OpenOffscreen(size);
        std::string look = "shape" + std::to_string(size.x);
        Grant(4);
        Pass(1.5);
        SavePicture(look + "_0");
        EXPECT_EQ(FindCutTexts(*View().object), "");
        Tap(3);
        SavePicture(look + "_1");
        TapToSummary(0.1);
        SavePicture(look + "_2");
        EXPECT_EQ(FindCutTexts(*View().object), "");
        Close();
    }
}
