#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Folders.h"
#include <cstdlib>
#include <gtest/gtest.h>

// No test fails now and then by bad luck.
class SameChances : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override { Random::Seed(1); }
};

// Every test program works in a fresh folder of its own, never in the player's, and in one culture.
class TestSurroundings : public testing::Environment {
    void SetUp() override {
        std::string name = testing::TempDir() + "kestrow-tests-XXXXXX";
        ASSERT_TRUE(mkdtemp(name.data()));
        Folders::SetHome(name);
        Culture::SetCurrent(Culture::Of("en"));
        testing::UnitTest::GetInstance()->listeners().Append(new SameChances);
    }
    void TearDown() override { std::filesystem::remove_all(Folders::Home()); }
};

static testing::Environment* const surroundings = testing::AddGlobalTestEnvironment(new TestSurroundings);
