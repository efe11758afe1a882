/*
 * Keeps the listeners that are switched on in that order, so Present finds the latest one last.
 */
#include "engine/audio/AudioListener.h"

REGISTER_COMPONENT(AudioListener);

static std::vector<AudioListener*> listeners;

AudioListener* AudioListener::Present() { return listeners.empty() ? nullptr : listeners.back(); }
void AudioListener::OnEnabled() { listeners.push_back(this); }
void AudioListener::OnDisabled() { std::erase(listeners, this); }
