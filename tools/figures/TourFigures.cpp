#include "engine/render/screen/Screen.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Lifecycle.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PushedMessages.h"
#include "game/core/MVManagers.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/Tour.h"
#include <GLES3/gl3.h>
#include <algorithm>
#include <malloc.h>

namespace {

struct Cost {
    std::string screen;
    double opening, frame;
};

// Opening is what the first two seconds cost beyond two seconds at rest.
Cost Measure(Tour& tour, const Tour::Stop& stop) {
    constexpr int Frames = 120;
    tour.Play(stop.way + ", wait 1");
    double first = OwnTime([&] { tour.Open(stop); }), later = OwnTime([] { PlayedGame::Frames(Frames); });
    return {stop.screen, std::max(first - later, 0.0), later / Frames};
}

void TellWorst(std::vector<Cost> costs, double Cost::* kind, const std::string& name) {
    std::ranges::sort(costs, std::greater(), kind);
    Figure::Tell("the worst " + name + ": " + costs[0].screen, costs[0].*kind, "ms");
    for (size_t i = 1; i < 4; ++i) Figure::Tell("  after it: " + costs[i].screen, costs[i].*kind, "ms");
}

const Figure worstScreens("the worst screens", [] {
    Window::OpenOffscreen({750, 1334});
    std::vector<Cost> costs;
    auto walk = [&](Tour tour, const std::vector<const std::vector<Tour::Stop>*>& ways) {
        for (auto* stops : ways)
            for (auto& stop : *stops) costs.push_back(Measure(tour, stop));
    };
    walk(Tour::OfNewcomer(), {&Tour::FirstSteps()});
    for (const char* name : {Tour::FirstLobby, Tour::FirstRace}) {
        auto first = std::ranges::find(costs, name, &Cost::screen);
        Figure::Tell(name + std::string(": game work to open"), first->opening, "ms");
        costs.erase(first);
    }
    walk(Tour(), {&Tour::Round(), &Tour::Once()});
    TellWorst(costs, &Cost::opening, "screen to open for the first time");
    TellWorst(costs, &Cost::frame, "screen for game work of a frame");
});

double CountObjects(const std::vector<Object*>& objects) {
    double count = double(objects.size());
    for (const Object* object : objects) count += CountObjects(object->Children());
    return count;
}

double CountTextures() {
    GLuint newest = 0;
    glGenTextures(1, &newest);
    glDeleteTextures(1, &newest);
    double count = 0;
    for (GLuint id = 1; id < newest + 10000; ++id) count += glIsTexture(id); // names may be used again
    return count;
}

struct Weight {
    double objects = CountObjects(Lifecycle::Roots()), textures = CountTextures();
    double megabytes = double(mallinfo2().uordblks + mallinfo2().hblkhd) / (1 << 20);
};

void GoRounds(Tour& tour, int count) {
    while (count-- > 0)
        for (auto& stop : Tour::Round()) {
            tour.Play(stop.way);
            tour.Open(stop);
            Screen::DrawNextFrames(1); // only what is drawn gets its textures
            PlayedGame::Frames(1);
        }
}

// The driver's storage swings from round to round.
Weight LightestRound(Tour& tour) {
    Weight least;
    for (int round = 0; round < 4; ++round) {
        GoRounds(tour, 1);
        glFinish();
        if (Weight weight; round == 0 || weight.megabytes < least.megabytes) least = weight;
    }
    return least;
}

const Figure growth("growth in a hundred rounds through all screens", [] {
    Window::OpenOffscreen({150, 267});
    Tour tour;
    MVManagers::Backend().pushedMessages->onNews.RemoveAll(); // races open meanwhile, and would be told of
    GoRounds(tour, 1);
    Weight second = LightestRound(tour);
    GoRounds(tour, 91);
    Weight last = LightestRound(tour);
    const std::string when = " gained from the second to the hundredth round through all screens";
    Figure::Tell("objects" + when, last.objects - second.objects, "objects");
    Figure::Tell("textures" + when, last.textures - second.textures, "textures");
    Figure::Tell("memory" + when, last.megabytes - second.megabytes, "MB");
});

}
