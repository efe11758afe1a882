#include "engine/render/pictures/BakedSheet.h"
#include "engine/core/Error.h"
#include "engine/scene/assets/Assets.h"
#include <algorithm>
#include <fstream>

BakedSheet::BakedSheet(const std::string& file, Filter filter) : Texture({}, filter), file(file) {
    std::ifstream stream(Assets::BakedPath(file), std::ios::binary);
    stream.read(reinterpret_cast<char*>(size), sizeof size);
    if (!stream || size[0] < 1 || size[1] < 1 || std::max(size[0], size[1]) > Picture::LargestSide)
        throw Error("the sheet " + file + " was not made by the build");
    rowsInUse = size[1];
}

void BakedSheet::UseRows(int count) {
    rowsInUse = std::min(count, size[1]);
    MustBeSent();
}

std::ifstream BakedSheet::OpenAtRow(int row) const {
    std::ifstream stream(Assets::BakedPath(file), std::ios::binary);
    stream.seekg(std::streamoff(sizeof size) + std::streamoff(row) * Width() * 4);
    return stream;
}

Picture BakedSheet::Rows(int first, int count) const {
    Picture rows(Width(), count);
    if (!OpenAtRow(first).read(reinterpret_cast<char*>(rows.pixels.data()), std::ssize(rows.pixels)))
        throw Error("the sheet " + file + " is cut short");
    return rows;
}

std::string BakedSheet::ReadNotes() const {
    std::ifstream stream = OpenAtRow(size[1]);
    return {std::istreambuf_iterator<char>(stream), {}};
}
