#include "game/ui/countdown/TimeUpdateUIGraphics.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVTimeHandler.h"

REGISTER_COMPONENT(TimeUpdateUIGraphics);

void TimeUpdateUIGraphics::OnEnabled() {
    SetDirection();
    whiteIcon->SetAmount(MVTimeHandler::clockFill);
    MVTimeHandler::onTick.Add(this, [this] { Turn(); });
}
void TimeUpdateUIGraphics::OnDisabled() { MVTimeHandler::onTick.Remove(this); }

void TimeUpdateUIGraphics::SetDirection() {
    whiteIcon->SetFill(MVTimeHandler::isClockFilling ? Image::Fill::Clockwise
                                                     : Image::Fill::CounterClockwise);
}

void TimeUpdateUIGraphics::Turn() {
    SetDirection();
    Image& icon = *whiteIcon;
    Tweens::Value(&icon, icon.Amount(), MVTimeHandler::clockFill, 0.3f, [&icon](float amount) {
        icon.SetAmount(amount);
    }).With(Ease::Spring);
}
