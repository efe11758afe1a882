#pragma once
#include "engine/render/pictures/Sprite.h"
#include "engine/scene/SceneClass.h"

// The pictures that texts show by number: <sprite=10>.
class TextSprites : public Asset {
public:
    // The game's one set: "text#sprites".
    static const TextSprites& Get();

    // None for an empty cell.
    const Sprite* Find(int index) const;
    // Lengths are in em.
    float WidthOf(int index) const;
    static Rect PlaceOf(const Sprite& sprite);

private:
    struct Cell {
        AssetPtr<Sprite> sprite;
        float gap = 0; // kept free behind it

        FIELDS(sprite, gap)
    };
    std::vector<Cell> cells;

    SCENE_FIELDS(cells)
};
