#include "game/race_org/divisions/DivisionPoints.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/text/Culture.h"
#include "engine/core/time/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/backend/MVGameSparksHandler.h"
#include "game/backend/account/PlayerLoad.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/BackendSettings.h"
#include "game/race_org/divisions/DivisionChangeVisuals.h"
#include "game/race_org/divisions/DivisionHeader.h"
#include "game/race_org/divisions/RaceHelpers.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/loading/MVSceneloader.h"
#include <algorithm>

REGISTER_COMPONENT(DivisionPoints);

static bool ChangesRank(const DivisionChange& change) {
    return change.newRank != -1 && change.newRank != change.currentRank;
}

// How full the bar of the division at the start is after so many points of the change.
static float CompletionAfter(const DivisionChange& change, float points) {
    return RaceHelpers::GetRankCompletion(RaceHelpers::GetRankByPoints(change.startPoints),
                                          change.startPoints + points);
}

bool DivisionPoints::IsThereADivisionChange() const {
    return std::ranges::any_of(_divisionAdds, ChangesRank);
}

void DivisionPoints::ShowAddDivision() {
    if (_divisionAdds.empty() || IsPlaying()) return;
    SetShown(true);
    TooltipsHandler::HideTooltips();
    divisionAddCorotune = Start(DivisionAddIE(_divisionAdds.front()));
}

void DivisionPoints::SetShown(bool set) {
    stageObj->SetActive(set);
    divisionOverlay->object->SetActive(set);
    divisionOverlay->SetAlpha(0.8f);
    MVSceneloader::instance->ShowBackButton(!set);
}

Routine DivisionPoints::DivisionAddIE(DivisionChange change) {
    float start = CompletionAfter(change, 0);
    header->ShowRank(change.currentRank);
    header->SetRankProgress(start);
    Object &icon = *_divisionIcon, &label = *addText->object;
    icon.Parent()->transform.SetLocalScale(1);
    icon.transform.SetLocalScale(0);
    icon.GetRect().SetAnchoredX(0);
    label.GetRect().SetAnchoredX(0);
    addText->SetAlpha(0);
    co_await Seconds(0.25);

    Tweens::Scale(icon, 1, 0.3f).With(Ease::Spring);
    ss_MoveDivision->PlaySound();
    co_await Seconds(0.5);

    bool isGain = change.add > 0;
    addText->SetText(FillText(isGain ? "+{0}" : "{0}", change.add));
    Tweens::MoveAnchoredX(icon, 60, 0.3f).With(Ease::Spring);
    Tweens::MoveAnchoredX(label, -80, 0.3f).With(Ease::Spring);
    addText->FadeTo(1, 0.15f);
    co_await Seconds(0.75);

    auto moveBar = flights.Only(this, &DivisionPoints::MoveBar);
    float step = isGain ? 1 : -1;
    for (int i = 0; float(i) < std::abs(change.add); ++i) {
        float from = CompletionAfter(change, step * float(i)),
              to = CompletionAfter(change, step * float(i + 1));
        FlyPoint(i, isGain, [=] { moveBar(start, from, to); });
        co_await Seconds(0.35);
    }
    co_await Seconds(1);
    Close();
}

void DivisionPoints::FlyPoint(int number, bool isGain, std::function<void()> onArrived) {
    constexpr float Size = 0.5f;
    Object& point = _divisionIcon->Copy(stageObj.Get());
    Vec3 icon = _divisionIcon->transform.Position();
    Vec3 bar = (isGain ? _sliderEnd : _sliderNegativeEnd)->transform.Position();
    Vec3 bend = Lerp(icon, bar, 0.5f) + Right * (icon.y - bar.y) * (number % 2 ? 0.15f : -0.15f);
    Vec3 from = isGain ? icon : bar, to = isGain ? bar : icon;
    float seconds = isGain ? 0.6f : 0.9f;
    point.transform.SetPosition(from);
    point.transform.SetLocalScale(Size);
    Tweens::MoveAlong(point, {from, from, bend, to, to}, seconds).With(Ease::QuadInOut);
    Tweens::Scale(point, 0, 0.1f).Delay(seconds - 0.1f).OnStart(std::move(onArrived));
    Tweens::Call(&point, seconds, [&point] { point.Destroy(); });

    SoundSource& click = isGain ? *ss_ClickUp : *ss_ClickDown;
    click.PlaySound();
    click.GetAudioSource().pitch = 1 + float(isGain ? number : -number) / 10;
    if (!isGain) return;
    Tweens::Scale(*_divisionIcon, 1.1f, 0.05f);
    Tweens::Scale(*_divisionIcon, 1, 0.1f).Delay(0.05f);
}

void DivisionPoints::MoveBar(float current, float from, float to) {
    Tweens::Value(this, from, to, 0.15f,
                  [=, this](float target) { header->SetRankProgress(current, target); });
}

void DivisionPoints::Bttn_BreakDivisionAdd() {
    if (!divisionAddCorotune.IsRunning()) return;
    Stop(divisionAddCorotune);
    Close();
}

void DivisionPoints::Close() {
    flights.Drop();
    Tweens::Cancel(*this);
    DivisionChange change = _divisionAdds.front();
    _divisionAdds.pop_front();
    Start(CloseIE(change));
}

Routine DivisionPoints::CloseIE(DivisionChange change) {
    DivisionChangeVisuals::DivisionChangeInProgress = ChangesRank(change);
    float start = CompletionAfter(change, 0), end = CompletionAfter(change, change.add);
    Tweens::Value(this, start, end, 0.5f,
                  [=, this](float current) { header->SetRankProgress(current, end); });
    Tweens::Scale(*_divisionIcon->Parent(), 0, 0.2f);

    bool isFull = end >= 1, isAtTop = change.currentRank + 1 == RaceHelpers::Ladder().NumberOfDivisions;
    if (isFull && !isAtTop) {
        co_await ReloadPlayerIE();
        if (RaceHelpers::MyRank() > change.currentRank)
            _divisionChangeVisuals->ShowDivisionChangeVisuals(change.currentRank);
    } else if (end <= 0) {
        co_await Seconds(0.5);
        co_await ReloadPlayerIE();
        header->ChangeToRank(change.currentRank);
    }
    if (isFull) {
        co_await Seconds(1);
        co_await Until{[this] { return !_divisionChangeVisuals->InProgress(); }};
    }
    float fadeTime = isFull ? 0.5f : 0.2f;
    divisionOverlay->FadeTo(0, fadeTime);
    co_await Seconds(fadeTime);
    Tweens::Cancel(*divisionOverlay);
    SetShown(false);
    DivisionChangeVisuals::DivisionChangeInProgress = false;
}

Routine DivisionPoints::ReloadPlayerIE() {
    constexpr double LongestWait = 8; // the backend's client is far more patient than a player
    isReloading = true;
    auto onAnswer = reload.Only(this, [this] {
        isReloading = false;
        if (!IsPlaying()) header->UpdateMyRank();
    });
    MVManagers::Backend().playerLoad->UpdatePlayerDetails(onAnswer, onAnswer);
    co_await Until{[this, end = Clock::RealSeconds() + LongestWait] {
        return !isReloading || Clock::RealSeconds() > end;
    }};
}
