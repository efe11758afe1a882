#include "tools/answering/Witness.h"
#include "engine/core/threads/MainQueue.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/ui/input/Pointer.h"
#include "game/race/DizivUzerController.h"
#include "game/ui/MVMessage.h"
#include "tools/player/Controls.h"
#include <algorithm>

static constexpr int Pause = 250;          // milliseconds between two looks
static constexpr double LongestCover = 20; // seconds that players may have to wait

void Witness::Start(std::function<bool()> question) {
    isDone = std::move(question);
    free = Clock::RealSeconds();
    Listen(Controls());
    asked = std::exchange(said, {});
    Look();
}

void Witness::Look() {
    MainQueue::After(Pause, [this] { Look(); }, this);
    Controls controls;
    if (listens) Listen(controls);
    auto& race = DizivUzerController::instance;
    bool isDriving = race && race->IsRaceGoing() && !race->IsPaused();
    if (isDriving && MVMessage::IsShowingMessage()) Blame("a message lies over the race");
    WatchCovers(controls, isDriving);
}

void Witness::Blame(const std::string& fault) {
    if (std::ranges::find(faults, fault) == faults.end()) faults.push_back(fault);
}

void Witness::Listen(const Controls& controls) {
    for (const char* place : {"MessageObj", "Bubble", "IssueBar", "NoCar", "Error"}) {
        auto* control = controls.Find(place);
        std::string text = control ? controls.TextOf(*control->object) : "";
        std::erase_if(text, [](char c) { return c >= '0' && c <= '9'; }); // prices fall, counters count
        auto isKnown = [&](auto& sentences) {
            return std::ranges::find(sentences, text, &Sentence::text) != sentences.end();
        };
        if (!text.empty() && !isKnown(said) && !isKnown(asked)) said.push_back({text, isDone()});
    }
}

static bool CanPressSomething(const Controls& controls) {
    if (Object::FindAnywhere("Intro")) return true; // which goes on with a press anywhere
    return std::ranges::any_of(controls.Reacting(), [](const Controls::Control& control) {
        if (Controls::OperationsOf(*control.object).empty()) return false;
        Object* hit = Pointer::Find(control.area.min + control.area.size / 2.0f);
        return hit && hit->IsInside(*control.object);
    });
}

void Witness::WatchCovers(const Controls& controls, bool isDriving) {
    double now = Clock::RealSeconds();
    if (isDriving || CanPressSomething(controls)) free = now;
    if (now - free > LongestCover) Blame("nothing can be pressed for more than 20 s");
}
