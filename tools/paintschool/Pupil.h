#pragma once
#include "services/street/PaintNetwork.h"

class Chance;

// Learns from its mistakes: each example moves the weights a little towards the right answer.
class Pupil {
public:
    // How each weight of a network should change.
    using Correction = std::vector<std::vector<float>>;

    Pupil(std::vector<std::string> paints, int64_t seed);

    // Adds what one picture teaches. Any thread.
    void Study(const Picture& photo, size_t paint, Correction& correction, Chance& chance) const;
    Correction NoCorrection() const;
    void Learn(const std::vector<Correction>& corrections, float pace);
    const PaintNetwork& Network() const { return network; }

private:
    static std::vector<std::vector<float>*> WeightsOf(PaintNetwork& network);

    PaintNetwork network;
    Correction drift, spread; // of the corrections so far
    int lessons = 0;
};
