#include "game/ui/widgets/PlayerLevel.h"
#include "engine/ui/widgets/Image.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/colors/ColorHandler.h"
#include "game/ui/widgets/PlayerNameAndImage.h"
#include "tests/game/shell/lobby/LobbyTest.h"

class PlayerLevelTest : public LobbyTest {
protected:
    static constexpr float StepMarker = 44;
    const std::string badge = "UpperButtons/PlayerLevel/";

    PlayerLevel& Level() const { return *Part("UpperButtons/PlayerLevel").Get<PlayerLevel>(); }
    float Width() const { return Part(badge + "Track/Room/Way").GetRect().Size().x; }
    float Inset(const std::string& bar = "Fill") const {
        return Part(badge + "Track/Room/" + bar).GetRect().RightInset();
    }
    static bool Shines() { return Part("UpperButtons/PlayerLevel").Find("Highlight", true); }

    // Level 2 reaches from 100 to 200 XP, with a step in its middle.
    static Ptr<GSPlayer> PlayerWith(int xp) {
        auto player = Make<GSPlayer>();
        player->setFromGamesparks = true;
        player->displayName = "<b>Kim";
        player->driver_progression = Make<PlayerDriverProgressionLevel>();
        player->driver_progression->progression = {2, 100, 200, {{.step = 5}}};
        player->driver_progression->xp = xp;
        return player;
    }
};

TEST_F(PlayerLevelTest, TheBarLeadsToTheNextReward) {
    ExpectError("Player not set!");
    Level().SetToPlayer(PlayerWith(110));
    EXPECT_EQ(TextOf(badge + "Shield"), "2");
    EXPECT_EQ(TextOf(badge + "Next"), "3");
    EXPECT_EQ(TextOf(badge + "Track"), "10/100");
    EXPECT_NEAR(Inset(), (Width() - StepMarker) * 0.8f + StepMarker, 0.01);
    EXPECT_EQ(Part(badge + "Player/Name").Get<TextLabel>()->Characters().size(), 6u); // no tag is read
    Level().SetToPlayer(PlayerWith(150));
    EXPECT_NEAR(Part(badge + "Track/Room/Fill").GetRect().Size().x, 0, 0.01) << "on the way to a level";
    Level().SetToPlayer(PlayerWith(175));
    EXPECT_NEAR(Inset(), Width() * 0.5f, 0.01);
    EXPECT_FALSE(Shines());
    SavePicture("lobby_level_half");
    auto gaining = PlayerWith(150);
    gaining->driver_progression->goneOverOnePercent = true;
    Level().SetToPlayer(gaining);
    EXPECT_NEAR(Inset(), StepMarker, 0.01) << "its reward waits";

    auto rewarded = PlayerWith(110);
    rewarded->driver_progression->unclaimedLevelRewards = {{.step = 1}};
    Level().SetToPlayer(rewarded);
    EXPECT_EQ(TextOf(badge + "Shield"), "1");
    EXPECT_NEAR(Inset(), 0, 0.01);
    EXPECT_TRUE(Shines());
    Pass(0.5);
    SavePicture("lobby_level_ready");
    Level().SetToPlayer(Make<GSPlayer>()); // not loaded
    EXPECT_EQ(TextOf(badge + "Shield"), "1");

    MVManagers::Settings()->driver_progression.max_driver_progression_level = 2;
    Level().SetToPlayer(PlayerWith(200));
    EXPECT_EQ(TextOf(badge + "Next"), "MAX");
    EXPECT_TRUE(Shines());
    SavePicture("lobby_level_max");
}

TEST_F(PlayerLevelTest, ALowerTargetMeansThatTheLevelWasPassed) {
    Level().SetToPlayer(PlayerWith(190));
    Level().ChangeXPFromTo(0.8f, 0.2f, 0);
    Pass(0.4);
    EXPECT_NEAR(Inset("Gain"), 0, 0.01);
    EXPECT_NEAR(Inset(), Width() * 0.2f, 0.01);
    EXPECT_FALSE(Shines());
    Pass(1.3);
    EXPECT_NEAR(Inset(), 0, 0.01);
    EXPECT_TRUE(Shines());
    EXPECT_FALSE(Part(badge + "Track/Room/Gain").IsActive());
}

TEST_F(PlayerLevelTest, ALatePictureIsNotShownForAnotherPlayer) {
    Object& row =
        Place(R"(<template><object name="row" size="9 9"><Image/><PlayerNameAndImage _playerImage="row"/>
        </object></template>)");
    auto& widget = *row.Get<PlayerNameAndImage>();
    auto showsIconOf = [&](const BasePlayer& player) {
        return row.Get<Image>()->GetSprite() ==
               MVManagers::instance->colorHandler->GetPlayerIcon(player.player_id);
    };
    BasePlayer linked{.facebook = "77", .player_id = "a"}, plain{.player_id = "b"};
    widget.SetPlayerProfilePicture(linked);
    EXPECT_TRUE(showsIconOf(linked));
    widget.SetPlayerProfilePicture(plain);
    Pass(5);
    EXPECT_TRUE(showsIconOf(plain));
    widget.SetPlayerProfilePicture(linked);
    EXPECT_TRUE(WaitUntil([&] { return !showsIconOf(linked); }, 10));
}
