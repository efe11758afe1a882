#include "game/progression/missions/MissionsBttnCriteria.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/ExtensionMethods.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/collections/MVUnicarManager.h"
#include "game/data/colors/ButtonColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/MVMissionsManager.h"
#include "game/progression/missions/MVShowMissions.h"
#include "game/progression/missions/MissionTooltip.h"

REGISTER_COMPONENT(MissionsBttnCriteria);

void MissionsBttnCriteria::SetToCriteria(const PlayerMissionCriterion& criteria, int count,
                                         const MVShowMissions& showMissions, MissionState missionState) {
    bool isDone = missionState == MissionState::DONE;
    bool isMet = criteria.Car_ids && int(criteria.Car_ids->size()) > count;
    _criteriaText->SetText(GenerateCriteriaName(criteria));
    _checkmarkObj->SetActive(isDone || isMet);
    ShowPicture(criteria, isDone);
    if (isDone) {
        _backgroundImage->SetColor(Color());
        _backgroundImage->SetTakesInput(false); // a tap collects
        _criteriaText->SetColor(showMissions.color_done);
        return _criteriaButton->SetInteractable(false);
    }
    _tooltipString = GenerateCriteriaTooltip(criteria);
    if (isMet) _backgroundImage->SetColor(showMissions.color_done);
}

void MissionsBttnCriteria::ShowPicture(const PlayerMissionCriterion& criteria, bool isDone) {
    const MVManagers& hub = *MVManagers::instance;
    _criteriaImage->object->SetActive(!criteria.Color && !criteria.Tag);
    _paintBucketImage->object->SetActive(bool(criteria.Color));
    _carTagImage->object->SetActive(bool(criteria.Tag));
    if (criteria.Color)
        _paintBucketImage->SetSprite(
            hub.colorHandler->GetVehicleColorIcon(*criteria.Color).vehicleColorSprite);
    if (criteria.Tag) _carTagImage->SetSprite(hub.mvCarhandler->GetCarTag(*criteria.Tag).tagSprite);
    if (!isDone) return;
    const Color& green = hub.colorHandler->buttonColorHighlight->baseColor;
    _paintBucketImage->SetColor(criteria.Color ==
                                        VehicleColor::White // which would be lost on the white ground
                                    ? green.WithAlpha(0.3f)
                                    : Color(1, 1, 1, 0.2f));
    _carTagImage->SetColor(green.WithAlpha(0.3f));
}

// Of the brand or the car type; empty when it asks for neither.
static std::string WantedCarName(const PlayerMissionCriterion& criteria) {
    if (!criteria.Brand.empty()) return ExtensionMethods::Capitalize(criteria.Brand);
    if (criteria.Unicar.empty()) return "";
    return ExtensionMethods::Capitalize(
        MVManagers::instance->mvUnicarManager->GetUnicarByKey(criteria.Unicar)->GetName());
}

static std::string WantedColorName(VehicleColor color) {
    return Localized("Color", Culture::Invariant().ToLower(NameOf(color)));
}

std::string MissionsBttnCriteria::GenerateCriteriaName(const PlayerMissionCriterion& criteria) {
    if (criteria.IsAnyCar.value_or(false)) return Localized("Missions", "any_car");
    if (std::string car = WantedCarName(criteria); !car.empty()) return car;
    if (criteria.Color)
        return FillText(Localized("Missions", "color_vehicle"), WantedColorName(*criteria.Color));
    if (criteria.Body) return std::string(NameOf(*criteria.Body));
    if (!criteria.Tag) return "";
    return ExtensionMethods::Capitalize(
        Culture::Current().ToLower(CarTag::GetLocalizedTag(*criteria.Tag, false)));
}

std::string MissionsBttnCriteria::GenerateCriteriaTooltip(const PlayerMissionCriterion& criteria) {
    auto text = [](const char* key) { return Localized("Tooltip Missions", key); };
    if (criteria.IsAnyCar.value_or(false)) return text("mission_anycar");
    if (std::string car = WantedCarName(criteria); !car.empty()) return FillText(text("mission_brand"), car);
    if (criteria.Color) return FillText(text("mission_color"), WantedColorName(*criteria.Color));
    if (criteria.Tag) return FillText(text("mission_x_car"), CarTag::GetLocalizedTag(*criteria.Tag, true));
    return "";
}

void MissionsBttnCriteria::Bttn_Tooltip() { ShowMissionTooltip(_tooltipString, *object, 20); }
