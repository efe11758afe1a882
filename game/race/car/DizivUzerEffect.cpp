#include "game/race/car/DizivUzerEffect.h"
#include "engine/core/math/Random.h"
#include "engine/render/effects/Particles.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(DizivUzerEffect);

void DizivUzerEffect::EmitFrom(const Vec3& position, const Vec3& up) {
    GetTransform().SetPosition(position);
    GetTransform().SetRotation(FromToRotation(GetTransform().Up(), up) * GetTransform().Rotation());
    effect->Emit(Random::Range(minAmount, maxAmount));
}
