#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(SpriteRenderer, Renderer);

Rect SpriteRenderer::Area() const {
    if (!sprite || !sprite->texture) return {};
    Vec2 size = sprite->area.size / sprite->pixelsPerUnit;
    return {-sprite->pivot * size, size};
}

Bounds SpriteRenderer::MeshBounds() const {
    Rect area = Area();
    return BoundsOf(Vec3(area.min, 0), Vec3(area.Max(), 0));
}

const Mesh* SpriteRenderer::ShownMesh(const View&) {
    if (!sprite || !sprite->texture) return nullptr;
    Look look{sprite, color, isFlipped};
    if (look == meshLook) return &mesh;
    meshLook = look;
    Rect area = Area(), uv = sprite->Uv();
    if (isFlipped) uv = {{uv.Max().x, uv.min.y}, {-uv.size.x, uv.size.y}};
    mesh.Clear();
    auto corner = [&](float x, float y) {
        Vec2 share(x, y);
        return Vertex{.position = Vec3(area.min + share * area.size, 0),
                      .normal = {0, 0, -1},
                      .uv = uv.min + share * uv.size,
                      .color = color};
    };
    mesh.AddQuad(corner(0, 0), corner(0, 1), corner(1, 1), corner(1, 0));
    return &mesh;
}
