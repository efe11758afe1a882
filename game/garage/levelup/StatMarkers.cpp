#include "game/garage/levelup/StatMarkers.h"
#include "engine/core/time/Clock.h"
#include "engine/render/Camera.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "game/ui/GSMath.h"

REGISTER_COMPONENT(StatMarkers);

void StatMarkers::Reset() {
    if (buttonStartPositions.empty())
        for (auto& button : statButtons) buttonStartPositions.push_back(button->GetRect().AnchoredPosition());
    lerps = buttonStartPositions;
    for (auto& parts : {statButtons, buttonTails})
        for (auto& part : parts) {
            Tweens::Cancel(*part);
            part->transform.SetLocalScale(0);
        }
}

void StatMarkers::Offer(bool offered) {
    for (auto& tail : buttonTails) Tweens::Scale(*tail, offered ? 1 : 0, 0.2f);
    for (auto& button : statButtons) {
        Tweens::Cancel(*button);
        Tweens::Scale(*button, offered ? 1 : 0, 0.2f);
        if (offered) Tweens::Scale(*button, 1.05f, 0.4f).Delay(0.3f).With(Ease::QuadOut).BackAndForth();
    }
}

// From the middle of the screen, which this object fills.
Vec2 StatMarkers::SeenAt(const Object& carPoint) const {
    Vec2 share(uiCamera->ToViewport(carPoint.transform.Position()));
    return (glm::clamp(share, 0.0f, 1.0f) - 0.5f) * object->GetRect().Size();
}

void StatMarkers::OnLateUpdate() {
    for (size_t i = 0; i < lerps.size(); ++i) {
        Vec2 point = SeenAt(*carPoints.at(i)), place = buttonStartPositions[i] + point / 20.0f;
        statButtons[i]->GetRect().SetAnchoredPosition(place);
        lerps[i] = Lerp(lerps[i], point, Clock::FrameTime() * 5);
        Object& tail = *buttonTails.at(i);
        tail.transform.SetLocalEuler({0, 0, -GSMath::FullAngle(place - lerps[i], {0, 1})});
        tail.GetRect().SetSize({48, glm::distance(place, lerps[i])});
        tail.GetRect().SetAnchoredPosition(place + lerps[i] / 10.0f);
    }
}
