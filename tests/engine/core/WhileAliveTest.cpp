#include "engine/core/WhileAlive.h"
#include "engine/scene/Object.h"
#include "tests/EngineTest.h"

using WhileAliveTest = EngineTest;

TEST_F(WhileAliveTest, OnlyTheLatestAnswerOfALivingOwnerCounts) {
    Object& owner = Object::Create("asker");
    Latest latest;
    std::string heard;
    auto ask = [&] {
        return latest.Only(
            &owner, [&](const char* word) { heard += word; }, [&](const char*) { heard += "-"; });
    };
    auto first = ask(), second = ask();
    first("a");
    second("b");
    latest.Drop();
    second("c");
    auto third = ask();
    owner.DestroyNow();
    third("d");
    EXPECT_EQ(heard, "-b--");
}
