/*
 * Plays its source once as a shift begins: wasShifting remembers the last frame, so a shift that
 * lasts for many frames clicks only once.
 */
#include "engine/audio/GearBoxSound.h"
#include "engine/audio/AudioSource.h"
#include "engine/audio/EngineSound.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(GearBoxSound);

void GearBoxSound::OnLateUpdate() {
    auto* engine = object->GetInParents<EngineSound>();
    auto* source = Get<AudioSource>();
    if (!engine || !source) return;
    source->volume = masterVolume * engine->masterVolume;
    if (engine->isShifting && !std::exchange(wasShifting, true)) source->Play();
    wasShifting = engine->isShifting;
}
