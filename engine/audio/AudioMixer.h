#pragma once
#include "engine/scene/Component.h"

// Filters groups of sources. Its parameters are a group's name and "LPFFrequency" or "HPFFrequency": tones
// above the first and below the second are softened, in hertz.
class AudioMixer : public Component {
public:
    void SetFloat(const std::string& parameter, float value);

    // Shares of a group's tones that are left. Of several mixers that filter it, the one switched on last
    // counts.
    struct Tones {
        float low = 1, high = 1;
    };
    static Tones Of(std::string_view group);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct Group {
        std::string name;
        Tones tones;
    };
    std::vector<Group> groups;
};
