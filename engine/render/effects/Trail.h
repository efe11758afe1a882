#pragma once
#include "engine/core/math/Curve.h"
#include "engine/render/Renderer.h"

// A ribbon that its object draws behind itself as it moves.
class Trail : public Renderer {
public:
    void OnEnabled() override;
    void OnLateUpdate() override;

    void Clear() { points.clear(); }

    float time = 1; // until a part of it has gone
    float startWidth = 0.2f, endWidth = 0;
    Gradient color; // from the object to the end

    Bounds MeshBounds() const override;
    Bounds WorldBounds() const override;

protected:
    const Mesh* ShownMesh(const View& view) override;
    Mat4 ShownMatrix() const override;
    const char* UsualShader() const override { return "shaders#trail"; }

private:
    struct Point {
        Vec3 position;
        double madeAt;
    };
    // What the mesh was made for.
    struct Moment {
        double time = -1;
        size_t points = 0;
        Vec3 place{0, 0, 0}, eye{0, 0, 0};

        friend bool operator==(const Moment&, const Moment&) = default;
    };
    std::vector<Point> points; // the newest one last
    float stepLength = 0.1f;
    Mesh mesh;
    Moment meshMoment;

    SCENE_FIELDS(time, startWidth, endWidth, color, stepLength)
};
