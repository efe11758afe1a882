#include "tools/player/Senses.h"
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioDevice.h"
#include "engine/core/Error.h"
#include "engine/core/time/Clock.h"
#include "engine/files/BinaryWriter.h"
#include "engine/scene/Object.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/canvas/Canvas.h"
#include "game/ui/loading/MVSceneloader.h"
#include "tests/ScreenCheck.h"
#include "tools/player/Controls.h"
#include <cstdio>
#include <fstream>

// Of two channels of floating-point samples.
static std::string WavHeader(uint32_t bytes) {
    constexpr uint32_t Rate = AudioDevice::Recorder::Rate;
    auto numbers = [](auto... values) {
        BinaryWriter writer;
        (writer.Put(values), ...);
        return writer.Bytes();
    };
    return "RIFF" + numbers(bytes + 36) + "WAVEfmt " +
           numbers(uint32_t(16), uint16_t(3), uint16_t(2), Rate, Rate * 8, uint16_t(8), uint16_t(32)) +
           "data" + numbers(bytes);
}

void Senses::RecordSound(const std::string& file) {
    auto stream = std::make_shared<std::ofstream>(file, std::ios::binary);
    if (!(*stream << WavHeader(0))) throw Error("the file cannot be written");
    auto write = [stream, bytes = uint32_t(0)](std::span<const float> samples) mutable {
        stream->write(reinterpret_cast<const char*>(samples.data()), std::streamsize(samples.size_bytes()));
        stream->seekp(0) << WavHeader(bytes += uint32_t(samples.size_bytes()));
        stream->seekp(0, std::ios::end);
    };
    auto tell = [start = Clock::RealSeconds()](const AudioClip& clip) {
        std::printf("%.2f %s\n", Clock::RealSeconds() - start, clip.name.c_str());
    };
    AudioDevice::Record({write, tell});
}

std::string Senses::CutTexts() {
    std::string cut;
    for (const Canvas* canvas : Canvas::All())
        if (&canvas->Outermost() == canvas && canvas->GetKind() == Canvas::Kind::Overlay)
            cut += FindCutTexts(*canvas->object, true);
    return cut;
}

bool Senses::IsAtHome() {
    if (Scenes::Current() != "MVLobby" || MVSceneloader::instance->IsLoading()) return false;
    Controls controls;
    auto* garage = controls.Find("Bttn_CarList");
    return garage && controls.PlaceToTouch(*garage);
}
