#include "game/garage/catalogue/CarCatalogueInstance.h"
#include "engine/core/math/Random.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/AspectFitter.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "engine/ui/widgets/TextureImage.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/data/colors/ColorHandler.h"
#include "game/garage/list/MVCarlist.h"
#include "game/ui/TooltipsHandler.h"
#include "game/ui/buttons/ButtonHighlight.h"
#include "game/visuals/stages/CaptureCarImages.h"

REGISTER_COMPONENT(CarCatalogueInstance);

static constexpr Color Black{0, 0, 0};

void CarCatalogueInstance::SetBackgroundColor(const Color& color) {
    _backgroundImage->SetColor(color);
    _carTagImage->SetColor(Lerp(color, Black, 0.05f));
    _carNumber->SetColor(Lerp(color, Color(), 0.5f));
}

void CarCatalogueInstance::SetToCar(const UniCar& unicar, int parts, CarCatalougeStatus status, bool unlocked,
                                    MVCarlist& carList) {
    const MVCarHandler& cars = *MVManagers::instance->mvCarhandler;
    bool isKnown = status != CarCatalougeStatus::UNKNOWN || unlocked,
         isOwned = status == CarCatalougeStatus::OWNED;
    bool hasParts = isKnown && parts > 0, canBuild = hasParts && !isOwned && unicar.CanBuild();
    object->name = unicar.Uni_key;
    _carNumber->object->SetActive(!isKnown);
    _carNumber->SetText(Culture::Invariant().Format(unicar.listIndex, "000"));
    _carTagImage->SetSprite(cars.GetCarTag(unicar.Primary_tag).tagSprite);
    _carTagImage->SetEnabled(isKnown);
    _carParts->SetText(hasParts ? std::to_string(parts) : "");
    _carPartsImage->SetEnabled(hasParts && unlocked);
    _lockedObj->SetActive(isKnown && !unlocked);
    _canBuildObj->SetActive(canBuild);
    SetHighlight(canBuild);
    SetLogo(isKnown ? cars.GetUnicarNameSprite(unicar.Uni_key) : cars.unknownCarLogo);
    picture.Drop();
    _carImage->SetEnabled(false);
    if (!isKnown) return _bttn->OnClick.Replace([this] { Bttn_NotOwnedTooltip(); });
    ShowPicture(unicar.Uni_key, isOwned);
    _bttn->OnClick.Replace([&carList, key = unicar.Uni_key] { carList.ShowUnicar(key); });
}

void CarCatalogueInstance::SetLogo(const AssetPtr<Sprite>& logo) {
    _carLogo->SetSprite(logo);
    _carLogoFitter->SetRatio(logo->Size().x / logo->Size().y);
}

void CarCatalogueInstance::ShowPicture(const std::string& uni_key, bool isOwned) {
    _carImage->SetColor(isOwned ? Color() : Lerp(_carTagImage->GetColor(), Black, 0.35f));
    _carImage->SetMaterial(isOwned ? nullptr : MVManagers::instance->colorHandler->colorOverlayMaterial);
    auto show = [this](const AssetPtr<Texture>& texture) {
        _carImage->SetTexture(texture);
        _carImage->SetEnabled(true);
    };
    CaptureCarImages::GetUnicarTexture(uni_key, picture.Only(this, show));
}

void CarCatalogueInstance::SetHighlight(bool set) {
    if (set && !highlightObj) {
        highlightObj =
            &MVManagers::instance->colorHandler->highlightPrefab->Instantiate(_backgroundImage->object);
        highlightObj->Get<ButtonHighlight>()->SetStartDelay(float(Random::Range(0, 5)));
    }
    if (highlightObj) highlightObj->SetActive(set);
}

void CarCatalogueInstance::Bttn_NotOwnedTooltip() {
    TooltipsHandler::ShowTooltip(Localized("catalogue_nodata"),
                                 *object->Parent()) // the cell itself is used again
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(60)
        .SetFollowTargetPosition(true, false)
        .Start();
}
