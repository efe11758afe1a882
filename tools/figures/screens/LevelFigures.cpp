#include "engine/render/screen/Window.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/shell/lobby/MVLobby.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"

namespace {

template <class Measure> double InLobby(Measure measure) {
    Window::OpenOffscreen({750, 1334});
    PlayedGame game;
    Scenes::Load("MVLobby");
    PlayedGame::Frames(300);
    return measure();
}

void OpenLevelTrack() {
    MVLobby::instance->Bttn_DriverProgression();
    PlayedGame::Frames(1);
}

// Milliseconds for a frame, on average.
double FlingLevelTrack() {
    constexpr float Speed = 6000;
    ScrollView& view = *Ref(Object::FindAnywhere("LevelTrack"))->Get<ScrollView>();
    int frames = 0;
    double time = OwnTime([&] {
        for (float end : {1.0f, 0.0f})
            for (; std::abs(view.NormalizedPosition().y - end) > 0.002f; ++frames) {
                view.SetVelocity({0, end == 1 ? -Speed : Speed});
                PlayedGame::Frames(1);
            }
    });
    return time / frames;
}

const Figure levelTrackOpens("the track of driver levels opens", "ms",
                             [] { return InLobby([] { return OwnTime(OpenLevelTrack); }); });

const Figure levelTrackFling("a frame of a fling over that track, from its first level to its last and back",
                             "ms", [] {
                                 return InLobby([] {
                                     OpenLevelTrack();
                                     PlayedGame::Frames(60);
                                     return FlingLevelTrack();
                                 });
                             });

}
