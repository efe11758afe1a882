#pragma once
#include "engine/render/models/skin/Skin.h"

struct Hull;

// Windows all around a hull, in the frames that it leaves.
struct Glazing {
    float frame = 5, sill = 0;
    std::vector<float> posts; // between the side windows, by Z
    float post = 5;           // how wide they are
    Surface color;            // of the posts
    float end = -10000;       // of the side windows, by Z
    bool front = true, rear = true, sides = true;
    float depth = 1.2f; // smooth hulls have theirs flush
    float seal = 0;     // so wide around the windows
    Surface sealColor;

    void AddSideWindows(Skin& skin, const Hull& hull) const;
    void AddWindow(Skin& skin, const Hull& hull, Carving::View view) const;

    FIELDS(frame, sill, posts, post, color, end, front, rear, sides, depth, seal, sealColor)

private:
    Carving Pane(const Hull& hull, Carving::View view, std::vector<Vec2> area) const;
};
