/*
 * Scales the parent of the first label to 1.05 and then back to exactly 1, on unscaled time; an
 * empty list does nothing.
 */
#include "game/progression/toolbox/AmountPop.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"

void PopFirstAmount(const std::vector<Ref<Text>>& labels) {
    if (labels.empty()) return;
    Object& holder = *labels.front()->object->Parent();
    Tweens::Scale(holder, 1.05f, 0.1f).With(Ease::QuadOut).Unscaled().OnComplete([&holder] {
        Tweens::Scale(holder, 1, 0.15f).With(Ease::QuadIn).Unscaled();
    });
}
