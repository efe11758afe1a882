#include "game/race_org/divisions/DivisionHeader.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/BackendSettings.h"
#include "game/data/races/MVOnboarding.h"
#include "game/data/races/RaceGroup.h"
#include "game/race_org/divisions/DivisionObj.h"
#include "game/race_org/divisions/RaceHelpers.h"
#include "game/race_org/list/SpecialRaceBanner.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/buttons/MVButton.h"
#include <cmath>

REGISTER_COMPONENT(DivisionHeader);

static constexpr float RankButtonY = -105;

void DivisionHeader::UpdateMyRank() {
    ShowRank(RaceHelpers::MyRank());
    SetRankProgress(RaceHelpers::GetRankCompletion(RaceHelpers::GetRankByPoints(RaceHelpers::MyPoints())));
}

void DivisionHeader::ShowRank(int rank) {
    Tweens::Cancel(*this);
    shownRank = rank;
    titleObj->SetActive(MVOnboarding::GetCurrentState() == MVOnboarding::OnboardingState::DONE);
    Dress(*_raceGroupBttn, rank);
    _raceGroupBttn->object->GetRect().SetAnchoredPosition({0, RankButtonY});
    _nextRaceGroupBttn->object->SetActive(false);
    const RaceGroup& group = RaceGroup::OfRank(rank);
    Paint(group, group, 1);
}

void DivisionHeader::Dress(MVButton& button, int rank) {
    const RaceGroup& group = button.Get<DivisionObj>()->SetToRank(rank);
    button.SetColor(group.raceGroupColorLighter, group.raceGroupColorButtonBackground);
}

void DivisionHeader::Paint(const RaceGroup& from, const RaceGroup& to, float share) {
    Color main = Lerp(from.raceGroupColor, to.raceGroupColor, share);
    Color darker = Lerp(from.raceGroupColorDarker, to.raceGroupColorDarker, share);
    _raceBackground->SetColor(main);
    banner->SetCountdownColor(main);
    rankBackground->SetColor(darker);
    _specialRaceBackground->SetColor(darker);
    divisionOverlay->SetColor(darker.WithAlpha(divisionOverlay->GetColor().a));
}

void DivisionHeader::ChangeToRank(int lastRank) {
    int rank = RaceHelpers::MyRank();
    if (rank == lastRank) return;
    ShowRank(lastRank);
    _nextRaceGroupBttn->object->SetActive(true);
    Dress(*_nextRaceGroupBttn, rank);
    ss_MoveDivision->PlaySound();
    Tweens::Value(this, 0, 1, 0.5f, [=, this](float share) {
        Paint(RaceGroup::OfRank(lastRank), RaceGroup::OfRank(rank), share);
    }).With(Ease::QuadIn);

    bool isPromotion = rank > lastRank;
    auto slide = [this, way = isPromotion ? -120.0f : 120.0f](float share) {
        _raceGroupBttn->object->GetRect().SetAnchoredY(RankButtonY + way * share);
        _nextRaceGroupBttn->object->GetRect().SetAnchoredY(RankButtonY + way * (share - 1));
    };
    slide(0);
    Tweens::Value(this, 0, 1, 0.75f, slide).Delay(0.1f).With(Ease::Spring).OnComplete([=, this] {
        UpdateMyRank();
        if (isPromotion) _raceGroupBttn->SetHighlight(true);
        onRankChanged.Raise();
    });
}

void DivisionHeader::SetRankProgress(float current, float target) {
    constexpr float Width = MVscreenresolutionHelper::CanvasWidth;
    current = Clamp01(current);
    target = Clamp01(target);
    CountPoints(target);
    _sliderBase->GetRect().SetWidth(Width * current);
    _sliderPositive->SetActive(target > current);
    _sliderPositive->GetRect().SetWidth(Width * target);
    _sliderNegative->SetActive(target < current);
    _sliderNegative->GetRect().SetWidth(Width * std::max(current - target, 0.0f));
}

// The top division has no end.
void DivisionHeader::CountPoints(float share) {
    bool isAtTop = shownRank + 1 >= RaceHelpers::Ladder().NumberOfDivisions;
    int needed = isAtTop ? 0 : RaceHelpers::GetDivisionPointsByRank(shownRank);
    pointsText->SetText(needed > 0 ? FillText("{0}/{1}", std::lround(share * float(needed)), needed) : "");
}
