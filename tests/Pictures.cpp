#include "tests/Pictures.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Loop.h"
#include <fstream>

void SavePicture(const std::string& name) {
    if (!std::getenv("PICTURES")) return;
    Screen::DrawNextFrames(1);
    Loop::Frame(0);
    SavePicture(name, Screen::Capture());
}

void SavePicture(const std::string& name, const Picture& picture) {
    if (const char* folder = std::getenv("PICTURES"))
        std::ofstream(std::string(folder) + "/" + name + ".png") << picture.EncodePng();
}
