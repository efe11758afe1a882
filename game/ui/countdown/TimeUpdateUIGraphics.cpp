#include "game/ui/countdown/TimeUpdateUIGraphics.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include <algorithm>

REGISTER_COMPONENT(TimeUpdateUIGraphics);

void TimeUpdateUIGraphics::UpdateAllTimeUpdates(float newFill, bool clockWise) {
    isClockWise = clockWise;
    for (auto& graphic : std::vector(timeUpdateList)) {
        if (!graphic) continue;
        graphic->SetDirection();
        Image& icon = *graphic->whiteIcon;
        Tweens::Value(&icon, lastFill, newFill, 0.3f, [&icon](float amount) {
            icon.SetAmount(amount);
        }).With(Ease::Spring);
    }
    lastFill = newFill;
}

void TimeUpdateUIGraphics::SetDirection() {
    whiteIcon->SetFill(isClockWise ? Image::Fill::Clockwise : Image::Fill::CounterClockwise);
}

void TimeUpdateUIGraphics::OnEnabled() {
    SetDirection();
    whiteIcon->SetAmount(lastFill);
    if (std::ranges::find(timeUpdateList, this) == timeUpdateList.end()) timeUpdateList.emplace_back(this);
}
void TimeUpdateUIGraphics::OnDisabled() { std::erase(timeUpdateList, this); }
