#include "tests/Pictures.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Loop.h"
#include <fstream>

void SavePicture(const std::string& name) {
    const char* folder = std::getenv("PICTURES");
    if (!folder) return;
    Screen::DrawNextFrames(1);
    Loop::Frame(0);
    std::ofstream(std::string(folder) + "/" + name + ".png") << Screen::Capture().EncodePng();
}
