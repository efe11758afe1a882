#include "game/visuals/lights/ManualLensFlare.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/data/races/CurrentRace.h"
#include <glm/geometric.hpp>

REGISTER_COMPONENT(ManualLensFlare);

void ManualLensFlare::OnStarted() {
    if (CurrentRace::instance && CurrentRace::instance->Eye()) cameraTransform = CurrentRace::instance->Eye();
    if (!carTransform) carTransform = object->Ancestor(3);
    if (!lensFlare) lensFlare = Get<MeshRenderer>();
    if (isCarLensFlare) {
        object->SetParent(object->Ancestor(2));
        GetTransform().SetLocalRotation(NoRotation);
        GetTransform().SetLocalScale({50, 50, 30});
        GetTransform().SetLocalPosition(GetTransform().LocalPosition() + Vec3(0, 0, 4));
    }
    initalScale = GetTransform().LocalScale();
    lensFlare->SetEnabled(false);
}

void ManualLensFlare::TurnOffFlare() {
    isTurnedOn = _isLensOn = false;
    if (lensFlare) lensFlare->SetEnabled(false);
}

static Vec2 OnGround(const Vec3& direction) {
    Vec3 flat = Normalized({direction.x, 0, direction.z});
    return {flat.x, flat.z};
}

void ManualLensFlare::OnUpdate() {
    if (!isTurnedOn || !cameraTransform || !carTransform) return;
    const Transform& lamp = useSelfForwardDirection ? GetTransform() : carTransform->transform;
    float facing = glm::dot(OnGround(cameraTransform->transform.Forward()), OnGround(lamp.Forward()));
    bool isSeen = facing < -0.5f;
    if (isSeen != _isLensOn) Switch(isSeen);
}

void ManualLensFlare::Switch(bool on) {
    _isLensOn = on;
    const Object* car = CurrentRace::instance ? CurrentRace::instance->PlayersCar() : nullptr;
    bool isRaceCar = car && object->IsInside(*car);
    if (!isRaceCar) return lensFlare->SetEnabled(on);
    Tweens::Cancel(*object);
    if (on) {
        GetTransform().SetLocalScale(initalScale * 0.1f);
        lensFlare->SetEnabled(true);
        Tweens::Scale(*object, initalScale, 0.4f).With(Ease::QuadInOut);
        return;
    }
    Tweens::Scale(*object, initalScale * 0.1f, 0.4f).With(Ease::QuadInOut).OnComplete([this] {
        if (lensFlare) lensFlare->SetEnabled(false);
    });
}
