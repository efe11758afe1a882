#include "game/ui/loading/Loading.h"
#include "engine/scene/Object.h"

REGISTER_COMPONENT(Loading);

void Loading::SetLoading(bool set) {
    if (!set) return; // it turns until it is switched off
    Stop(rotation);
    rotation = Start(RotateIE());
}

Routine Loading::RotateIE() {
    while (true) {
        if (unscaled)
            co_await RealSeconds(0.1);
        else
            co_await Seconds(0.1);
        GetTransform().Turn(Forward, -30);
    }
}
