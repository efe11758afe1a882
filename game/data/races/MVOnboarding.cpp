#include "game/data/races/MVOnboarding.h"
#include "engine/core/math/Random.h"
#include "engine/files/Preferences.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/OnboardingRequests.h"
#include "game/backend/actions/RaceRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/MVRace.h"
#include "game/data/races/ScriptedRaces.h"
#include <algorithm>
#include <charconv>

static const std::string PlayerTimeKey = "onboardingRace_playerTime",
                         CloseTimeKey = "onboardingRace_closeTime";

MVOnboarding::OnboardingState MVOnboarding::GetIndexFromIdentifier(const std::string& identifier) {
    for (const EnumName& entry : NamesOf(OnboardingState()))
        if (entry.name == identifier) return OnboardingState(entry.value);
    return OnboardingState::CHOOSEACAR;
}

void MVOnboarding::SetCurrentState(OnboardingState state) {
    currentOnboarding = state;
    shouldOnboardPlayer = state != OnboardingState::DONE;
}

void MVOnboarding::ResetOnboarding() {
    SetCurrentState(OnboardingState::STARTUP);
    ResetOnboardingTooltips();
}

void MVOnboarding::ResetOnboardingTooltips() {
    for (const EnumName& tip : NamesOf(PostOnboardingTooltips()))
        Preferences::SetInt(std::string(tip.name), 0);
    SetPlayerOnboardingTime(0);
}

void MVOnboarding::ResetOnboardingPlayerPrefs() {
    Preferences::Delete(CloseTimeKey);
    MVManagers::Backend().races->onboardingRaceList.clear();
}

void MVOnboarding::AdvanceTheOnboarding(OnboardingState checkState, Callback<> onToolboxComplete) {
    if (!shouldOnboardPlayer || currentOnboarding != checkState) return;
    if (checkState == OnboardingState::STARTUP) ResetOnboardingTooltips();
    SetCurrentState(OnboardingState(int(checkState) + 1));
    OnAdvanceOnboardingState.Raise(currentOnboarding);
    auto onComplete = [onToolboxComplete](const Ptr<Toolbox>& toolbox) {
        if (toolbox)
            onToolbox.Raise(toolbox, onToolboxComplete);
        else
            onToolboxComplete();
    };
    MVManagers::Backend().onboarding->SetOnboardingIdentifier(currentOnboarding, onComplete);
}

bool MVOnboarding::ShouldShowPostTooltip(PostOnboardingTooltips tip) {
    constexpr int MaxLevelForTooltips = 4;
    if (GetCurrentState() != OnboardingState::DONE || HasShownPostTooltip(tip)) return false;
    OverwritePostTooltip(tip);
    return MVManagers::MyPlayer()->driver_progression->progression.level < MaxLevelForTooltips;
}

bool MVOnboarding::HasShownPostTooltip(PostOnboardingTooltips tip) {
    return Preferences::GetInt(std::string(NameOf(tip))) == 1;
}

void MVOnboarding::OverwritePostTooltip(PostOnboardingTooltips tip) {
    Preferences::SetInt(std::string(NameOf(tip)), 1);
}

void MVOnboarding::CreateOnboardingRaces() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    auto& races = backend.races->onboardingRaceList;
    OnboardingState state = GetCurrentState();
    if (!races.empty() || (state == OnboardingState::DONE && onboardingRace_collected)) return;
    if (state <= OnboardingState::FIRSTRACE) {
        auto first = ScriptedRaces::MakeFirst();
        first->DT_raceEndTime = backend.GetCurrentTime() + TimeSpan::FromHours(1);
        races.push_back(first);
    }
    AddSecondRace();
}

// The time is kept on this device alone. Where it is lost, the race waits to be driven again for its prize.
bool MVOnboarding::IsSecondRaceDriven() {
    return GetCurrentState() == OnboardingState::DONE && PlayerOnboardingTime() != 0;
}

void MVOnboarding::AddSecondRace() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    DateTime now = backend.GetCurrentTime();
    bool isDriven = IsSecondRaceDriven();
    auto race = ScriptedRaces::MakeSecond();
    race->DT_raceEndTime = now + TimeSpan::FromMinutes(30);
    if (auto closeTime = OnboardingCloseTime(); isDriven && closeTime) race->DT_raceEndTime = *closeTime;
    race->is_closed = now > race->DT_raceEndTime;
    ScriptedRaces::CreateFakeUsers(*race);
    if (isDriven) race->AddSinglePlayerParticipant(PlayerOnboardingTime(), GetOnboardingCar());
    backend.races->onboardingRaceList.push_back(race);
}

void MVOnboarding::CloseOnboardingRace(const std::string& id) {
    if (!IsSecondRaceDriven()) return ExtentTimeOnRaces();
    for (auto& race : MVManagers::Backend().races->onboardingRaceList)
        if (race->gsID() == id) race->is_closed = true;
}

void MVOnboarding::ExtentTimeOnRaces() {
    MVGameSparksHandler& backend = MVManagers::Backend();
    for (auto& race : backend.races->onboardingRaceList)
        race->DT_raceEndTime = backend.GetCurrentTime() + TimeSpan::FromMinutes(20);
}

Ptr<Car> MVOnboarding::GetOnboardingCar() {
    auto& cars = MVCarHandler::playerCarlist;
    auto car = std::ranges::find_if(cars, [](auto& own) { return own->carData->onboarding; });
    if (car == cars.end()) car = std::ranges::find_if(cars, [](auto& own) { return !own->IsScrapped(); });
    return car == cars.end() ? nullptr : *car;
}

float MVOnboarding::PlayerOnboardingTime() { return Preferences::GetFloat(PlayerTimeKey); }
void MVOnboarding::SetPlayerOnboardingTime(float time) { Preferences::SetFloat(PlayerTimeKey, time); }

std::optional<DateTime> MVOnboarding::OnboardingCloseTime() {
    std::string text = Preferences::GetText(CloseTimeKey);
    DateTime time;
    std::from_chars(text.data(), text.data() + text.size(), time.ticks);
    return time.ticks > 0 ? std::optional(time) : std::nullopt;
}

void MVOnboarding::SetOnboardingCloseTime() {
    DateTime end = MVManagers::Backend().GetCurrentTime() + TimeSpan::FromMinutes(5);
    Preferences::SetText(CloseTimeKey, std::to_string(end.ticks));
}

Ptr<CarData> MVOnboarding::CreateFakeCar(int64_t seed, const MVRaceRequirements* requirements) {
    auto car = Make<CarData>();
    car->OverriddenUnicar = MVManagers::instance->mvUnicarManager->GetRandomUnicar(seed, requirements);
    car->UniqueCarKey = car->OverriddenUnicar->Uni_key;
    car->SetGsID(std::to_string(seed) + (requirements ? car->UniqueCarKey : ""));
    SeededRandom chance(seed); // a rival's car is the same at each look
    auto& palette = MVManagers::instance->colorHandler->carColors;
    car->color = palette.at(size_t(chance.Next(int(palette.size()))))->color.ToHex();
    car->Acceleration = float(50 + chance.Next(100));
    car->MaxSpeed = 150 + chance.Next(100);
    car->SetHandling(float(50 + chance.Next(100)));
    car->upgrade_2->current_level = 1 + chance.Next(3);
    return car;
}

std::string MVOnboarding::CreateFakeName(int64_t id) {
    static const char* const known[] = {"Gert Gear", "Bo Bolt", "Tom Tire", "Wilma Wheel"};
    static const char* const first[] = {
        "Liam",  "Emma", "Noah",  "Olivia", "Will",  "James",  "Jill",  "Oliver", "Sophia", "Ben",
        "Becky", "Mia",  "Lucas", "Amelia", "Mason", "Harper", "Logan", "Eva",    "John",   "Finn",
        "Kate",  "Rose", "Ann",   "Sue",    "Zoe",   "Kurt",   "Carl",  "Neil",   "Luke",   "Todd",
        "Vince", "Ruth", "Jean",  "Tim",    "Zack",  "Benny",  "Bill",  "Chris"};
    static const char* const second[] = {
        "Tail-light", "Trunk",     "Muffler",   "Fenders",  "Grilles", "Hood",      "Gasoline",  "Passenger",
        "Driver",     "Headlight", "Fuse",      "Camshaft", "Kingpin", "Strut",     "Dashboard", "Airbag",
        "Cylinder",   "Gearbox",   "Horn",      "Ignition", "Motor",   "Roof-rack", "Spoiler",   "Turbo",
        "Sunroof",    "Truck",     "Odometer",  "Boost",    "Burnout", "Fueler",    "Gasser",    "Grid",
        "Heat",       "Nitro",     "Overdrive", "Redlight", "Sidepod", "Track",     "Wheelie"};
    if (id >= 0 && id < int64_t(std::size(known))) return known[id];
    SeededRandom chance(id);
    std::string name = first[chance.Next(int(std::size(first)))];
    return name + " " + second[chance.Next(int(std::size(second)))];
}
