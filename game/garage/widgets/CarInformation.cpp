/*
 * Fills the details panel for one car or for a car type alone. Both ways go through SetUnicar for
 * name, traits and scan count; a car then adds its own date, history and accessories, while a type
 * gets the date it was first spotted. SetUnicar also stores the texts that the trait buttons show
 * later. The layout is rebuilt last, when the texts have their final length.
 */
#include "game/garage/widgets/CarInformation.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/text/Text.h"
#include "game/core/MVTimeHandler.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/cars/Car.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/progression/toolbox/content/ToolboxContent.h"
#include "game/ui/TooltipsHandler.h"
#include <algorithm>

REGISTER_COMPONENT(CarInformation);

void CarInformation::SetToCar(const Ptr<Car>& car) {
    const CarData& data = *car->carData;
    _unicarDisables->SetActive(true);
    SetUnicar(*data.unicar());
    // Must follow SetUnicar, which has just written the count from the player's catalogue: the
    // car's own total replaces it where there is one.
    if (data.historyTotalAmount) _totalScans->SetText(std::to_string(*data.historyTotalAmount));

    // Either name is enough to count as scanned; with both empty the headline says that the car
    // was added, and the brand and model are hidden.
    bool wasScanned = !data.Brand.empty() || !data.Model.empty();
    _scannedHeadline->SetText(Localized("carlist", wasScanned ? "info_scanned" : "info_added"));
    _scanned->SetText(MVTimeHandler::FormatEpocTime(data.inserted_at));
    _wasAObj->SetActive(wasScanned);
    _wasA->SetText(data.Brand + " " + data.Model);
    SetHistory(data);

    _toolboxContent->object->SetActive(!data.accessories.empty());
    _toolboxContent->ClearSpawnedObjects();
    _toolboxContent->SetToCar(*car);
    Layout::Rebuild(*object);
}

void CarInformation::SetToUnicar(const UniCar& unicar) {
    _unicarDisables->SetActive(false);
    SetUnicar(unicar);
    auto entry = MVCarHandler::playerCarCatalogue.GetCatalougeCar(unicar.Uni_key);
    _scannedHeadline->SetText(Localized("carlist", "info_first_spotted"));
    // A type that isn't in the catalogue has no date, so a question mark stands there.
    _scanned->SetText(entry ? MVTimeHandler::FormatEpocTime(entry->firstSeen) : "?");
    Layout::Rebuild(*object);
}

// Answers what explains it.
static std::string ShowTrait(Text& label, const std::string& trait, const std::string& value) {
    // The trait "size_" with the value "Mid-Size" gives the key size_mid_size and the tooltip key
    // tip_size_mid_size. The lower case is invariant, as the key must not change with the player's
    // language.
    std::string key = trait + Culture::Invariant().ToLower(value);
    std::ranges::replace(key, '-', '_');
    label.SetText(Localized(key));
    return Localized("tip_" + key);
}

void CarInformation::SetUnicar(const UniCar& unicar) {
    _carName->SetText(unicar.GetName());
    _description->SetText(unicar.GetDescription());
    _descriptionObj->SetActive(!_description->GetText().empty());
    _productionPeriod->SetText(FillText("{0} - {1}", unicar.Period_from, unicar.Period_to));
    _bodyTypeTooltip = ShowTrait(*_bodyType, "body_type_", unicar.Body_type);
    _sizeTooltip = ShowTrait(*_size, "size_", unicar.Size);
    _weightTooltip = ShowTrait(*_weight, "weight_", unicar.Weight);

    constexpr std::string_view Placeholder = "{unicar}";
    std::string headline = Localized("carlist", "info_total_spottet");
    // The placeholder has a name and not a number, so it is replaced by hand; a translation
    // without it stays as it is.
    if (size_t at = headline.find(Placeholder); at != std::string::npos)
        headline.replace(at, Placeholder.size(), unicar.GetName());
    _totalScansHeadline->SetText(headline);
    auto entry = MVCarHandler::playerCarCatalogue.GetCatalougeCar(unicar.Uni_key);
    _totalScans->SetText(std::to_string(entry ? entry->timesScanned : 0));
}

void CarInformation::SetHistory(const CarData& car) {
    // A car without a history shows the values of a default CarHistory.
    CarHistory history = car.history ? *car.history : CarHistory();
    _racesDriven->SetText(std::to_string(history.races_driven));
    _quickRacesDriven->SetText(std::to_string(history.quick_races_driven));
    _pos0->SetText(std::to_string(history.pos0));
    _pos1->SetText(std::to_string(history.pos1));
    _pos2->SetText(std::to_string(history.pos2));
    float distance = LocalizationManager::ConvertUnit(history.km_driven, false);
    _distanceDriven->SetText(FillText("{0:N1} {1}", distance, LocalizationManager::GetDistanceUnit()));
}

// Hangs the tooltip on the label's parent, so the label needs one.
static void ExplainTrait(const std::string& text, const Text& label) {
    TooltipsHandler::ShowTooltip(text, *label.object->Parent())
        .SetAnchor(ToolTipAnchor::TOP)
        .SetOffset(40)
        .SetSecondAxisOffset(5)
        .StartBriefly();
}

void CarInformation::Bttn_ProductionPeriodTooltip() {
    ExplainTrait(Localized("tip_productionperiod"), *_productionPeriod);
}
void CarInformation::Bttn_BodyTypeTooltip() { ExplainTrait(_bodyTypeTooltip, *_bodyType); }
void CarInformation::Bttn_SizeTooltip() { ExplainTrait(_sizeTooltip, *_size); }
void CarInformation::Bttn_WeightTooltip() { ExplainTrait(_weightTooltip, *_weight); }
