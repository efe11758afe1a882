#include "services/street/PictureNetwork.h"
#include "engine/core/Error.h"
#include "engine/files/Files.h"
#include "engine/render/pictures/Photo.h"
#include "services/backend/Values.h"
#include <algorithm>
#include <cmath>
#include <functional>
#include <numeric>
#include <utility>

PictureNetwork::PictureNetwork(const std::filesystem::path& folder)
    : file(Json::Parse(Files::ReadText("layers.json", folder).value_or("")).value_or(Json())),
      numbers(Files::ReadBytes("numbers.bin", folder).value_or("")) {
    if (file.IsNull() || numbers.empty()) throw Error("The network that knows photos is missing");
}

std::map<std::string, float> PictureNetwork::Look(const Picture& picture) const {
    const Picture small = Photo::Shrunk(picture, Side, Side);
    Layer layer{Side, Side, 3, {}};
    for (int row = Side - 1; row >= 0; --row) // from the top
        for (int column = 0; column < Side; ++column)
            for (int c = 0; c < 3; ++c) layer.values.push_back(float(small.At(column, row)[c]) / 127.5f - 1);
    const std::vector<float> shares = Compute(std::move(layer));
    std::map<std::string, float> vehicles;
    for (auto& [name, answer] : file["vehicles"].Members())
        vehicles[name] = shares.at(size_t(answer.Int().value()));
    return vehicles;
}

std::vector<float> PictureNetwork::Compute(Layer layer) const {
    Layer last, beforeLast; // of those that are not cut
    for (const Json& step : file["layers"].Items()) {
        const std::string kind = TextOf(step, "kind");
        if (kind == "add")
            std::ranges::transform(layer.values, beforeLast.values, layer.values.begin(), std::plus());
        else
            layer = kind == "mean" ? layer.Mean() : Next(layer, step);
        if (kind == "add" || (kind == "full" && !Flag(step, "cut"))) beforeLast = std::exchange(last, layer);
    }
    const float most = std::ranges::max(layer.values);
    for (float& value : layer.values) value = std::exp(value - most);
    const float sum = std::accumulate(layer.values.begin(), layer.values.end(), 0.0f);
    for (float& value : layer.values) value /= sum;
    return layer.values;
}

Layer PictureNetwork::Next(const Layer& last, const Json& step) const {
    const bool isFull = TextOf(step, "kind") == "full";
    const int side = int(Whole(step, "side")), stride = int(Whole(step, "stride")),
              count = int(Whole(step, "outputs"));
    const size_t weights = size_t(side * side * count * (isFull ? last.depth : 1));
    Neurons neurons{count, std::vector<float>(size_t(count))};
    neurons.weights.reserve(size_t(count) + weights);
    numbers.copy(reinterpret_cast<char*>(neurons.weights.data()), neurons.weights.size() * sizeof(float),
                 size_t(Whole(step, "biases")));
    const float zero = float(Whole(step, "zero")), scale = float(Real(step, "scale"));
    for (char number : std::string_view(numbers).substr(size_t(Whole(step, "weights")), weights))
        neurons.weights.push_back((float(uint8_t(number)) - zero) * scale);

    const int missing = (last.columns - 1) / stride * stride + side - last.columns; // at both edges together
    const Layer::Reach reach{side, stride, std::max(missing, 0) / 2};
    Layer next = isFull ? last.Sum(reach, neurons) : last.SumEach(reach, neurons);
    if (Flag(step, "cut"))
        for (float& value : next.values) value = std::clamp(value, 0.0f, 6.0f);
    return next;
}
