#include "game/scanner/reveal/RevealHighlights.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/scene/motion/Tween.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/core/sound/MVSoundManager.h"
#include "game/core/sound/SoundSource.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/player/GSPlayer.h"
#include "game/scanner/reveal/FirstScanOfTheDay.h"
#include "game/ui/MVResources.h"
#include "game/ui/motion/ScrewedLinesAnimated.h"
#include "game/ui/resources/XPBar.h"

REGISTER_COMPONENT(RevealHighlights);

static constexpr float GainHeight = -160; // above the sign of the car's kind, also over the tallest

static XPBar& RevealXPBar() { return *MVResources::instance->xpBar; }
static std::string InCapitals(const std::string& text) { return Culture::Current().ToUpper(text); }

void RevealHighlights::SetToCar(const CarData& car) {
    Tweens::Cancel(*this);
    for (Object* moved : {_newUnicarAnimator->object, title.Get(), firstScanOfTheDayObj->object})
        Tweens::CancelAll(*moved);
    _screen_FirstScanOfTheDay->SetActive(false);
    _screen_NewUnicar->SetActive(false);
    _newUnicarAnimator->object->GetRect().SetAnchoredPosition({0, -381});
    _newUnicarAnimator->ResetLines();

    Ptr<UniCar> type = car.unicar();
    _newUnicarLogo->SetSprite(MVManagers::instance->mvCarhandler->GetUnicarNameSprite(type->Uni_key));
    _newUnicarLogo->SetNativeSize();
    title->transform.SetLocalScale(0);
    bool showsRealName = MVManagers::Settings()->scanner_slots.show_real_name;
    carBrand_text->SetText(InCapitals(showsRealName && !car.Brand.empty() ? car.Brand : type->GetName()));
    carModel_text->SetText(showsRealName ? InCapitals(car.Model) : "");
}

void RevealHighlights::ShowFirstScan(const CarData& car) {
    _screen_FirstScanOfTheDay->SetActive(true);
    MVSoundManager::Play(&MVSoundManager::ss_Notification);
    ss_Popin->PlaySound();
    int streak = MVManagers::MyPlayer()->currentStreak;
    firstScanOfTheDayObj->SetTheAmount(streak, true);
    firstScanOfTheDayObj->PopIn(0);
    Tweens::Call(this, 0.5f, [=, this] { firstScanOfTheDayObj->SetTheAmount(streak + 1, false); });
    RevealXPBar().ShowXPBar(true);
    RevealXPBar().CreateXpObj(Localized("daily_scan_bonus"), car.xp.firstTodayXP, 0.5f, car.gsID(),
                              GainHeight);
}

void RevealHighlights::ShowBanner(float logoDelay) {
    _screen_NewUnicar->SetActive(true);
    _newUnicarAnimator->AnimateLinesIn();
    Tweens::Scale(*title, 1, 0.3f).Delay(logoDelay).With(Ease::Spring);
}

void RevealHighlights::ShowNewUnicar(const CarData& car) {
    constexpr float WordsStay = 1.5f;
    _newUnicarAnimator->SetTexts(InCapitals(Localized("new_brand")), InCapitals(Localized("model")));
    _newUnicarAnimator->SetEnabled(true, true);
    ShowBanner(WordsStay);
    Tweens::Call(this, WordsStay, [this] {
        _newUnicarAnimator->AnimateTextOut();
        RevealXPBar().ShowXPBar(true);
    });
    ss_NewUnicarScroll->PlaySound();
    ss_NewUnicar->PlaySound(0.5f);
    RevealXPBar().CreateXpObj(Localized("unicar_bonus"), car.xp.unicarXP, 1.8f, car.gsID(), GainHeight);
}

void RevealHighlights::ShowNoHighlight() {
    _newUnicarAnimator->SetTexts("", "");
    _newUnicarAnimator->SetEnabled(true, false);
    ShowBanner(0.25f);
    MVSoundManager::Play(&MVSoundManager::ss_Notification);
    MVSoundManager::Play(&MVSoundManager::ss_FoldIn, 0.3f);
}

void RevealHighlights::HideFirstScan() {
    RevealXPBar().ShowXPBar(false);
    Tweens::Cancel(*firstScanOfTheDayObj->object);
    Tweens::Scale(*firstScanOfTheDayObj->object, 0, 0.2f).With(Ease::QuadIn).OnComplete([this] {
        _screen_FirstScanOfTheDay->SetActive(false);
    });
}

void RevealHighlights::HideBanner() {
    Tweens::Cancel(*this); // else a quick tap would bring the XP bar down over the profile
    RevealXPBar().ShowXPBar(false);
    // Downwards, as the car stands above it.
    _newUnicarAnimator->MoveObjectOut({0, -700}, 0.4f, [this] { _screen_NewUnicar->SetActive(false); });
}
