/*
 * Measures whole pictures: a landscape by day, the same by night, and one loaded with many
 * triangles and full-screen layers. The figures only build their scenes, and PictureTime does the
 * timing for them and for others elsewhere. It forces each frame to be drawn and waits until
 * drawing has finished.
 */
#include "engine/render/Drawable.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/View.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/models/Shapes.h"
#include "engine/render/screen/Drawing.h"
#include "engine/render/screen/Screen.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "tests/gallery/Scenery.h"
#include "tools/figures/Figure.h"
#include <GLES3/gl3.h>

double PictureTime() {
    auto draw = [](int count) {
        Screen::DrawNextFrames(count);
        for (; count > 0; --count) {
            Drawing::Repeat(); // though nothing moves
            Loop::Frame(1.0 / 60);
        }
        // Without this wait, the time would end when the commands were handed over, not when the
        // pictures were done.
        glFinish();
    };
    // Two pictures are drawn untimed, so that one-time work at the first drawing stays out of the
    // figure.
    draw(2);
    constexpr int Count = 10;
    return ShortestOf(10, [&] { draw(Count); }) / Count;
}

// Blocks that stand on the ground, in some fifty meshes.
static void AddTriangles(int count) {
    constexpr int Meshes = 50, BoxTriangles = 12, Row = 12;
    auto material = MakeAsset<Material>(Assets::Load<Shader>("shaders#scenery"));
    for (int i = 0; i < Meshes; ++i) {
        auto mesh = MakeAsset<Mesh>();
        // Whole-number division gives 100000 / 50 / 12 = 166 boxes in each mesh, so 99,600
        // triangles in all. A count below 600 gives empty meshes.
        for (int box = 0; box < count / Meshes / BoxTriangles; ++box) {
            float height = 0.3f + 0.1f * float(box % 5);
            // The box is centred at half its height, which puts its bottom on the ground for all
            // five heights from 0.3 to 0.7.
            Shapes::AddBox(*mesh, {float(box % Row) * 0.5f, height / 2, float(box / Row) * 0.5f},
                           {0.2f, height, 0.2f}, Color(0.4f, 0.6f + 0.06f * float(box % 5), 0.3f));
        }
        mesh->FitBounds();
        auto& renderer = Object::Create("blocks").Add<MeshRenderer>();
        renderer.object->transform.SetPosition({float(i % 10 - 5) * 7, 0, float(i / 10 - 4) * 8});
        renderer.SetMesh(mesh);
        renderer.SetMaterials({material});
    }
}

// Thin sheets over the whole screen.
class Layers : public Drawable {
public:
    void OnCreated() override {
        // Corners from 0 to 1 are scaled to the screen's size at creation; a later change of size
        // is not followed.
        auto corner = [](Vec2 place) {
            return Vertex{.position = Vec3(place * Vec2(Screen::Size()), 0),
                          .uv = place,
                          .color = Color(1, 1, 1, 0.05f)};
        };
        mesh.AddQuad(corner({0, 0}), corner({0, 1}), corner({1, 1}), corner({1, 0}));
        material.shader = Assets::Load<Shader>("shaders#image");
    }
    // The layers belong only to the view that has no camera, so they add nothing to the camera's
    // picture or its shadows.
    bool IsSeenBy(const View& view) const override { return !view.camera; }
    void AddDraws(const View&, DrawList& list) override {
        // The draws point to this component's own mesh and material, so it has to outlive the
        // list.
        for (int i = 0; i < 10; ++i) list.Add({.mesh = &mesh, .part = mesh.parts[0], .material = &material});
    }

private:
    Mesh mesh;
    Material material;
};
REGISTER_COMPONENT(Layers, Drawable);

static const Figure day("a landscape with shadows is drawn", "ms", [] {
    BuildScenery(false);
    return PictureTime();
});

static const Figure night("the same at night, with headlights", "ms", [] {
    BuildScenery(true);
    return PictureTime();
});

static const Figure full("100,000 triangles with shadows and ten full-screen layers are drawn", "ms", [] {
    BuildScenery(false);
    AddTriangles(100000);
    Object::Create("layers").Add<Layers>();
    return PictureTime();
});
