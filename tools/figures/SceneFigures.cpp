#include "engine/scene/Loop.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Routines.h"
#include "engine/scene/motion/Tween.h"
#include "tools/figures/Figure.h"

static Routine Wait() { co_await Seconds(1e6f); }

static const Figure waiting("a frame with 10,000 tweens and 10,000 waiting sequences", "ms", [] {
    for (int i = 0; i < 10000; ++i) {
        Tweens::MoveLocal(Object::Create("moved"), {1, 2, 3}, 1e6f);
        Routines::Start(Wait());
    }
    return ShortestOf(100, [] { Loop::Frame(1.0 / 60); });
});
