#include "services/street/Layer.h"
#include <algorithm>

#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wpass-failed" // with the sanitizers it stays as it is

template <class Add> Layer Layer::Gather(const Reach& reach, const Neurons& neurons, Add add) const {
    Layer next{
        (columns + reach.step - 1) / reach.step, (rows + reach.step - 1) / reach.step, neurons.count, {}};
    next.values.reserve(size_t(next.columns * next.rows * next.depth));
    for (int cell = 0; cell < next.columns * next.rows; ++cell) {
        next.values.insert(next.values.end(), neurons.weights.begin(),
                           neurons.weights.begin() + neurons.count);
        float* sums = &next.values[size_t(cell * neurons.count)];
        for (int near = 0; near < reach.side * reach.side; ++near) {
            int column = cell % next.columns * reach.step + near % reach.side - reach.outside,
                row = cell / next.columns * reach.step + near / reach.side - reach.outside;
            if (column >= 0 && row >= 0 && column < columns && row < rows)
                add(sums, &values[size_t((row * columns + column) * depth)], near);
        }
    }
    return next;
}

Layer Layer::Sum(const Reach& reach, const Neurons& neurons) const {
    return Gather(reach, neurons, [&](float* __restrict sums, const float* cell, int near) {
        const int count = neurons.count;
        const float* __restrict weights = &neurons.weights[size_t((1 + near * depth) * count)];
        for (int i = 0; i < depth; ++i, weights += count)
            if (float value = cell[i]; value != 0) {
#pragma clang loop vectorize(enable)
                for (int neuron = 0; neuron < count; ++neuron) sums[neuron] += value * weights[neuron];
            }
    });
}

Layer Layer::SumEach(const Reach& reach, const Neurons& neurons) const {
    return Gather(reach, neurons, [&](float* __restrict sums, const float* __restrict cell, int near) {
        const int count = neurons.count;
        const float* __restrict weights = &neurons.weights[size_t((1 + near) * count)];
#pragma clang loop vectorize(enable)
        for (int i = 0; i < count; ++i) sums[i] += cell[i] * weights[i];
    });
}

#pragma clang diagnostic pop

Layer Layer::Mean() const {
    Layer mean{1, 1, depth, std::vector<float>(size_t(depth))};
    for (size_t i = 0; i < values.size(); ++i) mean.values[i % mean.values.size()] += values[i];
    for (float& value : mean.values) value /= float(columns * rows);
    return mean;
}
