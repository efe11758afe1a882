/*
 * Puts a bonus step between the rise of the card and the count of the greens card. The division
 * badge slides in, then the label runs from the plain amount to the boosted one, then the label
 * pops and CountUp is called; the end of each step starts the next. Without a bonus the card
 * behaves like greens.
 */
#include "game/progression/toolbox/cards/ToolboxCard_Tools.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/data/player/GSPlayer.h"
#include "game/data/races/RaceGroup.h"
#include "game/race_org/divisions/DivisionObj.h"

REGISTER_COMPONENT(ToolboxCard_Tools, ToolboxCard_Greens);

void ToolboxCard_Tools::SetToRessource(RessourcesIcons type, int amount, std::optional<int> boostAmount) {
    // Goes first because it sets endValue, which is compared with startValue below.
    ToolboxCard_Greens::SetToRessource(type, amount, boostAmount);
    startValue = amount;
    if (startValue == endValue) return;
    percent = MVManagers::MyPlayer()->race_performance->CurrentBoostPercentage();
    _divisionBoostText->SetText(FillText("+{0}%", percent));
}

void ToolboxCard_Tools::OnMovedUp() {
    if (startValue == endValue)
        ToolboxCard_Greens::OnMovedUp();
    else
        ShowDivision();
}

void ToolboxCard_Tools::ShowDivision() {
    const RaceGroup& division = _divisionObj->SetToRank();
    for (auto& image : _percentImages) image->SetColor(division.raceGroupColor);
    auto slideIn = [this](float share) {
        // Halfway, at a share of 0.5, the badge stands at 90 and is half visible, and the
        // percentage has moved 35 aside when it has two digits. Those need more room, hence 70
        // instead of 60.
        _divisionObj->object->GetRect().SetAnchoredY(Lerp(50.0f, 130.0f, share));
        _divisionObj->Get<CanvasGroup>()->SetAlpha(share);
        _divisionPercentRT->GetRect().SetAnchoredPosition({(percent >= 10 ? 70.0f : 60.0f) * share, 50});
    };
    // Takes the starting pose before anything is switched on, so the badge does not flash up at
    // its old place.
    slideIn(0);
    _divisionObj->object->SetActive(true);
    _divisionPercentRT->SetActive(true);
    Tweens::Value(this, 0, 1, Hurried(0.4f), slideIn).With(Ease::QuadOut).Unscaled().OnComplete([this] {
        CountBonus();
    });
}

void ToolboxCard_Tools::CountBonus() {
    MVSoundManager::Play(&MVSoundManager::ss_ToolboxToolsMultiplier);
    // The fraction is cut off: on the way from 20 to 25 a value of 22.9 still reads x22.
    auto show = [this](float amount) { SetAmount(int(amount), "x"); };
    Tweens::Value(this, float(startValue), float(endValue), Hurried(0.5f), show)
        .With(Ease::QuadIn)
        .Unscaled()
        .OnComplete([this] {
            PopAmount();
            // After a hurry the total has already been counted, and this call changes nothing.
            CountUp();
        });
}
