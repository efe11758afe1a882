/*
 * Switches its own object outright or by chance, and draws children of another object to show for
 * a while.
 */
#include "game/track/props/reacting/RaceObjectEffectToggle.h"
#include "engine/core/math/Random.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"

REGISTER_COMPONENT(RaceObjectEffectToggle);

void RaceObjectEffectToggle::Show() { object->SetActive(true); }
void RaceObjectEffectToggle::Hide() { object->SetActive(false); }
void RaceObjectEffectToggle::ProbabilityToggle() { object->SetActive(Random::Value() < probability); }

void RaceObjectEffectToggle::ShowRandomChild() {
    if (!parentOfRandomChildren) return;
    // The list carries over between calls: with children A and B, once A was shown, the next call
    // draws from B, A, B.
    for (Object* child : parentOfRandomChildren->Children()) randomChildren.emplace_back(child);
    for (int i = 0; i < amountOfRandomChildrenToToggle && !randomChildren.empty(); ++i) {
        auto drawn = randomChildren.begin() + Random::Range(0, int(randomChildren.size()));
        // A failed chance uses up one of the draws but leaves the child in the list.
        if (Random::Value() >= probability) continue;
        // Taken before the erase, which invalidates the iterator.
        Object& child = **drawn;
        randomChildren.erase(drawn);
        child.SetActive(true);
        if (turnOffAfterTime > 0.0001f)
            Tweens::Call(&child, turnOffAfterTime, [&child] { child.SetActive(false); });
    }
}
