#pragma once
#include "engine/render/models/PlainMesh.h"
#include <functional>

// Many copies of other meshes in one. It knows where they stand, and puts them together when the graphics
// chip first wants them: most of a large place is never seen, and nobody else needs their corners.
class MergedMesh : public PlainMesh {
public:
    // One part of a mesh, if it has that, without its undersides: all is seen from above. Each face gets the
    // colour that is given for its own.
    void Add(const AssetPtr<Mesh>& mesh, size_t part, const Mat4& place,
             const std::function<Color(const Color&)>& colorFor);

    void Bind() const override;

private:
    struct Copy {
        AssetPtr<Mesh> mesh;
        size_t part;
        Mat4 place;
    };

    std::vector<Copy> copies;
    std::vector<Color32> colors; // of all their faces, one after another
};
