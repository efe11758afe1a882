#include "engine/ui/canvas/CanvasMesh.h"
#include "engine/render/View.h"
#include "engine/render/gpu/DrawList.h"

static bool Overlap(const Rect& a, const Rect& b) {
    return a.min.x < b.Max().x && b.min.x < a.Max().x && a.min.y < b.Max().y && b.min.y < a.Max().y;
}

static Rect BoundsOf(std::span<const Vertex> corners) {
    Vec2 min(corners[0].position), max = min;
    for (const Vertex& corner : corners) {
        min = glm::min(min, Vec2(corner.position));
        max = glm::max(max, Vec2(corner.position));
    }
    return {min, max - min};
}

void CanvasMesh::Begin() {
    mesh.Clear();
    batches.clear();
    pieces.clear();
}

// An earlier draw of the same look takes it in, unless something between them would then cover it.
int CanvasMesh::FindBatch(const Look& look, const Rect& bounds) {
    constexpr int MostLookedAt = 16;
    int last = int(batches.size()) - 1;
    for (int i = last; i >= 0 && i > last - MostLookedAt; --i) {
        const Batch& batch = batches[size_t(i)];
        if (batch.look == look) return i;
        if (batch.look.masking != Draw::Masking::None || Overlap(batch.bounds, bounds)) break;
    }
    batches.push_back({look, bounds, -1, -1, {}});
    return last + 1;
}

void CanvasMesh::Add(const Look& look, std::span<const Vertex> corners) {
    if (corners.empty()) return;
    Rect bounds = BoundsOf(corners);
    if (look.clip && !Overlap(*look.clip, bounds)) return;
    Batch& batch = batches[size_t(FindBatch(look, bounds))];
    batch.bounds = Around(batch.bounds, bounds);
    int piece = int(pieces.size());
    pieces.push_back({uint32_t(mesh.vertices.size()), uint32_t(corners.size())});
    if (batch.firstPiece < 0)
        batch.firstPiece = piece;
    else
        pieces[size_t(batch.lastPiece)].next = piece;
    batch.lastPiece = piece;
    mesh.vertices.insert(mesh.vertices.end(), corners.begin(), corners.end());
}

void CanvasMesh::End() {
    mesh.indices.reserve(mesh.vertices.size() / 4 * 6);
    for (Batch& batch : batches) {
        batch.part.first = uint32_t(mesh.indices.size());
        for (int i = batch.firstPiece; i >= 0; i = pieces[size_t(i)].next) {
            const Piece& piece = pieces[size_t(i)];
            for (uint32_t a = piece.firstVertex; a < piece.firstVertex + piece.vertexCount; a += 4)
                mesh.indices.insert(mesh.indices.end(), {a, a + 1, a + 2, a, a + 2, a + 3});
        }
        batch.part.count = uint32_t(mesh.indices.size()) - batch.part.first;
    }
    mesh.Changed();
}

// In the picture's pixels.
static Rect OnScreen(const Rect& area, const Mat4& matrix, const View& view) {
    Vec2 min(INFINITY), max(-INFINITY);
    for (Vec2 share : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
        Vec3 point(matrix * Vec4(area.min + area.size * share, 0, 1));
        Vec4 place = view.projection * Vec4(view.FromWorld(point), 1);
        Vec2 pixel = view.viewport.min + (Vec2(place) / place.w * 0.5f + 0.5f) * view.viewport.size;
        min = glm::min(min, pixel);
        max = glm::max(max, pixel);
    }
    min = glm::clamp(glm::round(min), view.viewport.min, view.viewport.Max());
    max = glm::clamp(glm::round(max), view.viewport.min, view.viewport.Max());
    return {min, max - min};
}

void CanvasMesh::AddDraws(const View& view, DrawList& list, const Draw& shared) const {
    for (const Batch& batch : batches) {
        if (batch.look.texture.Shared() && !batch.look.texture) continue; // destroyed
        Draw draw = shared;
        draw.mesh = &mesh;
        draw.part = batch.part;
        draw.material = batch.look.material.Get();
        draw.texture = batch.look.texture.Get();
        draw.masks = batch.look.masks;
        draw.masking = batch.look.masking;
        if (batch.look.clip) {
            draw.clip = OnScreen(*batch.look.clip, shared.matrix, view);
            if (draw.clip->size.x <= 0 || draw.clip->size.y <= 0) continue;
        }
        list.Add(draw);
    }
}
