#pragma once
#include <vector>

// What each adds to its sum, and then what each makes of the first value, of the second ...
struct Neurons {
    int count = 0;
    std::vector<float> weights;
};

// Values for each cell of a picture, one cell after the other: what a network sees, and what it makes of it.
struct Layer {
    // The cells of one sum: a square, the next one some steps on. The first begins outside.
    struct Reach {
        int side, step, outside;
    };

    Layer Sum(const Reach& reach, const Neurons& neurons) const;
    // There are as many neurons as values, and each looks at its own one alone.
    Layer SumEach(const Reach& reach, const Neurons& neurons) const;
    // One cell, with the mean of all.
    Layer Mean() const;

    int columns = 0, rows = 0, depth = 0;
    std::vector<float> values;

private:
    template <class Add> Layer Gather(const Reach& reach, const Neurons& neurons, Add add) const;
};
