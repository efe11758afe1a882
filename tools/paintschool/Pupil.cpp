#include "tools/paintschool/Pupil.h"
#include "engine/render/pictures/Picture.h"
#include "tools/paintschool/Chance.h"
#include <algorithm>
#include <cmath>

static Neurons Newborn(int count, int inputs, Chance& chance) {
    Neurons neurons{count, std::vector<float>(size_t(count))};
    const float most = std::sqrt(6.0f / float(inputs));
    for (int i = 0; i < count * inputs; ++i) neurons.weights.push_back(chance.Between(-most, most));
    return neurons;
}

Pupil::Pupil(std::vector<std::string> paints, int64_t seed) {
    Chance chance(seed);
    Layer layer = PaintNetwork::Look(Picture(64, 48));
    for (int count : {24, 32, 48, 64}) {
        network.layers.push_back(Newborn(count, 9 * layer.depth, chance));
        layer = PaintNetwork::Next(layer, network.layers.back());
    }
    network.likeness = Newborn(int(paints.size()), int(layer.values.size()), chance);
    network.paints = std::move(paints);
    drift = spread = NoCorrection();
}

std::vector<std::vector<float>*> Pupil::WeightsOf(PaintNetwork& network) {
    std::vector<std::vector<float>*> weights;
    for (Neurons& neurons : network.layers) weights.push_back(&neurons.weights);
    weights.push_back(&network.likeness.weights);
    return weights;
}

Pupil::Correction Pupil::NoCorrection() const {
    Correction none;
    for (const Neurons& neurons : network.layers) none.emplace_back(neurons.weights.size());
    none.emplace_back(network.likeness.weights.size());
    return none;
}

// What the faults of some sums tell about their weights, and about the values that went in, if anybody asks.
static void Blame(const float* faults, int count, const float* values, float* valueFaults, int valueCount,
                  const float* weights, float* correction) {
    for (int i = 0; i < valueCount; ++i)
        if (float value = values[i]; value != 0)
            for (int n = 0; n < count; ++n) correction[i * count + n] += value * faults[n];
    for (int i = 0; i < valueCount && valueFaults; ++i) {
        float sum = 0;
        for (int n = 0; n < count; ++n) sum += weights[i * count + n] * faults[n];
        valueFaults[i] += sum;
    }
}

// The faults of the last layer's values from those of the next one's.
static std::vector<float> BlameLayer(const Layer& last, const Layer& next, const std::vector<float>& faults,
                                     const Neurons& neurons, std::vector<float>& correction, bool isFirst) {
    std::vector<float> lastFaults(last.values.size()), fault(size_t(neurons.count));
    for (int cell = 0; cell < next.columns * next.rows; ++cell) {
        bool isRight = true;
        for (size_t n = 0, i = size_t(cell * neurons.count); n < fault.size(); ++n, ++i) {
            fault[n] = next.values[i] > 0 ? faults[i] : 0; // who was silent learns nothing
            correction[n] += fault[n];
            isRight &= fault[n] == 0;
        }
        for (int near = 0; near < 9 && !isRight; ++near) {
            int column = cell % next.columns * 2 + near % 3 - 1, row = cell / next.columns * 2 + near / 3 - 1;
            if (column < 0 || row < 0 || column >= last.columns || row >= last.rows) continue;
            auto from = size_t((row * last.columns + column) * last.depth),
                 weight = size_t((1 + near * last.depth) * neurons.count);
            Blame(fault.data(), neurons.count, &last.values[from], isFirst ? nullptr : &lastFaults[from],
                  last.depth, &neurons.weights[weight], &correction[weight]);
        }
    }
    return lastFaults;
}

void Pupil::Study(const Picture& photo, size_t paint, Correction& correction, Chance& chance) const {
    std::vector<Layer> seen{PaintNetwork::Look(photo)};
    for (const Neurons& neurons : network.layers) seen.push_back(PaintNetwork::Next(seen.back(), neurons));
    constexpr float Forgotten = 0.3f; // so that no single clue decides
    for (float& value : seen.back().values) value = chance.Happens(Forgotten) ? 0 : value / (1 - Forgotten);
    std::vector<float> faults = network.Compare(seen.back());
    const float most = *std::ranges::max_element(faults);
    float sum = 0;
    for (float& fault : faults) sum += fault = std::exp(fault - most);
    constexpr float Doubt = 0.05f; // nobody is ever sure
    for (float& fault : faults) fault = fault / sum - Doubt / float(faults.size());
    faults[paint] -= 1 - Doubt;

    const Neurons& likeness = network.likeness;
    std::vector<float> lastFaults(seen.back().values.size());
    for (size_t n = 0; n < faults.size(); ++n) correction.back()[n] += faults[n];
    Blame(faults.data(), likeness.count, seen.back().values.data(), lastFaults.data(), int(lastFaults.size()),
          &likeness.weights[size_t(likeness.count)], &correction.back()[size_t(likeness.count)]);
    for (size_t layer = network.layers.size(); layer-- > 0;)
        lastFaults = BlameLayer(seen[layer], seen[layer + 1], lastFaults, network.layers[layer],
                                correction[layer], layer == 0);
}

void Pupil::Learn(const std::vector<Correction>& corrections, float pace) {
    ++lessons;
    const float early =
        std::sqrt(1 - std::pow(0.999f, float(lessons))) / (1 - std::pow(0.9f, float(lessons)));
    auto weights = WeightsOf(network);
    for (size_t part = 0; part < weights.size(); ++part) {
        std::vector<float> wrong(weights[part]->size());
        for (const Correction& correction : corrections)
            for (size_t i = 0; i < wrong.size(); ++i) wrong[i] += correction[part][i];
        for (size_t i = 0; i < wrong.size(); ++i) {
            wrong[i] /= float(corrections.size());
            float& weight = (*weights[part])[i];
            drift[part][i] += (wrong[i] - drift[part][i]) * 0.1f;
            spread[part][i] += (wrong[i] * wrong[i] - spread[part][i]) * 0.001f;
            weight -= pace * (early * drift[part][i] / (std::sqrt(spread[part][i]) + 1e-8f) + 0.01f * weight);
        }
    }
}
