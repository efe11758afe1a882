#include "game/backend/MVGetImage.h"
#include "engine/files/Files.h"
#include "game/social/friends/MVSocial.h"
#include "tests/game/PlayerTest.h"
#include <httplib.h>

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

TEST_F(MVGetImageTest, OldPicturesOfOthersGoFromDiskAndMemory) {
    SignIn();
    Player().facebook = "me";
    EXPECT_GT(Fetch("me"), 0);
    EXPECT_GT(Fetch("88"), 0);
    EXPECT_EQ(Files("mvfbotherimagecache"), 1u); // not the player's own
    auto address = [](int i) { return "https://pictures.example/" + std::to_string(i); };
    services.SetOffline(true);
    for (int i = 0; i < 205; ++i) {
        Fetch("88", address(i)); // from its file
        Frames(1);
    }
    Loop::Frame(121 * 3600); // they are kept for five days
    EXPECT_GT(Fetch("me"), 0);
    EXPECT_EQ(Files("mvfbotherimagecache"), 0u);
    EXPECT_GT(Fetch("88", address(5)), 0);
    EXPECT_EQ(Fetch("88", address(4)), 0);
    EXPECT_GT(Fetch("me"), 0);
}

TEST_F(MVGetImageTest, AHugeProfilePictureIsMadeSmaller) {
    SignIn();
    httplib::Server server;
    server.Get("/huge.png",
               [](auto&, auto& answer) { answer.set_content(Picture(4096, 2048).EncodePng(), "image/png"); });
    int port = server.bind_to_any_port("127.0.0.1");
    std::thread thread([&] { server.listen_after_bind(); });
    EXPECT_EQ(Fetch("88", "http://127.0.0.1:" + std::to_string(port) + "/huge.png"), 512);
    server.stop();
    thread.join();
}

TEST_F(MVGetImageTest, WebPicturesAreFetchedOnce) {
    SignIn();
    int pictures = 0;
    auto fetch = [&] {
        Images().GetCachedImageFromURL("pictures/driver.png", [&](auto& image) { pictures += bool(image); });
    };
    fetch();
    ASSERT_TRUE(WaitUntil([&] { return pictures == 1; }, 10));
    services.SetOffline(true);
    fetch();
    EXPECT_EQ(pictures, 2);
    EXPECT_EQ(Files("mvimagecache"), 1u);
}
