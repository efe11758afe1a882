#include "services/street/PaintNetwork.h"
#include "engine/files/Json.h"
#include "engine/render/pictures/Photo.h"
#include "services/street/PhotoFrame.h"
#include <algorithm>
#include <cmath>
#include <functional>

namespace {

// The file has one line for each neuron, in thousandths.
Neurons Read(const Json::List& lines) {
    Neurons neurons{int(lines.size()), {}};
    if (lines.empty()) return neurons;
    neurons.weights.resize(lines.size() * lines[0].Size());
    for (size_t neuron = 0; neuron < lines.size(); ++neuron)
        for (size_t i = 0; i < lines[0].Size(); ++i)
            neurons.weights[i * lines.size() + neuron] = float(lines[neuron][i].Number().value_or(0)) / 1000;
    return neurons;
}

Json LineOf(const Neurons& neurons, size_t neuron) {
    Json line = Json::MakeList();
    for (size_t i = neuron; i < neurons.weights.size(); i += size_t(neurons.count))
        line.Add(int(std::lround(neurons.weights[i] * 1000)));
    return line;
}

}

PaintNetwork::PaintNetwork(const Json& file) {
    for (const Json& neurons : file["layers"].Items()) layers.push_back(Read(neurons.Items()));
    Json::List lines;
    for (auto& [name, line] : file["paints"].Members()) {
        paints.push_back(name);
        lines.push_back(line);
    }
    likeness = Read(lines);
}

Json PaintNetwork::ToJson() const {
    Json file;
    for (const Neurons& neurons : layers) {
        Json lines = Json::MakeList();
        for (int neuron = 0; neuron < neurons.count; ++neuron) lines.Add(LineOf(neurons, size_t(neuron)));
        file["layers"].Add(std::move(lines));
    }
    for (size_t paint = 0; paint < paints.size(); ++paint)
        file["paints"][paints[paint]] = LineOf(likeness, paint);
    return file;
}

Layer PaintNetwork::Look(const Picture& picture) {
    const Picture photo = PhotoFrame::WithoutSides(picture);
    Layer layer{64, 48, 3, {}};
    const Picture small =
        Photo::Shrunk(Photo::Middle(photo, photo.width, photo.width * 3 / 4), layer.columns, layer.rows);
    for (size_t i = 0; i < small.pixels.size(); i += 4) {
        auto light = [&](size_t c) { return std::log(float(small.pixels[i + c]) / 255 + 0.05f); };
        const float red = light(0), green = light(1), blue = light(2);
        layer.values.insert(layer.values.end(),
                            {(red + green + blue) / 3 + 1, (red - green) * 2, (green - blue) * 2});
    }
    return layer;
}

Layer PaintNetwork::Next(const Layer& last, const Neurons& neurons) {
    Layer next = last.Sum({3, 2, 1}, neurons);
    for (float& value : next.values) value = std::max(value, 0.0f);
    return next;
}

std::vector<float> PaintNetwork::Compare(const Layer& last) const {
    return Layer{1, 1, int(last.values.size()), last.values}.Sum({1, 1, 0}, likeness).values;
}

// What it shows, as a mirror would.
static Layer Mirrored(const Layer& layer) {
    Layer mirrored{layer.columns, layer.rows, layer.depth, {}};
    for (int cell = 0; cell < layer.columns * layer.rows; ++cell) {
        int column = cell % layer.columns, opposite = cell - column + layer.columns - 1 - column;
        auto values = layer.values.begin() + opposite * layer.depth;
        mirrored.values.insert(mirrored.values.end(), values, values + layer.depth);
    }
    return mirrored;
}

// A second look steadies the answer where two paints are close.
std::string PaintNetwork::FindPaint(const Picture& photo) const {
    const Layer seen = Look(photo);
    std::vector<float> sums(paints.size());
    for (Layer layer : {seen, Mirrored(seen)}) {
        for (const Neurons& neurons : layers) layer = Next(layer, neurons);
        std::ranges::transform(sums, Compare(layer), sums.begin(), std::plus());
    }
    return paints.at(size_t(std::ranges::max_element(sums) - sums.begin()));
}
