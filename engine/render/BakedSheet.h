#pragma once
#include "engine/render/Picture.h"

// Many small pictures in a large one, and what tools/bake has noted of them.
struct BakedSheet {
    Picture picture;
    std::string notes;

    static BakedSheet Read(const std::string& name);
};
