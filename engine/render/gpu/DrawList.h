#pragma once
#include "engine/render/gpu/Draw.h"
#include <vector>

class Fingerprint;
class Illumination;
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
    bool Shows(const Texture& texture) const;
    // What would change their look.
    void AddTo(Fingerprint& print, const View& view) const;
    // Into the target that is bound; the list is empty then.
    void Run(const View& view, Illumination& light);
    // How far they lie from the sun; the list stays.
    void RunShadows(const View& view) const;
    // In the view's own directions, around its position; none when nothing is to be drawn.
    std::optional<Bounds> BoundsIn(const View& view) const;

private:
    void Sort(const View& view);

    std::vector<Draw> draws;
    std::vector<std::pair<uint64_t, uint32_t>> order;
};
