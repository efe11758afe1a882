#include "game/visuals/decoration/movers/RandomIntervalRotation.h"
#include "engine/core/math/Random.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(RandomIntervalRotation);

void RandomIntervalRotation::RandomRotation() {
    if (AllowedToRotate) Rotate();
}

void RandomIntervalRotation::EnableRotation() {
    AllowedToRotate = true;
    Rotate();
}

void RandomIntervalRotation::Rotate() {
    Tweens::Cancel(id); // two turns at once would fight
    float targetRandomTime = Random::Range(minRandomTime, maxRandomTime);
    id =
        &Tweens::Turn(*object, Up, degreesToRotateY, rotationTime).Delay(targetRandomTime).OnComplete([this] {
            OnRotatedDegrees.Raise();
        });
}
