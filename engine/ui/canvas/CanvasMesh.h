#pragma once
#include "engine/render/Material.h"
#include "engine/render/gpu/Draw.h"
#include "engine/render/pictures/Texture.h"
#include <span>

class DrawList;
struct View;

// The triangles of a canvas, gathered into as few draws as the order of its objects allows.
class CanvasMesh {
public:
    // What lies in one draw has all of this in common.
    struct Look {
        AssetPtr<Material> material;
        AssetPtr<Texture> texture;
        std::optional<Rect> clip; // in the canvas
        int masks = 0;
        Draw::Masking masking = Draw::Masking::None;

        friend bool operator==(const Look&, const Look&) = default;
    };

    void Begin();
    // Four corners a quad, in the canvas.
    void Add(const Look& look, std::span<const Vertex> corners);
    void End();

    // shared: what all draws have in common.
    void AddDraws(const View& view, DrawList& list, const Draw& shared) const;

private:
    struct Batch {
        Look look;
        Rect bounds;
        int firstPiece, lastPiece;
        Mesh::Part part;
    };
    struct Piece {
        uint32_t firstVertex, vertexCount;
        int next = -1;
    };

    int FindBatch(const Look& look, const Rect& bounds);

    Mesh mesh;
    std::vector<Batch> batches;
    std::vector<Piece> pieces;
};
