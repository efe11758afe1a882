#include "engine/render/screen/Window.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/widgets/ScrollView.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/actions/CarRequests.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/visuals/stages/CaptureCarImages.h"
#include "services/Switches.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"
#include <algorithm>
#include <malloc.h>

namespace {

// A player with 200 cars whose pictures lie in files, as they do from the day on which a car arrives.
class FullGarage {
public:
    FullGarage() {
        Switches::Run("grant cars 199");
        MVManagers::Backend().cars->GetCarList();
        PlayedGame::Frames(120);
        MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
        for (auto& car : MVCarHandler::playerCarlist) {
            CaptureCarImages::SaveCarImage(car);
            PlayedGame::Frames(3);
        }
        cars.captureCarImages->ClearCarImagesList();
    }

    // Until the rows are there.
    static double Open() {
        return OwnTime([] {
            Scenes::Load("MVCarList");
            PlayedGame::Frames(5);
        });
    }

    // From the first car to the last in three seconds: the times of its frames.
    static std::vector<double> Scroll() {
        constexpr int Count = 180;
        ScrollView& view = *Object::FindAnywhere("Rows")->GetInParents<ScrollView>();
        view.SetVerticalPosition(1);
        PlayedGame::Frames(300);
        std::vector<double> times;
        for (int frame = 1; frame <= Count; ++frame) {
            view.SetVerticalPosition(1 - float(frame) / Count);
            times.push_back(OwnTime([] { PlayedGame::Frames(1); }));
        }
        return times;
    }

private:
    PlayedGame game;
};

template <class Measure> double InFullGarage(Measure measure) {
    Window::OpenOffscreen({750, 1334});
    FullGarage garage;
    return measure();
}

const Figure garageOpens("a garage of 200 cars opens", "ms", [] { return InFullGarage(FullGarage::Open); });

const Figure garageScrolls("the longest frame of a fast scroll through that garage", "ms", [] {
    return InFullGarage([] {
        FullGarage::Open();
        return std::ranges::max(FullGarage::Scroll());
    });
});

const Figure garageMemory("memory that opening and scrolling that garage takes", "MB", [] {
    return InFullGarage([] {
        malloc_trim(0);
        double before = MegabytesInUse();
        FullGarage::Open();
        FullGarage::Scroll();
        PlayedGame::Frames(300);
        return MegabytesInUse() - before;
    });
});

}
