/*
 * Turns filter frequencies written per group into shares of low and high tones. SetFloat keeps
 * them in the mixer it is called on; Of searches the enabled mixers for them and leaves both
 * shares at 1 where none knows the group.
 */
#include "engine/audio/AudioMixer.h"
#include "engine/core/Log.h"
#include <algorithm>
#include <cmath>

REGISTER_COMPONENT(AudioMixer);

static std::vector<AudioMixer*> mixers;

void AudioMixer::OnEnabled() { mixers.push_back(this); }
void AudioMixer::OnDisabled() { std::erase(mixers, this); }

void AudioMixer::SetFloat(const std::string& parameter, float value) {
    std::string_view suffix = "LPFFrequency";
    bool isLowPass = parameter.ends_with(suffix);
    if (!isLowPass && !parameter.ends_with("HPFFrequency"))
        return Log::Warning("the mixer has no parameter " + parameter);
    // Both suffixes have twelve letters, so one length cuts either: "EngineLPFFrequency" leaves
    // "Engine".
    std::string_view name = std::string_view(parameter).substr(0, parameter.size() - suffix.size());
    auto group = std::ranges::find(groups, name, &Group::name);
    if (group == groups.end()) group = groups.insert(group, {std::string(name), {}});
    // The device knows shares of the tones above 5000 and below 250 hertz only.
    if (isLowPass)
        group->tones.high = 1 / std::hypot(1.0f, 5000 / std::max(value, 1.0f));
    else
        group->tones.low = 1 / std::hypot(1.0f, value / 250);
}

AudioMixer::Tones AudioMixer::Of(std::string_view group) {
    Tones tones;
    // No early end: a later match has to replace an earlier one.
    for (const AudioMixer* mixer : mixers)
        for (const Group& candidate : mixer->groups)
            if (candidate.name == group) tones = candidate.tones;
    return tones;
}
