#include "game/garage/list/CarTagFilter.h"
#include "engine/core/text/Culture.h"
#include "engine/scene/Object.h"
#include "engine/ui/text/Text.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Image.h"
#include "game/core/MVDebug.h"
#include "game/core/MVManagers.h"
#include "game/data/cars/CarTag.h"
#include "game/data/cars/MVCarHandler.h"
#include "game/data/cars/UniCar.h"
#include "game/garage/list/CarListTagButton.h"
#include "game/garage/list/MVCarlist.h"
#include <algorithm>
#include <ranges>

REGISTER_COMPONENT(CarTagFilter);

static constexpr int TagsWithButtons = 4;

void CarTagFilter::CreateTagButtons() {
    for (auto& tag : MVManagers::instance->mvCarhandler->carTags | std::views::take(TagsWithButtons)) {
        auto& button = *tagTemplate->Instantiate(tagListParent.Get()).Get<CarListTagButton>();
        button.object->SetSiblingIndex(int(tagButtons.size()));
        button.SetToTag(*tag);
        button.button->OnClick.Add(this, [this, chosen = tag->tag] { onChoose.Raise(chosen); });
        tagButtons.emplace_back(tag->tag, &button);
    }
}

void CarTagFilter::ShowChosen(GameVehicleTag chosen) {
    for (auto& [tag, button] : tagButtons)
        button->SetColor(tag == chosen ? brandActiveColor : brandInactiveColor, tag == chosen);
    speceficBrandObj->SetActive(chosen != GameVehicleTag::Unknown);
    if (chosen == GameVehicleTag::Unknown) return;
    brandImage->SetSprite(MVManagers::instance->mvCarhandler->GetCarTag(chosen).tagSprite);
    brandName->SetText(CarTag::GetLocalizedTag(chosen, false));
    brandDescription->SetText(
        CarTag::GetLocalizedTagDescription(Culture::Invariant().ToLower(NameOf(chosen))));
}

void CarTagFilter::CheckBrands() {
    std::unordered_map<std::string, int> newByTag;
    for (auto& car : MVCarHandler::playerCarlist) {
        if (car->IsScrapped()) continue;
        Ptr<UniCar> unicar = car->carData->unicar();
        if (unicar->Primary_tag.empty())
            MVDebug::Log("Car has no tag " + unicar->Uni_key, MVLogType::CAR, true);
        newByTag[unicar->Primary_tag] += int(std::ranges::count(MVCarHandler::newCars, car->carData->gsID()));
    }
    for (auto& [tag, button] : tagButtons)
        button->SetHasNew(newByTag[Culture::Invariant().ToUpper(NameOf(tag))]);
}
