#include "services/street/PaintNetwork.h"
#include "engine/files/Json.h"
#include "engine/render/pictures/Photo.h"
#include <algorithm>
#include <cmath>
#include <functional>

namespace {

// An upright photo lies between blurred sides in a wide frame.
Picture WithoutSides(const Picture& picture) {
    constexpr int Edge = 16;
    auto isBlurred = [&](int x) {
        for (int y = 1; y < picture.height; ++y)
            if (std::abs(picture.At(x, y)[1] - picture.At(x, y - 1)[1]) > Edge) return false;
        return true;
    };
    int side = 0;
    while (side < picture.width / 3 && isBlurred(side) && isBlurred(picture.width - 1 - side)) ++side;
    return Photo::Middle(picture, picture.width - 2 * side, picture.height);
}

// The file has one line for each neuron, in thousandths.
PaintNetwork::Neurons Read(const Json::List& lines) {
    PaintNetwork::Neurons neurons{int(lines.size()), {}};
    if (lines.empty()) return neurons;
    neurons.weights.resize(lines.size() * lines[0].Size());
    for (size_t neuron = 0; neuron < lines.size(); ++neuron)
        for (size_t i = 0; i < lines[0].Size(); ++i)
            neurons.weights[i * lines.size() + neuron] = float(lines[neuron][i].Number().value_or(0)) / 1000;
    return neurons;
}

Json LineOf(const PaintNetwork::Neurons& neurons, size_t neuron) {
    Json line = Json::MakeList();
    for (size_t i = neuron; i < neurons.weights.size(); i += size_t(neurons.count))
        line.Add(int(std::lround(neurons.weights[i] * 1000)));
    return line;
}

#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wpass-failed" // with the sanitizers it stays as it is
void AddTo(float* __restrict sums, const float* values, int valueCount, const float* __restrict weights,
           int count) {
    for (int i = 0; i < valueCount; ++i, weights += count)
        if (float value = values[i]; value != 0) {
#pragma clang loop vectorize(enable)
            for (int neuron = 0; neuron < count; ++neuron) sums[neuron] += value * weights[neuron];
        }
}
#pragma clang diagnostic pop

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

PaintNetwork::Layer PaintNetwork::Look(const Picture& picture) {
    const Picture photo = WithoutSides(picture);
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

PaintNetwork::Layer PaintNetwork::Next(const Layer& last, const Neurons& neurons) {
    Layer next{(last.columns + 1) / 2, (last.rows + 1) / 2, neurons.count, {}};
    for (int cell = 0; cell < next.columns * next.rows; ++cell) {
        next.values.insert(next.values.end(), neurons.weights.begin(),
                           neurons.weights.begin() + neurons.count);
        float* sums = &next.values[size_t(cell * neurons.count)];
        for (int near = 0; near < 9; ++near) {
            int column = cell % next.columns * 2 + near % 3 - 1, row = cell / next.columns * 2 + near / 3 - 1;
            if (column < 0 || row < 0 || column >= last.columns || row >= last.rows) continue;
            AddTo(sums, &last.values[size_t((row * last.columns + column) * last.depth)], last.depth,
                  &neurons.weights[size_t((1 + near * last.depth) * neurons.count)], neurons.count);
        }
        for (int neuron = 0; neuron < neurons.count; ++neuron) sums[neuron] = std::max(sums[neuron], 0.0f);
    }
    return next;
}

std::vector<float> PaintNetwork::Compare(const Layer& last) const {
    std::vector<float> sums(likeness.weights.begin(), likeness.weights.begin() + likeness.count);
    AddTo(sums.data(), last.values.data(), int(last.values.size()), &likeness.weights[size_t(likeness.count)],
          likeness.count);
    return sums;
}

// What it shows, as a mirror would.
static PaintNetwork::Layer Mirrored(const PaintNetwork::Layer& layer) {
    PaintNetwork::Layer mirrored{layer.columns, layer.rows, layer.depth, {}};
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
