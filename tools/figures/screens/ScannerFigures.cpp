#include "engine/files/Files.h"
#include "engine/render/screen/Window.h"
#include "engine/scene/Scenes.h"
#include "game/scanner/MVCamera.h"
#include "tests/services/PaintedCar.h"
#include "tools/figures/Figure.h"
#include "tools/figures/play/PlayedGame.h"

namespace {

double LongestScannerFrame(int frames) {
    double longest = 0;
    while (frames-- > 0) longest = std::max(longest, OwnTime([] { PlayedGame::Frames(1); }));
    return longest;
}

template <class Measure> double AtTheScanner(int photos, Measure measure) {
    Window::OpenOffscreen({750, 1334});
    PlayedGame game;
    while (photos-- > 0)
        Files::Write(std::to_string(photos) + ".jpg", PaintCar(8000, 6000).EncodeJpeg(),
                     Folders::Home() / "photos");
    return measure(OwnTime([] {
        Scenes::Load("MVCamera");
        PlayedGame::Frames(10);
    }));
}

const Figure scannerOpens("the scanner opens with its street", "ms",
                          [] { return AtTheScanner(0, [](double opening) { return opening; }); });

const Figure streetFrame("the longest frame of a minute in that street", "ms",
                         [] { return AtTheScanner(0, [](double) { return LongestScannerFrame(3600); }); });

const Figure photoFrame("the longest frame from a shot of 48 megapixels to the next photo", "ms", [] {
    return AtTheScanner(2, [](double) {
        PlayedGame::Frames(60);
        MVCamera::instance->Bttn_TakePicture();
        return LongestScannerFrame(60);
    });
});

}
