#include "tests/TestSurroundings.h"
#include "engine/core/ErrorWatch.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/files/Folders.h"
#include "engine/files/PassingHome.h"
#include "engine/render/screen/Window.h"
#include "tests/game/GameStatics.h"
#include <cstdlib>
#include <gtest/gtest.h>
#include <optional>

// Every test starts alike, whatever ran before it: in a fresh home, in one culture, with the same chances, on
// a screen of the usual size.
class TestSurroundings : public testing::EmptyTestEventListener {
public:
    std::optional<ErrorWatch> errors;

private:
    void OnTestStart(const testing::TestInfo&) override {
        home.emplace();
        setenv("LC_ALL", "en", 1); // whatever the system speaks
        Folders::SetEnvironment("live");
        Culture::SetCurrent(Culture::Of("en"));
        Random::Seed(1);
        Window::OpenOffscreen();
        ResetGameStatics();
        errors.emplace();
    }

    void OnTestEnd(const testing::TestInfo& test) override {
        if (std::string faults = errors->Faults(); !faults.empty())
            ADD_FAILURE_AT(test.file(), test.line()) << test.test_suite_name() << "." << test.name() << ":\n"
                                                     << faults;
        errors.reset();
        home.reset();
    }

    void OnTestProgramEnd(const testing::UnitTest&) override { Window::Close(); } // and with it its threads

    std::optional<PassingHome> home;
};

static TestSurroundings* const surroundings = [] {
    auto* listener = new TestSurroundings;
    testing::UnitTest::GetInstance()->listeners().Append(listener);
    return listener;
}();

void ExpectError(const std::string& words) { surroundings->errors->Expect(words); }
