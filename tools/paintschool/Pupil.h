#pragma once
#include "services/street/PaintNetwork.h"

// Learns from its mistakes: each example moves the weights a little towards the right answer.
class Pupil {
public:
    // As strong as the weights of a network; how each should change.
    using Correction = std::vector<std::vector<float>>;

    Pupil(std::vector<std::string> paints, int64_t seed);

    // Adds what one picture teaches. Any thread.
    void Study(const Picture& photo, size_t paint, Correction& correction) const;
    Correction NoCorrection() const;
    void Learn(const std::vector<Correction>& corrections, float pace);
    // Its opinion over the last while, which is steadier than that of the moment.
    const PaintNetwork& Network() const { return steady; }

private:
    static std::vector<std::vector<float>*> WeightsOf(PaintNetwork& network);

    PaintNetwork network, steady;
    Correction drift, spread; // of the corrections so far
    int lessons = 0;
};
