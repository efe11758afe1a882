#include "engine/render/BakedSheet.h"
#include "engine/core/Error.h"
#include "engine/scene/Assets.h"
#include <algorithm>
#include <fstream>

BakedSheet BakedSheet::Read(const std::string& name) {
    // Straight into place: these are the largest files that the game starts with.
    std::ifstream stream(Assets::BakedPath(name), std::ios::binary);
    int32_t size[2] = {0, 0};
    stream.read(reinterpret_cast<char*>(size), sizeof size);
    if (!stream || size[0] < 1 || size[1] < 1 || std::max(size[0], size[1]) > Picture::LargestSide)
        throw Error("the sheet " + name + " was not made by the build");
    BakedSheet sheet{Picture(size[0], size[1]), {}};
    std::vector<uint8_t>& pixels = sheet.picture.pixels;
    stream.read(reinterpret_cast<char*>(pixels.data()), std::streamsize(pixels.size()));
    if (!stream) throw Error("the sheet " + name + " is cut short");
    sheet.notes.assign(std::istreambuf_iterator<char>(stream), {});
    return sheet;
}
