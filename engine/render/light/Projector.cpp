#include "engine/render/light/Projector.h"
#include "engine/render/Renderer.h"
#include "engine/render/StageRoot.h"
#include "engine/render/View.h"
#include "engine/render/gpu/DrawList.h"
#include "engine/scene/Object.h"
#include <algorithm>
#include <glm/gtc/matrix_access.hpp>
#include <glm/gtc/matrix_transform.hpp>

REGISTER_COMPONENT(Projector, Drawable);

bool Projector::IsSeenBy(const View& view) const {
    return view.camera && !view.isShadow && material && StageRoot::Of(*object) == view.stage;
}

Mat4 Projector::ToBox() const {
    Vec3 whole(size * aspectRatio * 2, size * 2, farPlane);
    Mat4 place =
        glm::translate(Mat4(1), GetTransform().Position()) * glm::mat4_cast(GetTransform().Rotation());
    return glm::inverse(glm::scale(glm::translate(place, Vec3(-whole.x / 2, -whole.y / 2, 0)), whole));
}

void Projector::AddDraws(const View& view, DrawList& list) {
    Mat4 toBox = ToBox();
    // Surfaces are drawn relative to the camera.
    Mat4 fromCamera = glm::translate(toBox, view.position);
    place.SetVector("projectorX", glm::row(fromCamera, 0));
    place.SetVector("projectorY", glm::row(fromCamera, 1));
    place.SetVector("projectorZ", glm::row(fromCamera, 2));
    for (Drawable* drawable : All()) {
        auto* renderer = dynamic_cast<Renderer*>(drawable);
        if (!renderer || (ignoredLayers >> renderer->object->layer & 1) != 0 || !renderer->IsSeenBy(view))
            continue;
        Bounds inBox = renderer->WorldBounds().Transformed(toBox);
        Vec3 gap = glm::abs(inBox.center - 0.5f) - inBox.extents;
        if (std::max({gap.x, gap.y, gap.z}) < 0.5f) renderer->AddDraws(view, list, material.Get(), place);
    }
}
