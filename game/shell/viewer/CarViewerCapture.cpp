/*
 * Saves a row of pictures of the viewer's car, turned a little further for each. A series stops
 * the viewer's own motion, has it load the car anew, waits until the car is there, and then masks
 * the ground, turns and saves in one go before it puts the scene back. Turning and loading go
 * through the CarViewer, the pictures through the CaptureWithAlpha.
 */
#include "game/shell/viewer/CarViewerCapture.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Material.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Object.h"
#include "game/shell/viewer/CaptureWithAlpha.h"
#include "game/shell/viewer/CarViewer.h"
#include <algorithm>

REGISTER_COMPONENT(CarViewerCapture);

void CarViewerCapture::OnCreated() {
    RecalculateRotationAngle();
    if (!carviewer) carviewer = Get<CarViewer>();
    LookForCamera();
}

void CarViewerCapture::LookForCamera() {
    if (!alphaCamera) alphaCamera = object->Root().GetInChildren<CaptureWithAlpha>(true);
}

glm::ivec2 CarViewerCapture::GetCameraSize() const {
    return alphaCamera ? alphaCamera->CameraSize() : glm::ivec2(0);
}

void CarViewerCapture::RecalculateRotationAngle() {
    // Both ends of the arc get a picture, hence one turn fewer than steps: 90 degrees in 7 steps
    // make -15 each. A single step needs no turn, and would divide by zero.
    rotationAmount = steps > 1 ? -divideOverAngle / (steps - 1) : 0;
}

// Centres the arc on 180. With 90 degrees it starts at 135, and as OnRotateCars subtracts its
// angle, turns of -15 lead up to 225.
void CarViewerCapture::SetStartRotation() { carviewer->RotateCarsToAngle(180 - divideOverAngle / 2); }

void CarViewerCapture::RotateCar() {
    RecalculateRotationAngle();
    carviewer->OnRotateCars(rotationAmount);
}

void CarViewerCapture::SetupScene() {
    if (!ground) return;
    if (!maskingMaterial) return ground->object->SetActive(false);
    // Any negative value, such as the default -1, gives queue 1000.
    maskingMaterial->queue = maskingValue < 0 ? 1000 : maskingValue;
    auto mask = [this](const Ref<Renderer>& renderer) {
        // Remembered before they are replaced, since ResetScene has no other source for them.
        unmasked.emplace_back(renderer, renderer->SharedMaterials());
        renderer->SetMaterials({maskingMaterial});
    };
    mask(ground);
    std::ranges::for_each(masks, mask);
}

void CarViewerCapture::ResetScene() {
    if (ground) ground->object->SetActive(true);
    // The list is emptied as it is read, so a second reset changes no materials and the next
    // series starts afresh.
    for (auto& [renderer, materials] : std::exchange(unmasked, {})) renderer->SetMaterials(materials);
}

void CarViewerCapture::SetUpCarViewer() {
    carviewer->rotateSpeed = 0;
    carviewer->keepRotation = true;
    ApplyNewSettings();
}

void CarViewerCapture::SetCarStatic() {
    carviewer->addParticles = carviewer->rotateWheels = false;
    ApplyNewSettings();
}

void CarViewerCapture::ApplyNewSettings() {
    // The viewer's settings only take hold with the next car, so it steps one on and one back.
    carviewer->Bttn_ChangeCar(1);
    carviewer->Bttn_ChangeCar(-1);
}

Until CarViewerCapture::PauseFor(float time) {
    return {[end = Clock::RealSeconds() + time] { return Clock::RealSeconds() >= end; }};
}

void CarViewerCapture::SaveSeries() {
    // The flag goes up before the routine starts, so a second call during its waits does nothing.
    if (!std::exchange(isSaving, true)) Start(SeriesIE());
}

Routine CarViewerCapture::SeriesIE() {
    SetUpCarViewer();
    SetCarStatic();
    co_await Until{[this] { return !carviewer->IsLoadingCar(); }};
    co_await PauseFor(0.5f); // its wheels and items follow
    // May be cleared this early because nothing below waits: no other call can come in before the
    // scene is reset.
    isSaving = false;
    std::string name = fileName.empty() ? carviewer->CurrentName() : fileName;
    SetupScene();
    SetStartRotation();
    // All in one frame, so that nobody can change the car in between.
    Log::Guarded("turntable series", [&] {
        // The first picture that fails ends the series, but the return only leaves the lambda, so
        // ResetScene still runs.
        for (int step = 1; float(step) <= steps; ++step, RotateCar())
            if (!alphaCamera->SaveScreenshot(useCameraSize, width, height, upscaleFactor,
                                             name + "_" + std::to_string(step), subfolder, isAccessory))
                return;
    });
    ResetScene();
}
