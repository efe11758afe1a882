#include "tests/game/backend/BackendTest.h"

class SignInTest : public BackendTest {};

TEST_F(SignInTest, ANewDevice) {
    SignIn("Robin");
    EXPECT_EQ(Player().PlayerDisplayName(), "Robin");
    EXPECT_GT(Player().greens, 0);
}
