#include "engine/render/rig/Director.h"
#include "engine/core/Log.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/StageRoot.h"
#include "engine/render/rig/VirtualCamera.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(Director);

static std::vector<Director*> directors;

void Director::OnEnabled() {
    directors.push_back(this);
    hasView = false;
}

void Director::OnDisabled() { std::erase(directors, this); }

Director* Director::Main() {
    for (Director* director : directors)
        if (!StageRoot::Of(*director->object)) return director;
    return nullptr;
}

void Director::RunAll() {
    for (Director* director : directors) Log::Guarded("Director", [&] { director->Direct(); });
}

VirtualCamera* Director::Choose() const {
    const Object* stage = StageRoot::Of(*object);
    VirtualCamera* best = nullptr;
    for (VirtualCamera* candidate : VirtualCamera::Active())
        if (StageRoot::Of(*candidate->object) == stage && (!best || candidate->priority >= best->priority))
            best = candidate;
    return best;
}

void Director::Direct() {
    VirtualCamera* chosen = Choose();
    auto* camera = Get<Camera>();
    if (!chosen || !camera) return;
    Transform& place = GetTransform();
    if (shown != chosen) {
        shown = chosen;
        from = {place.Position(), place.Rotation(), camera->fieldOfView};
        blended = 0;
        // The first view is simply there.
        blendLength = hasView && blendStyle != BlendStyle::Cut ? blendTime : 0;
        hasView = true;
    }
    blended += Clock::FrameTime();
    float share = blended < blendLength ? Eased(Ease::QuadInOut, blended / blendLength) : 1;
    CameraPose pose = Lerp(from, chosen->Pose(camera->Aspect()), share);
    place.SetPosition(pose.position);
    place.SetRotation(pose.rotation);
    camera->fieldOfView = pose.fieldOfView;
}
