#include "game/data/cars/UniCar.h"
#include "engine/core/text/Culture.h"
#include "game/core/MVManagers.h"
#include "game/core/localization/LocalizationManager.h"
#include "game/data/GameSparksMetaSettings.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/colors/CarColor.h"
#include "game/data/colors/ColorHandler.h"
#include "game/data/player/GSPlayer.h"
#include <algorithm>

Ptr<UniCar> UniCar::CreatePlaceholderUnicar(const std::string& key, const std::string& name,
                                            const std::string& model) {
    auto unicar = Make<UniCar>();
    unicar->Uni_key = key;
    unicar->Uni_name = name;
    unicar->Model_key = model;
    return unicar;
}

std::string UniCar::GetName() const {
    if (!LocalizationManager::instance) return Uni_name;
    auto texts = LocalizationManager::instance->GetLocalizedUnicar(Uni_key, true);
    return texts && texts->Name.find_first_not_of(' ') != std::string::npos ? texts->Name : Uni_name;
}

std::string UniCar::GetDescription() const {
    if (!LocalizationManager::instance) return "";
    auto texts = LocalizationManager::instance->GetLocalizedUnicar(Uni_key, true);
    return texts && texts->Description.find_first_not_of(' ') != std::string::npos ? texts->Description : "";
}

static std::string WordText(const std::string& group, std::string word) {
    std::ranges::replace(word, '-', '_');
    return Localized(group + word);
}

std::string UniCar::GetInformationString() const {
    return "\n" + FillText(Localized("period"), FillText(Localized("period_x_y"), Period_from, Period_to)) +
           "\n" + FillText(Localized("bodytype"), WordText("body_type_", Body_type)) + "\n" +
           FillText(Localized("catalouge_weight"), WordText("weight_", Weight)) + "\n" +
           FillText(Localized("catalouge_size"), WordText("size_", Size));
}

std::string UniCar::GetTooltipPartsAmount(int amount) const {
    return FillText(Localized("x_parts_for"), amount, GetName(),
                    MVManagers::instance->mvCarhandler->GetRarenessName(Rarity - 1, true));
}

float UniCar::GetAcceleration() const {
    return PerformanceWeight == 0 ? 0 : float(PerformanceEngineeffect) / float(PerformanceWeight) * 1000;
}

std::string UniCar::Get3DModelKey() const {
    return MVManagers::instance->mvCarhandler->Has3DModelRefrence(Model_key) ? Model_key : Fallback_Model_key;
}

bool UniCar::CanBuild() const {
    return MVManagers::MyPlayer()->GetPartsForCar(Uni_key) >= MVManagers::Settings()->race.build_car_cost;
}

Color UniCar::GetUnicarBackgroundColor(int carIndex) {
    auto& rainbow = MVManagers::instance->colorHandler->colorRainbow;
    return rainbow.at(size_t(std::max(carIndex, 0)) % rainbow.size());
}

Color UniCar::GetUnicarColor(int carIndex) {
    return MVManagers::instance->colorHandler->GetCarColor(GetUnicarBackgroundColor(carIndex)).color;
}
