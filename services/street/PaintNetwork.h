#pragma once
#include "services/street/Layer.h"
#include <string>
#include <vector>

class Json;
class Picture;

// The small neural network that tells a car's paint. tools/paints teaches it.
class PaintNetwork {
public:
    PaintNetwork() = default;
    explicit PaintNetwork(const Json& file);
    Json ToJson() const;

    // The photo's middle, small. On this scale the same car looks alike in much light and in little.
    static Layer Look(const Picture& photo);
    // Half as wide and high: each neuron gives one value for a cell of the last layer and the eight around
    // it.
    static Layer Next(const Layer& last, const Neurons& neurons);
    // How much the photo looks like each paint.
    std::vector<float> Compare(const Layer& last) const;
    std::string FindPaint(const Picture& photo) const;

    std::vector<Neurons> layers;
    std::vector<std::string> paints;
    Neurons likeness; // to each paint
};
