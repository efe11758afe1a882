#include "engine/ui/widgets/Image.h"
#include "engine/scene/Object.h"
#include "engine/scene/assets/Assets.h"
#include "engine/ui/canvas/CanvasPainter.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(Image, Graphic);

void Image::SetSprite(AssetPtr<Sprite> newSprite) {
    if (newSprite == sprite) return;
    sprite = std::move(newSprite);
    object->GetRect().MarkForLayout();
}

void Image::SetNativeSize() {
    if (sprite) object->GetRect().SetSize(sprite->Size());
}

void Image::SetAmount(float newAmount) {
    newAmount = Clamp01(newAmount);
    if (newAmount == amount) return;
    amount = newAmount;
    MarkForDrawing();
}

void Image::SetFill(Fill newFill) {
    if (newFill == fill) return;
    fill = newFill;
    MarkForDrawing();
}

float Image::PreferredSize(int axis) const {
    return sprite ? sprite->Size()[axis] : object->GetRect().Size()[axis];
}

namespace {

// Quads of one colour over a rectangle, with the texture stretched between the edges of a sprite.
class Shape {
public:
    Shape(const Rect& place, const Rect& uv, const Vec4& borders, const Vec4& uvBorders,
          const Color32& color) {
        corner.color = color;
        Vec2 size = place.size;
        // Borders that do not fit shrink together.
        float shrink = std::min({1.0f, size.x / std::max(borders.x + borders.z, 0.01f),
                                 size.y / std::max(borders.y + borders.w, 0.01f)});
        for (int axis = 0; axis < 2; ++axis) {
            float low = borders[axis] * shrink, high = borders[axis + 2] * shrink;
            at[axis] = Vec4(0, low, size[axis] - high, size[axis]) + place.min[axis];
            textureAt[axis] =
                Vec4(0, uvBorders[axis], uv.size[axis] - uvBorders[axis + 2], uv.size[axis]) + uv.min[axis];
        }
    }

    void AddCells(float endX) {
        for (int x = 0; x < 3; ++x)
            for (int y = 0; y < 3; ++y) {
                Vec2 low(at[0][x], at[1][y]), high(std::min(at[0][x + 1], endX), at[1][y + 1]);
                if (high.x > low.x && high.y > low.y)
                    AddQuad({low, Vec2(low.x, high.y), high, Vec2(high.x, low.y)}, x, y);
            }
    }

    // A pie that starts at the top.
    void AddPie(float amount, bool isClockwise) {
        Vec2 center(at[0][0] + at[0][3], at[1][0] + at[1][3]), half(at[0][3] - at[0][0], at[1][3] - at[1][0]);
        center *= 0.5f;
        half *= Vec2(isClockwise ? 0.5f : -0.5f, 0.5f);
        // Eighths of a turn: the edge runs straight from each of these points to the next.
        const Vec2 edge[] = {{0, 1}, {1, 1}, {1, 0}, {1, -1}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}, {0, 1}};
        for (int i = 0; i < 8 && amount * 8 > float(i); ++i) {
            float share = std::min(amount * 8 - float(i), 1.0f), angle = share * Pi / 4;
            // Even eighths lead away from the middle of a side, odd ones towards it.
            float way = i % 2 == 0 ? std::tan(angle) : 1 - std::tan(Pi / 4 - angle);
            Vec2 from = center + half * edge[i],
                 to = center + half * LerpUnclamped(edge[i], edge[i + 1], way);
            AddQuad({center, from, to, to}, -1, -1);
        }
    }

    std::span<const Vertex> Corners() const { return {corners, size_t(count)}; }

private:
    void AddQuad(const std::array<Vec2, 4>& points, int x, int y) {
        for (Vec2 point : points) {
            corner.position = Vec3(point, 0);
            corner.uv = {TextureAt(0, x, point.x), TextureAt(1, y, point.y)};
            corners[count++] = corner;
        }
    }
    float TextureAt(int axis, int cell, float place) const {
        int from = std::max(cell, 0), to = cell < 0 ? 3 : cell + 1;
        float share = (place - at[axis][from]) / std::max(at[axis][to] - at[axis][from], 1e-6f);
        return LerpUnclamped(textureAt[axis][from], textureAt[axis][to], share);
    }

    Vec4 at[2], textureAt[2];
    Vertex corner, corners[36];
    int count = 0;
};

}

void Image::Draw(const CanvasPainter& painter) const {
    if (sprite.Shared() && !sprite) return; // destroyed
    Rect place = object->GetRect().GetRect();
    // A plain colour comes from the sheet as well, so that one draw takes it along.
    static const auto& white = *new AssetPtr(Assets::Load<Sprite>("icons/ui/white"));
    const Sprite& shown = sprite ? *sprite : *white;
    const AssetPtr<Texture>& texture = shown.texture;
    if (!texture) return;
    Rect uv = shown.Uv();
    Vec4 borders(0), uvBorders(0);
    if (!sprite) {
        uv = {uv.Center(), {0, 0}};
    } else {
        borders = sprite->border * (100 / sprite->pixelsPerUnit);
        uvBorders = sprite->border * (uv.size.x / sprite->area.size.x);
        uvBorders.y = sprite->border.y * uv.size.y / sprite->area.size.y;
        uvBorders.w = sprite->border.w * uv.size.y / sprite->area.size.y;
    }
    Shape shape(place, uv, borders, uvBorders, color);
    if (fill == Fill::Whole || fill == Fill::FromLeft)
        shape.AddCells(place.min.x + place.size.x * (fill == Fill::Whole ? 1 : amount));
    else
        shape.AddPie(amount, fill == Fill::Clockwise);
    painter.DrawQuads(material, texture, shape.Corners());
}
