#include "game/race_org/list/SpecialRaceBanner.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/assets/Template.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/CarAssets.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/race_org/divisions/RaceGroupLayout3DElement.h"
#include "game/ui/countdown/TimeUpdateUIText.h"

REGISTER_COMPONENT(SpecialRaceBanner);

void SpecialRaceBanner::SetTo(const SpecialRaces& specials) {
    nextSpecialObj->SetActive(specials.started == 0);
    if (specials.started == 0) ShowNext(specials);
    const CarSpecialRace* special = MVManagers::instance->mvCarhandler->GetSpecialRace(specials.current);
    foreground->SetActive(special);
    background->SetActive(special);
    object->SetActive(special || specials.started == 0);
    if (std::exchange(shown, special) == special) return;
    if (_layoutInstance) _layoutInstance->Destroy();
    if (special) SetToSpecialRace(*special);
}

void SpecialRaceBanner::ShowNext(const SpecialRaces& specials) {
    timeLeftUpdateUI->object->SetActive(specials.nextStart.has_value());
    if (specials.nextStart) timeLeftUpdateUI->SetEndTime(*specials.nextStart);
    int leastLevel = MVManagers::Settings()->race.special_race_min_player_level;
    nextSpecialText->SetText(!specials.isUnlocked ? FillText(Localized("special_race_unlocks_at"), leastLevel)
                             : specials.nextStart ? Localized("next_special_race")
                                                  : Localized("races", "special_race_no"));
}

void SpecialRaceBanner::SetToSpecialRace(const CarSpecialRace& special) {
    groundImage1->SetColor(special.color_ground1);
    groundImage2->SetColor(special.color_ground2);
    shadowImage->SetColor(special.color_shadow);
    foreground->transform.SetLocalScale(0);
    Tweens::Scale(*foreground, 1, 0.2f).Delay(0.25f).With(Ease::Spring);
    background->transform.SetLocalScale({1, 0, 1});
    Tweens::Scale(*background, 1, 0.2f).Delay(0.2f);

    AssetPtr<Template> layout = special.layoutPrefab.LoadNow();
    stageImage->SetEnabled(bool(layout));
    if (!layout) return;
    _layoutInstance = &layout->InstantiateAt({0, -2000, -1000}, NoRotation);
    auto& stage = *_layoutInstance->Get<RaceGroupLayout3DElement>();
    stage.SetBackgroundColor(special.color_ground1, special.color_shadow);
    stage.InstantiateCars();
    stageImage->SetTexture(stage.CreateRenderTexture(750, 200, 2).Shared());
    SetFilmed(isFilmed);
}

void SpecialRaceBanner::SetCountdownColor(const Color& color) { timeLeftUpdateUI->SetBackgroundColor(color); }

void SpecialRaceBanner::SetFilmed(bool set) {
    isFilmed = set;
    if (_layoutInstance) _layoutInstance->Get<RaceGroupLayout3DElement>()->SetFilmed(set);
}
