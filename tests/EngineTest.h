#pragma once
#include "engine/core/time/Clock.h"
#include "engine/scene/Loop.h"
#include "engine/scene/assets/Template.h"
#include "tests/TestSurroundings.h"
#include <gtest/gtest.h>

// An engine on virtual time: minutes of play pass in an instant.
class EngineTest : public testing::Test {
protected:
    EngineTest() { Clock::UseVirtualTime(1800000000000); }
    ~EngineTest() override {
        Loop::Quit();
        Clock::SetTimeScale(1);
        Clock::SetStepLength(Clock::UsualStepLength);
    }

    void Frames(int count) {
        while (count-- > 0) Loop::Frame(1.0 / 60);
    }
    void Pass(double seconds) { Frames(int(seconds * 60 + 0.5)); }

    // The first object of a template file's text, in the scene.
    Object& Place(const std::string& text, Object* parent = nullptr) {
        templates.push_back(Template::Parse(text));
        return templates.back()->Instantiate(parent);
    }

private:
    std::vector<std::shared_ptr<Template>> templates;
};
