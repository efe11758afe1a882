#include "game/backend/MVGetImage.h"
#include "engine/files/Files.h"
#include "game/social/MVSocial.h"
#include "tests/game/PlayerTest.h"

class MVGetImageTest : public PlayerTest {
protected:
    MVGetImage& Images() { return *MVManagers::instance->mvGetImage; }

    // The picture's width, 0 for none, -1 when nothing came.
    int Fetch(const std::string& socialId, const std::string& url = "") {
        int width = -1;
        Images().GetFBImage(socialId, url, [&](auto& image) { width = image ? image->Width() : 0; });
        WaitUntil([&] { return width >= 0; }, 10);
        return width;
    }
    static size_t Files(const char* folder) { return Files::List(folder, "*.png").size(); }
};

TEST_F(MVGetImageTest, PicturesOfOthersAreKeptFriendsApart) {
    SignIn();
    Pass(1);
    auto friendly = Make<FriendPlayer>();
    friendly->facebook = "77";
    MVSocial::friendList = {friendly};
    EXPECT_GT(Fetch("77"), 0);
    EXPECT_GT(Fetch("88"), 0);
    EXPECT_EQ(Files("mvfbfriendimagecache"), 1u);
    EXPECT_EQ(Files("mvfbotherimagecache"), 1u);
    services.SetOffline(true);
    EXPECT_GT(Fetch("88", "https://pictures.example/a-new-address"), 0);
    EXPECT_EQ(Fetch("99"), 0);
    services.SetOffline(false);
    EXPECT_GE(Fetch("../../configuration"), 0);
    EXPECT_EQ(Files("mvfbotherimagecache"), 1u); // such an id names no file
}
