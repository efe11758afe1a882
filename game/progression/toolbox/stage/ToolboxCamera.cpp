/*
 * Moves the view by switching stations on, one after the other, and leaves the gliding to the
 * camera rig. StartUp comes first, then LookUp, which leads to LookAtPosition by itself.
 */
#include "game/progression/toolbox/stage/ToolboxCamera.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(ToolboxCamera);

void ToolboxCamera::StartUp() { _cameraMovePosition->SetActive(true); }

void ToolboxCamera::LookUp() {
    _cameraMoveInPosition->SetActive(true);
    Tweens::Call(this, 0.7f, [this] { LookAtPosition(); });
}

void ToolboxCamera::LookAtPosition() {
    if (_cameraLookPosition) _cameraLookPosition->SetActive(true);
}

// Takes over the position only; the rotation stays.
void ToolboxCamera::SetLookAtTransform(const Object& place) {
    lookAtTransform->transform.SetPosition(place.transform.Position());
}

void ToolboxCamera::FadeIn(float time, float delay) {
    Renderer& light = *_fadeOutRenderer;
    auto shine = [&light](float alpha) { light.overrides.SetColor("_TintColor", Color(1, 1, 1, alpha)); };
    // Clear before it is switched on, so the light does not flash up. It appears after the delay
    // and rises to an alpha of 0.4.
    shine(0);
    Tweens::Value(&light, 0, 0.4f, time, shine).Delay(delay).With(Ease::QuadInOut).OnStart([&light] {
        light.object->SetActive(true);
    });
}
