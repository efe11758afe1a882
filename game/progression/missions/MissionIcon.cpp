#include "game/progression/missions/MissionIcon.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/AspectFitter.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/progression/missions/MissionTooltip.h"

REGISTER_COMPONENT(MissionIcon);

void MissionIcon::DisableAllIcons() {
    unicarIcon->object->SetActive(false);
    scannedCarIcon->object->SetActive(false);
    realBrandText->object->SetActive(false);
}

void MissionIcon::ShowLabel(const std::string& text) {
    DisableAllIcons();
    realBrandText->object->SetActive(true);
    realBrandText->SetText(text);
}

void MissionIcon::SetText(const std::string& brand) {
    bool isAny = brand == "#car";
    ShowLabel(isAny ? "?" : brand);
    explanation = Localized(isAny ? "mission_anycar" : "mission_realcar");
}

void MissionIcon::SetTags(const std::string& tag) {
    ShowLabel(CarTag::GetLocalizedTag(tag, true));
    explanation = FillText(Localized("mission_x_car"), CarTag::GetLocalizedTag(tag, false));
}

void MissionIcon::SetUnicar(const std::string& unicar) {
    DisableAllIcons();
    unicarIcon->object->SetActive(true);
    unicarIcon->SetSprite(MVManagers::instance->mvCarhandler->GetUnicarNameSprite(unicar));
    unicarIcon->SetNativeSize();
    Vec2 size = unicarIcon->object->GetRect().Size();
    if (auto* fitter = unicarIcon->Get<AspectFitter>()) fitter->SetRatio(size.x / size.y);
    explanation = MVManagers::instance->mvUnicarManager->GetUnicarByKey(unicar)->GetDescription();
}

void MissionIcon::SetScannedCarIcon(const AssetPtr<Sprite>& newSprite) {
    DisableAllIcons();
    if (auto* button = Get<Button>()) button->SetEnabled(false);
    scannedCarIcon->object->SetActive(true);
    scannedCarIcon->SetSprite(newSprite);
}

void MissionIcon::Bttn_Click() { ShowMissionTooltip(explanation, *object, 30); }
