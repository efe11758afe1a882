#include "services/street/CarLook.h"
#include "engine/files/Json.h"
#include "engine/render/pictures/Photo.h"
#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>
#include <vector>

namespace {

// Values for each cell of a picture, one cell after the other.
struct Layer {
    int columns, rows, depth;
    std::vector<float> values;
};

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

// The photo's middle, small. On this scale the same car looks alike in much light and in little.
Layer FirstLayer(const Picture& picture) {
    const Picture photo = WithoutSides(picture);
    Layer layer{64, 48, 3, {}};
    const Picture small =
        Photo::Shrunk(Photo::Middle(photo, photo.width, photo.width * 3 / 4), layer.columns, layer.rows);
    for (size_t i = 0; i < small.pixels.size(); ++i)
        if (i % 4 < 3) layer.values.push_back(std::log(float(small.pixels[i]) / 255 + 0.05f) / 2 + 0.5f);
    return layer;
}

// What a neuron adds to its sum, and then its weights.
std::vector<float> Read(const Json& neuron) {
    std::vector<float> numbers;
    for (const Json& thousandths : neuron.Items())
        numbers.push_back(float(thousandths.Number().value_or(0)) / 1000);
    return numbers;
}

// Half as wide and high: each neuron gives one value for a cell of the last layer and the eight around it.
Layer NextLayer(const Layer& last, const Json& neurons) {
    Layer next{(last.columns + 1) / 2, (last.rows + 1) / 2, int(neurons.Size()), {}};
    next.values.resize(size_t(next.columns * next.rows * next.depth));
    for (int neuron = 0; neuron < next.depth; ++neuron) {
        const std::vector<float> numbers = Read(neurons[neuron]);
        for (int cell = 0; cell < next.columns * next.rows; ++cell) {
            float sum = numbers.at(0);
            for (int near = 0; near < 9; ++near) {
                int column = cell % next.columns * 2 + near % 3 - 1;
                int row = cell / next.columns * 2 + near / 3 - 1;
                if (column < 0 || row < 0 || column >= last.columns || row >= last.rows) continue;
                auto values = last.values.begin() + (row * last.columns + column) * last.depth;
                sum = std::inner_product(values, values + last.depth, numbers.begin() + 1 + near * last.depth,
                                         sum);
            }
            next.values[size_t(cell * next.depth + neuron)] = std::max(sum, 0.0f);
        }
    }
    return next;
}

}

std::string CarLook::FindPaint(const Picture& photo, const Json& network) {
    Layer layer = FirstLayer(photo);
    for (const Json& neurons : network["layers"].Items()) layer = NextLayer(layer, neurons);
    std::string paint;
    float most = std::numeric_limits<float>::lowest();
    for (auto& [name, neuron] : network["paints"].Members()) {
        const std::vector<float> numbers = Read(neuron);
        float likeness =
            std::inner_product(layer.values.begin(), layer.values.end(), numbers.begin() + 1, numbers.at(0));
        if (likeness <= most) continue;
        most = likeness;
        paint = name;
    }
    return paint;
}
