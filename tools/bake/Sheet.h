#pragma once
#include "engine/render/pictures/Picture.h"

// Many small pictures in a large one.
class Sheet {
public:
    static constexpr int Width = 2048;

    struct Item {
        int width, height;
        int x = 0, y = 0; // lower left corner, once packed
    };

    // Gives every item its place, with free pixels between them, and tells the height that all need.
    static int Pack(std::vector<Item>& items, int gap);
};

// The picture and what follows it, as the game reads them.
void WriteBaked(const std::string& path, const Picture& picture, const std::string& contents);
