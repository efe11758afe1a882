#include "tools/player/Player.h"
#include "engine/core/Error.h"
#include "engine/core/text/Utf8.h"
#include "engine/core/threads/Background.h"
#include "engine/core/time/Clock.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/widgets/InputField.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/ui/loading/MVSceneloader.h"
#include "services/Switches.h"
#include "tools/player/Senses.h"
#include "tools/player/WindowSteps.h"
#include "tools/player/child/Child.h"
#include <algorithm>
#include <charconv>
#include <fstream>
#include <glm/geometric.hpp>
#include <iostream>
#include <map>

static constexpr int MiddleFinger = 1, TappingFinger = 0; // both may be on the screen
static constexpr double Patience = 5;                     // for what is about to appear
static constexpr int Moves = 15;                          // of a finger on its way

static double Number(const std::string& text, const char* what) {
    double number = 0;
    auto end = text.data() + text.size();
    if (text.empty() || std::from_chars(text.data(), end, number).ptr != end)
        throw Error(std::string(what) + " is missing");
    return number;
}

static std::string TakeWord(std::string& text) {
    size_t start = text.find_first_not_of(' ');
    if (start == std::string::npos) return text = "";
    bool isQuoted = text[start] == '"';
    size_t end = isQuoted ? text.find('"', start + 1) : text.find(' ', start);
    end = end == std::string::npos ? text.size() : end + isQuoted;
    std::string word = text.substr(start, end - start);
    text.erase(0, std::min(text.size(), end + 1));
    return word;
}

Player::Step Player::Parse(const std::string& line) {
    Step step{.rest = line};
    step.action = TakeWord(step.rest);
    step.target = TakeWord(step.rest);
    return step;
}

bool Player::Play(std::istream& steps, std::ostream& errors) {
    std::string line;
    for (int number = 1; std::getline(steps, line); ++number) {
        if (line.find_first_not_of(" \t\r") == std::string::npos || line.starts_with('#')) continue;
        try {
            onStep();
            Do(line);
        } catch (const std::exception& error) {
            errors << "step " << number << " failed: " << line << "\n"
                   << error.what() << "\nOn the screen, in scene " << Scenes::Current() << ":\n"
                   << Controls().Describe();
            return false;
        }
    }
    return true;
}

void Player::Do(const std::string& step) {
    Run(Parse(step));
    if (!logged.Unexpected().empty()) throw Error(logged.Unexpected());
}

bool Player::End(std::ostream& errors) const {
    errors << logged.Faults() << (cutTexts.empty() ? "" : "Cut off:\n") << cutTexts;
    return logged.Faults().empty() && cutTexts.empty();
}

void Player::Run(const Step& step) {
    if (step.action == "error") return logged.Expect(step.Words());
    if (step.action == "race") return race.Start(step.target, step.rest);
    if (step.action == "drive")
        return race.Drive(step.target.empty() ? std::nullopt : std::optional(Number(step.target, "a time")));
    if (step.action != "shot") race.Stop();
    if (step.action == "wait") return Wait(step);
    if (step.action == "until") return Repeat(step);
    if (step.action == "record") return Senses::RecordSound(step.target);
    if (step.action == "fits") return NoteCutTexts();
    if (step.action == "tap") return Touch(step.target, 0.05, step.rest == "twice" ? 2 : 1);
    if (step.action == "hold") return Touch(step.target, Number(step.rest, "a time"));
    if (step.action == "drag") return Drag(step);
    if (step.action == "pinch") return Pinch(step);
    if (step.action == "fingers") return PutFingers(step);
    if (step.action == "wheel") return TurnWheel(step);
    if (step.action == "window") return ChangeWindow(step.target);
    if (step.action == "child") return LetChildPlay(step);
    if (step.action == "type") return Type(step);
    if (step.action == "press") return PressMiddle(step.target);
    if (step.action == "release") return ReleaseMiddle();
    if (step.action == "key") return PressKey(step.target);
    if (step.action == "expect") return Expect(step);
    if (step.action == "shot") return Shoot(step.target);
    if (step.action == "veteran") return BecomeVeteran(step.Words());
    if (step.action == "kill") {
        Background::WaitUntilIdle(); // or chance would decide what is on the disk
        std::_Exit(End(std::cerr) ? 0 : 1);
    }
    // All others are for the outside services: offline, online, throttle 3 and so on.
    Switches::Run(step.action + " " + step.target + " " + step.rest);
    Pass(FrameTime);
}

void Player::Pass(double seconds) {
    for (double end = Clock::RealSeconds() + seconds - FrameTime / 2; Clock::RealSeconds() < end;)
        Loop::Frame(FrameTime);
}

void Player::WaitUntil(double seconds, const std::string& complaint, const std::function<bool()>& condition) {
    for (double end = Clock::RealSeconds() + seconds; !condition(); Loop::Frame(FrameTime))
        if (Clock::RealSeconds() >= end) throw Error(complaint);
}

static bool IsThere(const std::string& name) { return Controls().Find(name) || Object::FindAnywhere(name); }

void Player::Wait(const Step& step) {
    if (step.target != "scene" && step.target != "object" && step.target != "gone")
        return Pass(Number(step.target, "a time, \"scene\", \"object\" or \"gone\""));
    std::string rest = step.rest, name = TakeWord(rest), within = TakeWord(rest);
    if (name.empty() || (!within.empty() && within != "within"))
        throw Error("a name, then \"within\" and a time");
    double seconds = within.empty() ? 30 : Number(rest, "a time");
    if (step.target == "scene")
        return WaitUntil(seconds, "the scene did not come", [&] { return Scenes::Current() == name; });
    bool isWanted = step.target == "object";
    WaitUntil(seconds, isWanted ? "it did not appear" : "it is still there",
              [&] { return IsThere(name) == isWanted; });
}

void Player::Repeat(const Step& step) {
    constexpr int MostRounds = 40;
    auto canBeTouched = [&] {
        Controls controls;
        auto* control = controls.Find(step.target);
        return control && controls.PlaceToTouch(*control);
    };
    for (int round = 0; !canBeTouched(); ++round) {
        if (round == MostRounds) throw Error("it cannot be touched");
        Run(Parse(step.rest));
        Pass(5); // what the step has set going comes to rest
    }
}

Vec2 Player::Reach(const std::string& name) {
    std::string complaint = "there is no such control";
    std::optional<Vec2> place;
    auto isReady = [&] {
        Controls controls;
        auto* control = controls.Find(name);
        auto before = std::exchange(place, control ? controls.PlaceToTouch(*control) : std::nullopt);
        if (control) complaint = place ? "it does not stand still" : "it is covered";
        return place && before && glm::distance(*place, *before) < 1;
    };
    for (double end = Clock::RealSeconds() + Patience; !isReady(); Loop::Frame(FrameTime))
        if (Clock::RealSeconds() >= end) throw Error(complaint);
    return *place;
}

void Player::BecomeVeteran(const std::string& name) {
    if (!name.empty()) {
        Touch("Bttn_NewPlayer", 0.05);
        Touch("Bttn_AcceptTerms", 0.05);
        Type({.target = "Name", .rest = name});
        Touch("Bttn_SetNickName", 0.05);
    }
    auto isLoaded = [] { return MVManagers::MyPlayer() && MVManagers::MyPlayer()->setFromGamesparks; };
    auto isSettled = [&] { return Scenes::Current() == "MVLobby" && !MVSceneloader::instance->IsLoading(); };
    WaitUntil(30, "nobody has come to the lobby", [&] { return isLoaded() && isSettled(); });
    Pass(0.5);
    MVManagers::Backend().onboarding->SkipOnboarding({});
    WaitUntil(Patience, "the first steps cannot be skipped",
              [] { return !MVOnboarding::shouldOnboardPlayer && !MVCarHandler::playerCarlist.empty(); });
    MVSceneloader::instance->ForceLoadScene(SCENES::MVLobby);
    WaitUntil(Patience, "the lobby did not come", isSettled);
}

void Player::Touch(const std::string& name, double seconds, int times) {
    constexpr double Pause = 0.7; // else it would be a hasty tap, which answers no question
    Pass(std::max(touchedAt + Pause - Clock::RealSeconds(), 0.0));
    Vec2 place = Reach(name);
    for (touchedAt = Clock::RealSeconds(); times > 0; --times) {
        Input::Press(TappingFinger, place);
        Pass(seconds);
        Input::Release(TappingFinger);
        Pass(2 * FrameTime);
    }
}

void Player::Drag(const Step& step) {
    std::string rest = step.rest;
    double x = Number(TakeWord(rest), "a way to the right"), y = Number(TakeWord(rest), "a way upwards");
    Vec2 from = Reach(step.target);
    const Canvas* canvas = Controls().Find(step.target)->object->GetInParents<Canvas>();
    Vec2 way = Vec2(x, y) * canvas->Outermost().Scale();
    Input::Press(TappingFinger, from);
    Pass(FrameTime);
    for (int i = 1; i <= Moves; ++i) {
        Input::Move(TappingFinger, from + way * (float(i) / Moves));
        Pass(FrameTime);
    }
    Pass(0.1); // so that nothing flies on
    Input::Release(TappingFinger);
    Pass(2 * FrameTime);
}

void Player::Pinch(const Step& step) {
    Vec2 middle = Reach(step.target), way(float(Screen::Width()) / 10, 0);
    float factor = float(Number(step.rest, "a factor"));
    Input::Press(TappingFinger, middle - way);
    Input::Press(MiddleFinger, middle + way);
    Pass(FrameTime);
    for (int i = 1; i <= Moves; ++i) {
        Vec2 spread = way * Lerp(1.0f, factor, float(i) / Moves);
        Input::Move(TappingFinger, middle - spread);
        Input::Move(MiddleFinger, middle + spread);
        Pass(FrameTime);
    }
    for (int finger : {TappingFinger, MiddleFinger}) Input::Release(finger);
    Pass(2 * FrameTime);
}

void Player::PutFingers(const Step& step) {
    int count = std::clamp(int(Number(step.target, "a number of fingers")), 1, 10);
    for (int finger = 0; finger < count; ++finger)
        Input::Press(finger, Vec2(Screen::Size()) * Vec2(float(finger + 1) / float(count + 1), 0.5f));
    Pass(step.rest.empty() ? 0.1 : Number(step.rest, "a time"));
    for (int finger = 0; finger < count; ++finger) Input::Release(finger);
    Pass(2 * FrameTime);
}

void Player::TurnWheel(const Step& step) {
    Input::TurnWheel(Reach(step.target), {0, Number(step.rest, "a number of notches")});
    Pass(0.5);
}

void Player::ChangeWindow(const std::string& change) {
    WindowSteps::Change(change);
    Pass(2 * FrameTime);
}

void Player::LetChildPlay(const Step& step) {
    Child child(int(Number(step.target, "a seed")), logged);
    child.Play(int(Number(step.rest, "a number of actions")));
    std::cout << child.Report();
}

void Player::Type(const Step& step) {
    Touch(step.target, 0.05);
    InputField* field = InputField::Focused();
    if (!field) throw Error("nothing can be typed there");
    Input::PressKey(Key::End);
    for (size_t i = Utf8::Length(field->GetText()); i > 0; --i) Input::PressKey(Key::Backspace, true);
    Input::Type(step.rest);
    Pass(2 * FrameTime);
}

void Player::Expect(const Step& step) {
    std::string shown; // is the complaint as well
    WaitUntil(Patience, shown, [&] {
        Controls controls;
        auto* control = controls.Find(step.target);
        shown =
            control ? "it shows \"" + controls.TextOf(*control->object) + "\"" : "there is no such control";
        return control && shown.find(step.rest) != std::string::npos;
    });
}

void Player::NoteCutTexts() {
    // What slides in or out crosses the screen's edge for a moment.
    if (!Senses::CutTexts().empty()) Pass(1);
    cutTexts += Senses::CutTexts();
}

void Player::PressMiddle(const std::string& seconds) {
    if (isMiddlePressed) throw Error("it is pressed already");
    Input::Press(MiddleFinger, Vec2(Screen::Size()) / 2.0f);
    isMiddlePressed = seconds.empty();
    Pass(isMiddlePressed ? FrameTime : Number(seconds, "a time"));
    if (!isMiddlePressed) Input::Release(MiddleFinger);
    Pass(FrameTime);
}

void Player::ReleaseMiddle() {
    if (!std::exchange(isMiddlePressed, false)) throw Error("nothing is pressed");
    Input::Release(MiddleFinger);
    Pass(FrameTime);
}

void Player::PressKey(const std::string& name) {
    static const std::map<std::string, Key> keys = {
        {"back", Key::Escape}, {"space", Key::Space}, {"return", Key::Return}, {"left", Key::Left},
        {"right", Key::Right}, {"up", Key::Up},       {"down", Key::Down},     {"x", Key::X}};
    auto key = keys.find(name);
    if (key == keys.end()) throw Error("there is no such key");
    Input::PressKey(key->second);
    Input::ReleaseKey(key->second);
    Pass(2 * FrameTime);
}

void Player::Shoot(const std::string& file) {
    if (file.empty()) throw Error("a file name is missing");
    constexpr int Frames = 3; // what game code draws for later frames is there as well
    Screen::DrawNextFrames(Frames);
    Pass(Frames * FrameTime);
    std::ofstream stream(file, std::ios::binary);
    if (!(stream << Screen::Capture().EncodePng()).flush()) throw Error("the file cannot be written");
}
