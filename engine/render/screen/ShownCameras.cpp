#include "engine/render/screen/ShownCameras.h"
#include "engine/core/Log.h"
#include "engine/render/Camera.h"
#include "engine/render/StageRoot.h"
#include "engine/render/effects/Effects.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/render/gpu/Fingerprint.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/light/Illumination.h"
#include "engine/render/screen/Screen.h"
#include <algorithm>
#include <ranges>

static bool FillsScreen(const Camera& camera) {
    Vec2 start = camera.viewport.min, end = camera.viewport.Max();
    return !camera.target.Shared() && camera.background != Camera::Background::Keep && start.x <= 0 &&
           start.y <= 0 && end.x >= 1 && end.y >= 1;
}

// A stage is built for a picture on the screen. Pictures of the scene itself may show anywhere in it.
static bool IsOffScreen(const Camera& camera, const DrawList& interface) {
    return !camera.target || (StageRoot::Of(*camera.object) && !interface.Shows(*camera.target));
}

static std::vector<Camera*> InTheirOrder(std::vector<Camera*> cameras) {
    // One that was destroyed in this frame is switched off only at its end.
    std::erase_if(cameras, [](const Camera* camera) { return !Entity::IsAlive(camera->GetIdentity()); });
    std::ranges::stable_sort(cameras, {}, &Camera::order);
    return cameras;
}

void ShownCameras::Choose(const DrawList& interface, const View& screen) {
    std::vector<Camera*> all = InTheirOrder(switchedOn);
    bool isHidden = interface.Hides(screen);
    chosen.clear();
    for (Camera* camera : all | std::views::reverse) {
        bool isOnScreen = !camera->target.Shared();
        if (isOnScreen ? !isHidden : !IsOffScreen(*camera, interface)) chosen.emplace_back(camera);
        isHidden |= FillsScreen(*camera);
    }
    std::ranges::reverse(chosen);
}

bool ShownCameras::AreOnScreen() {
    return std::ranges::any_of(chosen, [](auto& camera) { return camera && !camera->target.Shared(); });
}

bool ShownCameras::ShowEdges() {
    return std::ranges::any_of(
        chosen, [](auto& camera) { return camera && !camera->target.Shared() && !Effects::Blurs(*camera); });
}

// Into a texture, which keeps its picture while the scene stands still.
static void RenderIfNew(Camera& camera) {
    camera.target->FollowSize();
    Fingerprint scene;
    scene.Add(GpuObject::CurrentContext());
    ShownCameras::AddPlace(scene, camera);
    ShownCameras::AddScene(scene, camera);
    if (camera.target->Content() == scene.Number()) return;
    camera.Render();
    camera.target->SetContent(scene.Number());
}

static void RenderOnScreen(Camera& camera) {
    Effects::StillPicture(camera) ? Effects::RepeatStill(Screen::Target()) : camera.Render();
}

void ShownCameras::Draw() {
    for (auto& camera : chosen)
        if (camera)
            Log::Guarded("Camera", [&] { camera->target ? RenderIfNew(*camera) : RenderOnScreen(*camera); });
}

void ShownCameras::DrawAll() {
    for (Camera* camera : InTheirOrder(switchedOn))
        if (!camera->target.Shared()) Log::Guarded("Camera", [&] { camera->Render(); });
}

void ShownCameras::AddPlace(Fingerprint& print, const Camera& camera) {
    if (uint64_t still = Effects::StillPicture(camera)) return print.Add(still);
    View view = camera.GetView();
    print.Add(&camera);
    print.Add(camera.target.Get());
    print.Add(view.position);
    print.Add(view.turn);
    print.Add(view.projection);
    print.Add(view.viewport);
    print.Add(camera.layers);
    print.Add(camera.background);
    print.Add(camera.backgroundColor);
}

void ShownCameras::AddScene(Fingerprint& print, const Camera& camera) {
    if (Effects::StillPicture(camera)) return;
    static DrawList& list = *new DrawList;
    View view = camera.GetView();
    Illumination(view).AddTo(print, view);
    list.Gather(view);
    list.AddTo(print, view);
    Effects::AddTo(print, view);
}
