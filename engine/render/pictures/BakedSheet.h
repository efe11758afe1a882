#pragma once
#include "engine/render/pictures/Texture.h"
#include <iosfwd>

// Many small pictures in a large one, and what tools/bake has noted of them. The pixels stay in their file
// until the graphics chip wants them: these are the largest pictures of the game.
class BakedSheet : public Texture {
public:
    BakedSheet(const std::string& file, Filter filter);

    int Width() const override { return size[0]; }
    int Height() const override { return rowsInUse; }
    // From the first one up; all of them unless this was called.
    void UseRows(int count);
    Picture Read() const override { return Rows(0, Height()); }
    std::string ReadNotes() const;

private:
    Picture Rows(int first, int count) const override;
    std::ifstream OpenAtRow(int row) const;

    std::string file;
    int32_t size[2] = {0, 0};
    int rowsInUse = 0;
};
