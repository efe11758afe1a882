#include "game/race_org/divisions/DivisionChangeVisuals.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVManagers.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/races/RaceGroup.h"
#include "game/race_org/divisions/DivisionHeader.h"
#include "game/race_org/divisions/DivisionObj.h"
#include "game/race_org/divisions/DivisionWheel.h"
#include "game/race_org/divisions/RaceGroupLayout3DElement.h"
#include "game/race_org/list/MVRaceList.h"
#include "game/ui/MVscreenresolutionHelper.h"
#include "game/ui/buttons/ButtonHighlight.h"

REGISTER_COMPONENT(DivisionChangeVisuals);

bool DivisionChangeVisuals::IsDivisionChangeInProgress() {
    return DivisionChangeInProgress ||
           (MVRaceList::instance && MVRaceList::instance->IsThereADivisionChange());
}

void DivisionChangeVisuals::ShowDivisionChangeVisuals(int oldRank) {
    _oldRank = oldRank;
    DivisionChangeInProgress = _inProgress = true;
    object->SetActive(true);
    const RaceGroup& group = _divisionObj->SetToRank();
    _barUpper->SetColor(group.raceGroupColor);
    _barLower->SetColor(group.raceGroupColor);
    _rawImageWheel->SetTexture(wheel->Play());
    CreateLineUp(group);
    _rawImageDivision->GetTransform().SetLocalScale(0);
    _divisionBox->transform.SetLocalScale(0);
    _divisionMask->GetRect().SetWidth(MVscreenresolutionHelper::LocalScreenWidth());
    _backgroundImage->SetAlpha(0);
    SlideBars(1);

    PlaySwipe(1);
    _backgroundImage->FadeTo(0.5f, 0.5f).With(Ease::QuadInOut);
    Tweens::Value(this, 1, 0, 0.3f, [this](float out) { SlideBars(out); }).With(Ease::QuadOut);
    Tweens::Call(this, 1.5f, [this] { Reveal(); });
    Tweens::Call(this, 4, [this] { EndDivisionChange(); });
}

void DivisionChangeVisuals::CreateLineUp(const RaceGroup& group) {
    _currentRaceGroupLayout = &group.layoutTemplate.LoadNow()->InstantiateAt({2000, 0, 0}, NoRotation);
    auto& lineUp = *_currentRaceGroupLayout->Get<RaceGroupLayout3DElement>();
    lineUp.DisableGround();
    lineUp.SetCameraBackgroundColor({0, 0, 0, 0});
    lineUp.InstantiateCars();
    _rawImageDivision->SetTexture(lineUp.CreateRenderTexture(750, 360, 2).Shared());
}

void DivisionChangeVisuals::Reveal() {
    ss_Division->PlaySound();
    Tweens::Scale(*_divisionBox, 1, 0.3f);
    Tweens::Scale(*_rawImageDivision->object, 1, 0.3f).OnComplete([this] {
        Object& shine = MVManagers::instance->colorHandler->highlightPrefab->Instantiate(_divisionBox.Get());
        shine.Get<ButtonHighlight>()->SetAutoDisable(true);
        shine.Get<ButtonHighlight>()->SetMaskTopButtom(0, 0);
    });
}

void DivisionChangeVisuals::Bttn_SkipDivision() {
    if (!_inProgress) return;
    Object& cars = *_rawImageDivision->object;
    Tweens::Cancel(*this);
    Tweens::Cancel(*_backgroundImage);
    Tweens::Cancel(cars);
    Tweens::Scale(cars, 0, 0.2f).With(Ease::QuadOut);
    wheel->Skip();
    EndDivisionChange();
}

void DivisionChangeVisuals::EndDivisionChange() {
    DivisionChangeInProgress = _inProgress = false;
    PlaySwipe(0.85f);
    _backgroundImage->FadeTo(0, 0.5f).Delay(0.25f).With(Ease::QuadInOut);
    auto leave = [this](float out) {
        SlideBars(out);
        _divisionMask->GetRect().SetWidth(Clamp01(1 - 2 * out) *
                                          MVscreenresolutionHelper::LocalScreenWidth());
    };
    Tweens::Value(this, 0, 1, 1, leave).With(Ease::QuadInOut).OnComplete([this] {
        header->ChangeToRank(_oldRank);
        _currentRaceGroupLayout->Destroy();
        wheel->object->SetActive(false);
        object->SetActive(false);
    });
}

// The masks move, and what is painted on the bars stays.
void DivisionChangeVisuals::SlideBars(float out) {
    float x = MVscreenresolutionHelper::LocalScreenWidth() * out;
    for (auto& bar : {_barUpper, _barLower}) {
        bar->object->Parent()->GetRect().SetAnchoredX(x);
        bar->object->GetRect().SetAnchoredX(-x);
        x = -x;
    }
}

void DivisionChangeVisuals::PlaySwipe(float pitch) {
    ss_Swipe->PlaySound();
    ss_Swipe->GetAudioSource().pitch = pitch;
}
