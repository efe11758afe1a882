#pragma once
#include "engine/render/gpu/Draw.h"
#include <span>
#include <vector>

class Fingerprint;
class Illumination;
class Raster;
struct View;

// All draws of one picture: gathered, sorted, drawn.
class DrawList {
public:
    // Asks every drawable that the view may show.
    void Gather(const View& view);
    void Add(const Draw& draw) { draws.push_back(draw); }
    void Clear() { draws.clear(); }
    size_t Count() const { return draws.size(); }
    // Whether one of them, in a plain colour, hides all that lies behind the view.
    bool Hides(const View& view) const;
    // Leaves out what lies below such a one.
    void DropHidden(const View& view);
    bool Shows(const Texture& texture) const;
    // What would change their look.
    void AddTo(Fingerprint& print, const View& view) const;
    void AddTo(Raster& raster, const View& view) const;
    // Into the target that is bound, or only into some areas of it; the list is empty then.
    void Run(const View& view, Illumination& light, std::span<const Rect> areas = {});
    // How far they lie from the sun; the list stays. What throws no shadow into the picture is left out.
    void RunShadows(const View& view, const View& picture, float ground) const;
    // In the view's own directions, around its position; none when nothing is to be drawn.
    std::optional<Bounds> BoundsIn(const View& view) const;

private:
    void Sort(const View& view);

    std::vector<Draw> draws;
    std::vector<std::pair<uint64_t, uint32_t>> order;
};
