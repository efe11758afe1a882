#pragma once
#include "engine/render/Mesh.h"
#include "engine/scene/Object.h"

class Material;

// The marks of all wheels, in one mesh: new ones overwrite the oldest.
class Skidmarks : public Component {
public:
    static constexpr int MAX_MARKS = 4096;

    // Each adds a section of a strip and gives its index, to be handed back with the strip's next one: -1
    // starts a new strip, and stands for "nothing was added".
    int AddSkidMark(const Vec3& position, const Vec3& normal, float opacity, int lastIndex);
    int AddSkidMark(const Vec3& position, const Vec3& normal, float opacity, const Color& color, float width,
                    int lastIndex);
    int AddSkidMark(const Vec3& position, const Vec3& normal, Color32 color, float width, int lastIndex);
    void ResetSkitmark();

    void OnCreated() override;

private:
    struct MarkSection {
        Vec3 Pos{0, 0, 0}, Normal{0, 0, 0}, Posl{0, 0, 0}, Posr{0, 0, 0};
        Color32 Colour;
        float Width = 0.25f;
        int LastIndex = 0;
    };

    void AddRoom();
    void UpdateSkidmarksMesh(int index);

    AssetPtr<Material> skidmarksMaterial;
    Color _skidColor{0, 0, 0};

    std::vector<MarkSection> skidmarks;
    int markIndex = 0;
    AssetPtr<Mesh> marksMesh;

    SCENE_FIELDS(skidmarksMaterial, _skidColor)
};
